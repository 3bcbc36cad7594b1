/*
 * Stores a graphic's whole colour per state, alpha included, so applying a state also overwrites
 * an alpha set by a fade.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Common.States;

/// <summary>Sets only the colour of a graphic.</summary>
public sealed class StateGraphicColor : StateElement<Graphic, StateGraphicInfoColor>;

public sealed class StateGraphicInfoColor : StateInfo<Graphic>
{
    public Color Color { get; set; } = Color.White;

    public override void Apply(Graphic target) => target.Color = Color;

    public override void Take(Graphic target) => Color = target.Color;
}
