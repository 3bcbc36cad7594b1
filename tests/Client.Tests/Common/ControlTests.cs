/*
 * Tests four small interface controls one at a time: a button, a graphic with states, a swipe
 * detector and a timer text. The button is driven through the interface's own event dispatch,
 * while the others are called directly, and the callbacks they raise are gathered in a list or
 * counter for comparison.
 */
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public class ControlTests
{
    /// <summary>Presses and clicks a button, then clears the selection.</summary>
    [Theory]
    [InlineData(true, "select down up click sound deselect")]
    [InlineData(false, "deselect")]
    public void ButtonRaisesPointerEventsOnlyWhileInteractable(bool interactable, string expected)
    {
        using var test = new TestWorld();
        var events = new List<string>();
        var owner = test.World.Scene.Create("button");
        var button = owner.AddComponent(new ButtonControl { Interactable = interactable });
        button.Select += () => events.Add("select");
        button.Deselect += () => events.Add("deselect");
        button.Down += () => events.Add("down");
        button.Up += () => events.Add("up");
        button.Click += () => events.Add("click");
        // Sits on the same object as the button and receives the same click. The expected text
        // places its sound after the button's own event.
        owner.AddComponent(new SelectableEvent(() => events.Add("sound")));

        var (widgets, press) = (test.World.Interface, new PointerEvent(0));
        widgets.Send<IPointerDown>(owner, press, static (handler, e) => handler.PointerDown(e));
        widgets.Send<IPointerUp>(owner, press, static (handler, e) => handler.PointerUp(e));
        widgets.Send<IPointerClick>(owner, press, static (handler, e) => handler.PointerClick(e));
        if (!interactable)
        {
            // Selects the disabled button directly and forgets what was raised so far, so the list
            // holds just what clearing the selection causes.
            widgets.Select(owner);
            events.Clear();
        }
        widgets.Select(null);
        Assert.Equal(expected, string.Join(' ', events));
    }

    [Theory]
    [InlineData(7, "gone", 1, 1)]
    [InlineData(-1, "plain", 0.5, 0)]
    [InlineData(1, "faint", 0.01, 1)]
    public void GraphicStateIndexIsClamped(int state, string name, double alpha, int callbacks)
    {
        // Index 7 is clamped to 2 and takes the alpha of white, 1. Index -1 becomes 0, where no
        // colour is set, so the image keeps its 0.5. An alpha as low as 0.01 still counts as a set
        // colour.
        var (image, count) = (new Image { Color = new Color(1, 1, 1, 0.5f) }, 0);
        var control = new GraphicStateControl
        {
            Background = image,
            States =
            [
                new GraphicState { Name = "plain" },
                new GraphicState { Name = "faint", SpriteColor = new Color(0, 0, 0, 0.01f) },
                new GraphicState { Name = "gone", SpriteColor = Color.White },
            ],
            StateChanged = [null, () => count++, () => count++],
        };
        control.SetState(state);
        Assert.Equal((name, (float)alpha, callbacks), (control.CurrentStateName, image.Color.A, count));
    }

    [Theory]
    [InlineData(1, "end")]
    [InlineData(1.01, "swipe end")]
    public void OnlyAFastDragStartIsASwipe(double distance, string expected)
    {
        var events = new List<string>();
        var swipe = new SwipeControl();
        swipe.Swiped += _ => events.Add("swipe");
        swipe.SwipeEnded += () => events.Add("end");
        // The 8 of the drag's start does not count as a swipe.
        var e = new PointerEvent(0) { Delta = new Vector2(8, 0) };
        swipe.BeginDrag(e);
        // This first move decides: 1 is too slow, 1.01 is enough.
        e.Delta = new Vector2((float)distance, 0);
        swipe.Drag(e);
        // A fast move later on neither makes up for a slow start nor raises a second swipe. The
        // end is raised in both cases.
        e.Delta = new Vector2(50, 0);
        swipe.Drag(e);
        swipe.EndDrag(e);
        Assert.Equal(expected, string.Join(' ', events));
    }

    [Theory]
    [InlineData(100, 0, "--:--")]
    [InlineData(100, 2, "00:50")]
    [InlineData(7500, 1, "02:05")]
    [InlineData(-5, 1, "00:00")]
    public void PetGrowthTimerFormatsRemainingTime(double points, double perSecond, string expected) =>
        Assert.Equal(expected, PetGrowthTimerText.Format(points, perSecond));
}
