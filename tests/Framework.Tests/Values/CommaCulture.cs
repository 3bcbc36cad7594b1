/*
 * Replaces the current culture on construction and restores it in Dispose, so tests hold it in a
 * using declaration.
 */
using System.Globalization;

namespace Emberhold.Framework.Tests.Values;

/// <summary>Switches to a culture that formats numbers as 1.234,5 until disposed.</summary>
sealed class CommaCulture : IDisposable
{
    /// <summary>
    /// Initializers run ahead of the constructor body, so this still captures the earlier culture.
    /// </summary>
    readonly CultureInfo before = CultureInfo.CurrentCulture;

    public CommaCulture()
    {
        // InvariantCulture is read-only; its clone can be edited.
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        culture.NumberFormat.NumberDecimalSeparator = ",";
        culture.NumberFormat.NumberGroupSeparator = ".";
        culture.NumberFormat.NegativeSign = "~";
        culture.NumberFormat.NaNSymbol = "none";
        CultureInfo.CurrentCulture = culture;
    }

    public void Dispose() => CultureInfo.CurrentCulture = before;
}
