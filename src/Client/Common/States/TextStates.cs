/*
 * Extends the enabled switch with the material, colour and pointer targeting of a text. Apply and
 * Take must cover the same properties, or a captured state would not restore what it was taken
 * from.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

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
        // A null material is written too, not skipped.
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
