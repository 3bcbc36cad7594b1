using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Common.States;

public sealed class StateCustomText : StateElement<CustomText, StateCustomTextInfo>;

public class StateCustomTextInfo : StateBehaviourInfoBase<CustomText>
{
    public Material? Material { get; set; }

    public Color Color { get; set; } = Color.White;

    public bool RaycastTarget { get; set; } = true;

    public override void Apply(CustomText target)
    {
        base.Apply(target);
        target.Material = Material;
        target.Color = Color;
        target.IsPointerTarget = RaycastTarget;
    }

    public override void Take(CustomText target)
    {
        base.Take(target);
        (Material, Color, RaycastTarget) = (target.Material, target.Color, target.IsPointerTarget);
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
