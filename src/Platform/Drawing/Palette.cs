/*
 * Keeps the named colours in one place, each parsed from its hex string once, when the type is
 * initialised, and not reassignable after that. Editing a string here changes the shade for all
 * code that reads the field.
 */
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>The game's colour palette. Amber, the colour of fire, is the only saturated accent.</summary>
public static class Palette
{
    public static readonly Color Spruce = Color.FromHex("#2F4A3C");
    public static readonly Color Moss = Color.FromHex("#6B7A4B");
    public static readonly Color Slate = Color.FromHex("#2B3138");
    public static readonly Color Stone = Color.FromHex("#77808A");
    public static readonly Color Bone = Color.FromHex("#E6DFCF");
    public static readonly Color Snow = Color.FromHex("#DDE6EA");
    public static readonly Color Rust = Color.FromHex("#8C4A2F");
    public static readonly Color Amber = Color.FromHex("#F2A33A");
    public static readonly Color DuskHigh = Color.FromHex("#27364A");
    public static readonly Color DuskLow = Color.FromHex("#C9785A");
}
