using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Sets whether a button is interactable.</summary>
public sealed class StateButton : StateElement<Button, StateButtonInfo>;

public sealed class StateButtonInfo : StateInfo<Button>
{
    public bool Interactable { get; set; }

    public override void Apply(Button target) => target.Interactable = Interactable;

    public override void Take(Button target) => Interactable = target.Interactable;
}

/// <summary>Plays a clip.</summary>
public sealed class StateAnimation : StateElement<ClipPlayer, StateAnimationInfo>;

public sealed class StateAnimationInfo : StateInfo<ClipPlayer>
{
    public string ClipName { get; set; } = "";

    public override void Apply(ClipPlayer target) => target.Play(ClipName);

    public override void Take(ClipPlayer target) => ClipName = target.FirstClip;
}

/// <summary>Sets the state of another element by index.</summary>
public sealed class StateIndex : StateElement<StateElementBase, StateIndexInfo>;

public sealed class StateIndexInfo : StateInfo<StateElementBase>
{
    public int State { get; set; }

    public override void Apply(StateElementBase target) => target.State = State;

    public override void Take(StateElementBase target) => State = target.State;
}

/// <summary>Sets the state of another element by name.</summary>
public sealed class StateName : StateElement<StateElementBase, StateNameInfo>;

public sealed class StateNameInfo : StateInfo<StateElementBase>
{
    public string StateName { get; set; } = "";

    public override void Apply(StateElementBase target) => target.SetState(StateName);

    public override void Take(StateElementBase target) => StateName = target.StateName;
}

public abstract class StateGraphicInfoBase<T> : StateBehaviourInfoBase<T>
    where T : Graphic
{
    /// <summary>Null restores the default material.</summary>
    public Material? Material { get; set; }

    public Color Color { get; set; } = Color.White;

    public bool RaycastTarget { get; set; } = true;

    public override void Apply(T target)
    {
        base.Apply(target);
        target.Material = Material;
        target.Color = Color;
        target.IsPointerTarget = RaycastTarget;
    }

    public override void Take(T target)
    {
        base.Take(target);
        (Material, Color, RaycastTarget) = (target.Material, target.Color, target.IsPointerTarget);
    }
}

public sealed class StateGraphicInfo : StateGraphicInfoBase<Graphic>;

/// <summary>Sets an image's sprite, colour, material and flags.</summary>
public sealed class StateImage : StateElement<Image, StateImageInfo>;

public sealed class StateImageInfo : StateGraphicInfoBase<Image>
{
    public Sprite? Sprite { get; set; }

    public bool PreserveAspect { get; set; }

    public bool FillCenter { get; set; } = true;

    public override void Apply(Image target)
    {
        base.Apply(target);
        target.Sprite = Sprite;
        target.PreservesAspect = PreserveAspect;
        target.FillsCenter = FillCenter;
    }

    public override void Take(Image target)
    {
        base.Take(target);
        (Sprite, PreserveAspect, FillCenter) = (target.Sprite, target.PreservesAspect, target.FillsCenter);
    }
}

/// <summary>Selects a layout by aspect ratio: state 0 for very wide screens, otherwise 1.</summary>
public sealed class StateGroupIphoneX : StateGroup, IStart
{
    const float WideAspectRatio = 1.8f;

    bool isInited;

    public void Start()
    {
        if (!isInited)
            InitState();
    }

    public void InitState()
    {
        var size = World.Screen.Size;
        State = size.X / size.Y > WideAspectRatio ? 0 : 1;
        isInited = true;
    }
}

/// <summary>Also sets the text's colour gradient.</summary>
public sealed class StateTextStyle : StateElement<CustomText, StateTextStyleInfo>;

public sealed class StateTextStyleInfo : StateCustomTextInfo
{
    public CornerColors? Gradient { get; set; }

    public override void Apply(CustomText target)
    {
        base.Apply(target);
        target.Gradient = Gradient;
    }

    public override void Take(CustomText target)
    {
        base.Take(target);
        Gradient = target.Gradient;
    }
}

/// <summary>Sets a text from a localisation term.</summary>
public sealed class StateCustomTextTermVariants : StateElement<CustomText, StateCustomTextTermVariantsInfo>;

public sealed class StateCustomTextTermVariantsInfo : StateBehaviourInfoBase<CustomText>
{
    public string Term { get; set; } = "";

    public override void Apply(CustomText target)
    {
        base.Apply(target);
        target.Text = target.World.Texts.Translate(Term);
    }
}

/// <summary>Sets whether a HUD button accepts presses.</summary>
public sealed class StateUiButton : StateElement<UiButtonControllerBase, StateUiButtonInfo>;

public sealed class StateUiButtonInfo : StateInfo<UiButtonControllerBase>
{
    public bool Interactable { get; set; }

    public override void Apply(UiButtonControllerBase target) => target.Interactable = Interactable;

    public override void Take(UiButtonControllerBase target) => Interactable = target.Interactable;
}
