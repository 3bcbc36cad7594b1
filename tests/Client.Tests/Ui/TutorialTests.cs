/*
 * Checks the controllers that draw attention to a tutorial step, and the one that shows whether a
 * requirement is met. The pulsation tests share one scene object: they run game time, compare
 * scale or colour near the peak, press, and check that the start value returns. The state test
 * uses its own world with a player, and sets a flag that a polled requirement reads.
 */
using System.Numerics;
using Emberhold.Client.Unused;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Ui;

public sealed class TutorialTests : IDisposable
{
    readonly TestGame game = new();
    readonly SceneObject target;

    public TutorialTests() => target = SceneObject.Rectangle("button", game.Canvas);

    public void Dispose() => game.Dispose();

    static StateIndex KnownAt(int state)
    {
        // Two states, so that both 0 (the pulse runs) and 1 (it does not) are valid indexes.
        var known = new StateIndex { States = [new(), new()] };
        known.State = state;
        return known;
    }

    /// <summary>The button's scale after a given time, and whether it still pulses.</summary>
    [Theory]
    [InlineData(0, 0.7, 1.14)]
    [InlineData(0, 1.05, 1.07)]
    [InlineData(1, 0.7, 1)]
    public void AButtonPulsesUntilItIsPressed(int known, double seconds, double scale)
    {
        var button = target.AddComponent<Button>();
        var pulsation = target.AddComponent(
            new TutorialButtonPulsationController
            {
                StateElement = KnownAt(known),
                Button = button,
                Target = target.Transform,
            }
        );
        // In state 0 the scale is 1.14 after 0.7 s and 1.07 after 1.05 s, so half of the growth is
        // gone 0.35 s later. In state 1 the controller has already removed itself and the scale is
        // still 1.
        game.Run(seconds);
        Assert.Equal(scale, target.Transform.LocalScale.X, 0.01);
        Assert.Equal(known == 0, pulsation.Exists());
        button.Click();
        // The 0.3 s leave time for the scale to return to exactly one and for the controller to
        // go.
        game.Run(0.3);
        Assert.Equal((Vector3.One, false), (target.Transform.LocalScale, pulsation.Exists()));
    }

    [Fact]
    public void PointerStopsPulsingWhenPressed()
    {
        var pointer = target.AddComponent(new TutorialPointerPulsationController { StateElement = KnownAt(0) });
        game.Run(0.7);
        Assert.Equal(1.2, target.Transform.LocalScale.X, 0.02);
        pointer.PointerDown(new PointerEvent(0));
        game.Run(0.3);
        // The controller was the object's only component, so a count of zero shows that it removed
        // itself.
        Assert.Equal((Vector3.One, 0), (target.Transform.LocalScale, target.Components.Count));
    }

    [Fact]
    public void ColorPulseEndsAtItsStartColor()
    {
        var (image, dim) = (target.AddComponent<Image>(), new Color(0.2f, 0.2f, 0.2f, 1));
        var pointer = target.AddComponent(
            new TutorialPointerColorPulsationController
            {
                StateElement = KnownAt(0),
                Image = image,
                ColorStart = dim,
            }
        );
        game.Run(0.7);
        // Red rises from 0.2 in the start colour to about 1, then must return to exactly the start
        // colour after the press.
        Assert.Equal(1, image.Color.R, 0.05);
        pointer.PointerDown(new PointerEvent(0));
        game.Run(0.3);
        Assert.Equal(dim, image.Color);
    }
}

public sealed class TutorialStateTests
{
    [Fact]
    public void StateFollowsTheRequirementAtTheNextPoll()
    {
        using var test = new TestWorld();
        var game = TestGame.CreateWithPlayer(test.World);
        // The controller refers to the requirement by the id "step", so it is registered before
        // the controller is added.
        game.References.Requirements["step"] = Description.BuildTypedDescription<IRequirement>(
            JsonReader.ReadNode("""{"type": "bool_flag", "flag": "tutorial_complete"}""")
        );
        var state = new StateIndex { States = [new(), new()] };
        test.World.Scene.Create("hint")
            .AddComponent(new TutorialStateController { StateElement = state, RequirementId = "step" });

        game.Player!.BoolFlags["tutorial_complete"].SetActive(true);

        // The flag is already set, but the state may change only at a poll, which must fall
        // between 0.9 s and 1.1 s.
        test.Run(0.9);
        Assert.Equal(0, state.State);
        test.Run(0.2);
        Assert.Equal(1, state.State);
    }
}
