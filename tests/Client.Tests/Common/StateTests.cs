/*
 * Exercises the state elements that switch a target between stored looks, and the groups that
 * drive several elements at once. A state is picked by index or by name, and each test reads the
 * result back from the target as well as from the element. The rectangle test first captures
 * states from a live target and then replays them, while the screen test lets a tick choose the
 * group's state.
 */
using System.Numerics;
using Emberhold.Client.Common.States;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public class StateTests
{
    /// <summary>
    /// The red level encodes the state's index, so state 2 gives 0.2 and the image's colour tells
    /// which state was applied.
    /// </summary>
    static StateGraphicColor Colours(params string[] names) =>
        new()
        {
            Target = new Image(),
            States = [.. names.Select((name, i) => new StateGraphicInfoColor { Name = name, Color = Red(i) })],
        };

    static Color Red(int state) => new(state / 10f, 0, 0);

    /// <summary>
    /// A group of a two-state and a four-state element; expects the group's index and each element's.
    /// </summary>
    [Theory]
    [InlineData(-3, "0: 0 0")]
    [InlineData(1, "1: 1 1")]
    [InlineData(3, "3: 1 3")]
    [InlineData(99, "3: 1 3")]
    public void GroupClampsTheStatePerElement(int state, string expected)
    {
        var (two, four) = (Colours("off", "on"), Colours("a", "b", "on", "d"));
        // Elements is assigned before State, because the index is passed on to the elements
        // present at that time. The null entry must be skipped. With 99 the elements clamp to 1
        // and 3, and the group reports the larger, 3.
        var group = new StateGroup { Elements = [two, null!, four], State = state };
        Assert.Equal(expected, $"{group.State}: {two.State} {four.State}");
        Assert.Equal((Red(two.State), Red(four.State)), (two.Target!.Color, four.Target!.Color));

        // The name sits at index 1 in one element and 2 in the other, and the group's own index
        // stays as it was.
        group.SetState("on");
        Assert.Equal((1, 2, expected[0] - '0'), (two.State, four.State, group.State));
        // Only the second element knows this name, so the first keeps state 1.
        group.SetState("a");
        Assert.Equal((1, 0), (two.State, four.State));
    }

    [Fact]
    public void ElementWithoutStatesIgnoresWrites()
    {
        var empty = new StateGroup { State = 5 };
        Assert.Equal((0, 0, ""), (empty.State, empty.MaxState, empty.StateName));
        var none = Colours();
        none.State = 2;
        none.SetState("on");
        none.ApplyStateToTarget(0);
        Assert.Equal((0, "", Color.White), (none.State, none.StateName, none.Target!.Color));
    }

    /// <summary>The captured properties depend on each other, so they must be restored in the right order.</summary>
    [Fact]
    public void RectTransformStateRoundTrips()
    {
        var parent = SceneObject.Rectangle("parent");
        parent.Rect.Size = new Vector2(800, 600);
        var rect = SceneObject.Rectangle("card", parent).Rect;
        rect.Stretch(10, 20, 30, 40);
        rect.LocalScale = new Vector3(0.5f);
        var states = new StateRectTransform { Target = rect, States = [new(), new()] };
        states.TakeTargetToState(0);
        var before = (rect.Size, rect.LocalPosition, rect.OffsetMin, rect.OffsetMax);
        rect.Pin(new Vector2(0, 1), new Vector2(7, -8), new Vector2(90, 50));
        rect.LocalScale = Vector3.One;
        states.TakeTargetToState(1);
        states.State = 0;
        Assert.Equal(before, (rect.Size, rect.LocalPosition, rect.OffsetMin, rect.OffsetMax));
        states.State = 1;
        Assert.Equal((new Vector2(90, 50), new Vector2(7, -8)), (rect.Size, rect.AnchoredPosition));
    }

    [Theory]
    [InlineData(2400, 1080, 0)]
    [InlineData(1920, 1080, 1)]
    [InlineData(1800, 1000, 1)]
    public void WideScreensSelectStateZero(float width, float height, int expected)
    {
        // The ratios are about 2.22, 1.78 and 1.8, so the switch to state 0 lies somewhere above
        // 1.8.
        using var test = new TestWorld();
        test.World.Screen.Resize(new Vector2(width, height));
        var group = new StateGroupIphoneX { Elements = [Colours("long", "common")] };
        test.World.Scene.Create("layout").AddComponent(group);
        test.Tick();
        Assert.Equal(expected, group.State);
    }
}
