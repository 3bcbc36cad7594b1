using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>An on/off button that swaps its sprites: the first pair is off, the second on.</summary>
public sealed class ToggleButtonContainer : ButtonContainer
{
    public required Image BackgroundImage { get; set; }

    public Sprite? BackgroundSprite1 { get; set; }

    public Sprite? BackgroundSprite2 { get; set; }

    public required Image ButtonIcon { get; set; }

    public Sprite? IconSprite1 { get; set; }

    public Sprite? IconSprite2 { get; set; }

    public void ChangeState(bool state) =>
        (ButtonIcon.Sprite, BackgroundImage.Sprite) = state
            ? (IconSprite2, BackgroundSprite2)
            : (IconSprite1, BackgroundSprite1);
}

/// <summary>An on/off button that shows one of two objects: the first is off, the second on.</summary>
public sealed class ToggleSceneObjectButtonContainer : ButtonContainer
{
    public required SceneObject ButtonStateFirst { get; set; }

    public required SceneObject ButtonStateSecond { get; set; }

    public void ChangeState(bool state) => (ButtonStateFirst.Active, ButtonStateSecond.Active) = (!state, state);
}
