using Emberhold.Framework.Numbers;

namespace Emberhold.Client.Common.Kit;

/// <summary>Colours of texts and bars that controllers set. Both are readable on a dark panel.</summary>
public static class UiColors
{
    /// <summary>Refusals and shortfalls, as a markup colour.</summary>
    public const string WarningCode = "#E88A6A";

    public static readonly Color Warning = Color.FromHex(WarningCode);

    /// <summary>Something complete or well under way.</summary>
    public static readonly Color Success = Color.FromHex("#A9CB78");

    /// <summary>Gauges that need no attention.</summary>
    public static readonly Color Neutral = Color.FromHex("#9DA19F");
}
