using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Common.Tweens;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>The widgets of a HUD button.</summary>
public class PushButtonContainer : Component
{
    /// <summary>Inactive while the button has nothing to offer; it then takes no room and no key.</summary>
    public SceneObject Root { get; set; } = null!;

    /// <summary>Shrinks while the button is held.</summary>
    public Transform RootTransform { get; set; } = null!;

    public Group Group { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    /// <summary>Has the states "Hide" (at rest), "Show" (ready or switched on) and "ShowRed" (urgent).</summary>
    public StateElementBase Highlight { get; set; } = null!;

    /// <summary>Shown in keyboard mode, if the button has a key.</summary>
    public SceneObject KeyboardTip { get; set; } = null!;

    public CustomText KeyboardTipText { get; set; } = null!;

    public void SetHighlighted(bool isHighlighted) => Highlight.SetState(isHighlighted ? "Show" : "Hide");
}

public sealed class PerkButtonContainer : PushButtonContainer
{
    /// <summary>Fills up as the cooldown runs out.</summary>
    public Image Cooldown { get; set; } = null!;

    /// <summary>Spins the icon in auto mode.</summary>
    public RotateAnimation RotateAnimation { get; set; } = null!;
}

public sealed class AttackContainer : PushButtonContainer
{
    public Image DurabilitySprite { get; set; } = null!;

    /// <summary>Shown while unarmed.</summary>
    public Sprite? DefaultIconSprite { get; set; }

    public Color DefaultColor { get; set; } = Color.White;
}

public sealed class UseContainer : PushButtonContainer
{
    /// <summary>Shown while nothing is in reach.</summary>
    public Sprite? DefaultSprite { get; set; }

    /// <summary>Names the target. Its parent is the plate, which is hidden while there is no name.</summary>
    public CustomText TargetLabel { get; set; } = null!;
}

public sealed class QuickButtonContainer : PushButtonContainer
{
    public CustomText CountLabel { get; set; } = null!;

    /// <summary>Aims a throwable item.</summary>
    public QuickButtonDpadController DpadController { get; set; } = null!;

    public void SetDpadControllerVisibility(bool visible)
    {
        DpadController.Object.Active = visible;
        DpadController.SetEnabled(visible);
    }
}

public sealed class CraftButtonContainer : PushButtonContainer
{
    /// <summary>Badge with the unspent research points.</summary>
    public SceneObject PointsGo { get; set; } = null!;

    public CustomText PointsCountLabel { get; set; } = null!;
}
