/*
 * Stores layout settings and rectangle placements as state data that can be written to a widget or
 * read back from one. Each kind pairs an element class, which only binds the type arguments, with
 * an info class that holds the values. Apply copies the info to the target and Take copies the
 * target to the info, so a property added to one must be added to the other or it is lost on a
 * round trip.
 */
using System.Numerics;
using Emberhold.Client.Common.States;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

public sealed class StateLayoutElement : StateElement<LayoutElement, StateLayoutElementInfo>;

public sealed class StateLayoutElementInfo : StateBehaviourInfoBase<LayoutElement>
{
    /// <summary>
    /// Apply writes all six sizes without a check, so one that was never set reaches the target as
    /// -1.
    /// </summary>
    public float MinWidth { get; set; } = -1;

    public float MinHeight { get; set; } = -1;

    public float PreferredWidth { get; set; } = -1;

    public float PreferredHeight { get; set; } = -1;

    public float FlexibleWidth { get; set; } = -1;

    public float FlexibleHeight { get; set; } = -1;

    public override void Apply(LayoutElement target)
    {
        // The base class handles its own part of the state first, here and in Take.
        base.Apply(target);
        (target.MinWidth, target.MinHeight) = (MinWidth, MinHeight);
        (target.PreferredWidth, target.PreferredHeight) = (PreferredWidth, PreferredHeight);
        (target.FlexibleWidth, target.FlexibleHeight) = (FlexibleWidth, FlexibleHeight);
    }

    public override void Take(LayoutElement target)
    {
        base.Take(target);
        (MinWidth, MinHeight) = (target.MinWidth, target.MinHeight);
        (PreferredWidth, PreferredHeight) = (target.PreferredWidth, target.PreferredHeight);
        (FlexibleWidth, FlexibleHeight) = (target.FlexibleWidth, target.FlexibleHeight);
    }
}

public sealed class StateRectTransform : StateElement<RectTransform, StateRectTransformInfo>;

public sealed class StateRectTransformInfo : StateInfo<RectTransform>
{
    public Vector3 LocalPosition { get; set; }

    public Vector2 AnchorMin { get; set; }

    public Vector2 AnchorMax { get; set; }

    public Vector2 AnchoredPosition { get; set; }

    public Vector2 SizeDelta { get; set; }

    public Vector2 Pivot { get; set; }

    public Quaternion LocalRotation { get; set; } = Quaternion.Identity;

    public Vector3 LocalScale { get; set; } = Vector3.One;

    /// <summary>The order matters, because these properties depend on each other.</summary>
    public override void Apply(RectTransform target)
    {
        target.LocalPosition = LocalPosition;
        target.AnchorMin = AnchorMin;
        target.AnchorMax = AnchorMax;
        // Anchored position is relative to the anchors, so both anchors must already hold their
        // new values. It also comes after LocalPosition, which places the same rectangle.
        target.AnchoredPosition = AnchoredPosition;
        target.SizeDelta = SizeDelta;
        target.Pivot = Pivot;
        target.LocalRotation = LocalRotation;
        target.LocalScale = LocalScale;
    }

    /// <summary>
    /// Unlike in Apply, the order is free here, because the target is only read.
    /// </summary>
    public override void Take(RectTransform target)
    {
        (LocalPosition, LocalRotation, LocalScale) = (target.LocalPosition, target.LocalRotation, target.LocalScale);
        (AnchorMin, AnchorMax, Pivot) = (target.AnchorMin, target.AnchorMax, target.Pivot);
        (AnchoredPosition, SizeDelta) = (target.AnchoredPosition, target.SizeDelta);
    }
}
