/*
 * Tests small widget components on one rectangle placed on the canvas of a running test game. Each
 * test adds the components it needs, lets frames pass with the game's Run where layout, fading or
 * removal depends on them, and then reads the widget or the list of sounds the game recorded. The
 * game is created for each test and disposed after it.
 */
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class WidgetHelperTests : IDisposable
{
    /// <summary>
    /// The test framework constructs the class anew for each test, so sounds and widgets do not
    /// carry over from one to the next.
    /// </summary>
    readonly TestGame game = new();
    readonly SceneObject widget;

    public WidgetHelperTests() => widget = SceneObject.Rectangle("widget", game.Canvas);

    public void Dispose() => game.Dispose();

    [Fact]
    public void StatesRestoreWhatTheyCaptured()
    {
        var (image, button, size) = (
            widget.AddComponent<Image>(),
            widget.AddComponent<Button>(),
            widget.AddComponent<LayoutElement>()
        );
        StateElementBase[] elements =
        [
            widget.AddComponent(new StateImage { Target = image, States = [new(), new()] }),
            widget.AddComponent(new StateButton { Target = button, States = [new(), new()] }),
            widget.AddComponent(new StateLayoutElement { Target = size, States = [new(), new()] }),
        ];
        (Color, bool, bool, float)[] looks = [(Palette.Amber, true, false, 40), (Palette.Moss, false, true, 90)];
        // The targets are changed first and then captured under the same index. The second look
        // therefore overwrites the first on the widgets, and only the captured states can bring it
        // back.
        foreach (var (index, look) in looks.Index())
        {
            (image.Color, image.PreservesAspect, button.Interactable, size.PreferredWidth) = look;
            Array.ForEach(elements, element => element.TakeTargetToState(index));
        }

        foreach (var (index, look) in looks.Index())
        {
            Array.ForEach(elements, element => element.State = index);
            Assert.Equal(look, (image.Color, image.PreservesAspect, button.Interactable, size.PreferredWidth));
        }
    }

    [Fact]
    public void ButtonSoundPlaysOnEachClickUntilItIsDestroyed()
    {
        var button = widget.AddComponent<Button>();
        var sound = widget.AddComponent(new ButtonSound("tick"));

        button.Click();
        sound.Destroy();
        // Gives the removal a frame to take effect before the second click, which must stay
        // silent.
        game.Run(0.1);
        button.Click();

        Assert.Equal(["tick"], game.Sounds);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void SelectableSoundPlaysOnlyForAnAcceptedClick(bool isInteractable, int sounds)
    {
        IPointerClick control = widget.AddComponent(new ButtonControl { Interactable = isInteractable });
        widget.AddComponent(new SelectableSound("tick"));

        control.PointerClick(new PointerEvent(Input.Mouse));

        // Counts just this sound, so that others the control might cause do not matter.
        Assert.Equal(sounds, game.Sounds.Count(sound => sound == "tick"));
    }

    [Fact]
    public void LayoutControlSuspendsItsLayouts()
    {
        var (row, child) = (widget.AddComponent<Row>(), SceneObject.Rectangle("child", widget));
        var control = widget.AddComponent(new LayoutControl(row));
        game.Run(0.1);
        var arranged = child.Rect.AnchoredPosition;

        control.SetLayoutEnable(false);
        child.Rect.AnchoredPosition += new Vector2(70, 0);
        // Even an explicit request to arrange must leave the child displaced while the layout is
        // suspended.
        game.World.Interface.ArrangeNow(widget.Rect);
        Assert.NotEqual(arranged, child.Rect.AnchoredPosition);

        control.SetLayoutEnable(true);
        game.Run(0.1);
        Assert.Equal(arranged, child.Rect.AnchoredPosition);
    }

    [Fact]
    public void ForcedRebuildRestoresADisplacedChild()
    {
        widget.AddComponent<Row>();
        var child = SceneObject.Rectangle("child", widget);
        game.Run(0.1);
        var arranged = child.Rect.AnchoredPosition;
        child.Rect.AnchoredPosition += new Vector2(70, 0);
        // Moving a child does not make the row arrange again, so the child is still displaced
        // after this run. That makes the component added below responsible for the restored
        // position.
        game.Run(0.1);
        Assert.NotEqual(arranged, child.Rect.AnchoredPosition);

        widget.AddComponent<LayoutForceRebuild>();
        game.Run(0.1);

        Assert.Equal(arranged, child.Rect.AnchoredPosition);
    }

    [Fact]
    public void ScrollbarFadesAtRestAndReturnsWhileScrolling()
    {
        var (scroll, bar) = (new ScrollView { Content = widget.Rect }, widget.AddComponent<Group>());
        widget.AddComponent(new ScrollbarFadeout(scroll, bar));

        // Half a second at rest brings the bar to about half its alpha, and two more seconds take
        // it to exactly zero.
        game.Run(0.5);
        Assert.Equal(0.5f, bar.Alpha, 0.05f);
        game.Run(2);
        Assert.Equal(0, bar.Alpha);
        // Any movement counts as scrolling. The bar must be back at full alpha within a tenth of a
        // second, without a gradual fade in.
        scroll.Velocity = Vector2.One;
        game.Run(0.1);

        Assert.Equal(1, bar.Alpha);
    }

    [Fact]
    public void TextStatesApplyTheirTermAndTheFadeReachesTheText()
    {
        var text = widget.AddComponent<CustomText>();
        // Only the second state has a term, and it is set after the component joins the widget, so
        // the translated text must come from the switch to index 1.
        widget
            .AddComponent(
                new StateCustomTextTermVariants { Target = text, States = [new(), new() { Term = "ui_button_ok" }] }
            )
            .State = 1;

        widget.AddComponent(new AlphaAnimationCustomText { TweenGroup = false, TextList = [text] }).SetAlpha(0.25f);

        // The alpha is read from the linked text, where the fade has to arrive.
        Assert.Equal((game.World.Texts.Translate("ui_button_ok"), 0.25f), (text.Text, text.Linked!.Color.A));
    }

    [Fact]
    public void MusicPlayerStartsOnlyOnceItHasASoundManagerAndAgainOnEnable()
    {
        var player = widget.AddComponent(new MusicPlayerController { SoundId = "theme" });
        // The component was enabled when it was added, before it had the game, and Init by itself
        // starts nothing. Switching the widget off and on enables it again, and the music starts
        // once.
        player.Init(game);
        Assert.Empty(game.Sounds);

        widget.Active = false;
        widget.Active = true;

        Assert.Equal(["theme"], game.Sounds);
    }
}
