using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Kit;

/// <summary>Colours of the UI beyond the <see cref="Palette"/>.</summary>
static class KitColors
{
    public static readonly Color Plate = Color.FromHex("#1C2127").WithAlpha(0.8f);
    public static readonly Color Edge = Palette.Stone.WithAlpha(0.45f);
    public static readonly Color Hairline = Palette.Stone.WithAlpha(0.28f);
    public static readonly Color Trough = Color.FromHex("#0D1013").WithAlpha(0.75f);

    /// <summary>The ground behind a showpiece.</summary>
    public static readonly Color Showcase = Color.FromHex("#161B21");

    public static readonly Color Blood = Color.FromHex("#C4543A");
    public static readonly Color Leaf = UiColors.Success;
    public static readonly Color Food = Color.FromHex("#CFA86E");
    public static readonly Color Water = Color.FromHex("#7FB2CE");

    /// <summary>Text over the scene that warns of harm.</summary>
    public static readonly Color Danger = Color.FromHex("#F58468");

    /// <summary>Text on a panel for refusals and shortfalls.</summary>
    public static readonly Color Warning = UiColors.Warning;
}
