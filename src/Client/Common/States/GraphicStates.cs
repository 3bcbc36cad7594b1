using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Common.States;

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

/// <summary>Sets only the colour of a graphic.</summary>
public sealed class StateGraphicColor : StateElement<Graphic, StateGraphicInfoColor>;

public sealed class StateGraphicInfoColor : StateInfo<Graphic>
{
    public Color Color { get; set; } = Color.White;

    public override void Apply(Graphic target) => target.Color = Color;

    public override void Take(Graphic target) => Color = target.Color;
}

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
