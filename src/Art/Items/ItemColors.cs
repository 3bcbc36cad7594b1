/*
 * Holds colours that are created once, when the type is initialised, and that the item builders
 * read directly or multiply by a factor to get lighter and darker tones.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Items;

/// <summary>Material colours shared by the item models.</summary>
static class ItemColors
{
    public static readonly Color BirchBark = Color.FromHex("#D9D2C0");
    public static readonly Color BarkInside = Color.FromHex("#B07B4C");
    public static readonly Color Cord = Color.FromHex("#B59B6C");
    public static readonly Color Leather = Color.FromHex("#8A5A38");
    public static readonly Color DarkLeather = Color.FromHex("#5B3B2A");
    public static readonly Color Linen = Color.FromHex("#CFC3A4");
    /// <summary>
    /// Derived from the palette, so a change to Palette.Bone changes this colour too.
    /// </summary>
    public static readonly Color Fur = Palette.Bone * 0.95f;
    public static readonly Color Flint = Color.FromHex("#454D58");
    public static readonly Color DyedNettle = Color.FromHex("#57533F");
    public static readonly Color Green = Color.FromHex("#77884E");
}
