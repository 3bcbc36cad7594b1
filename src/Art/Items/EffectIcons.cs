/*
 * Holds the outlines of status effect icons as SVG path data and registers them with the asset
 * library. Register and Paths build their names from the same prefix and dictionary keys, so an
 * entry added to the dictionary turns up in both.
 */
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;

namespace Emberhold.Art.Items;

/// <summary>Status effect icons: solid white shapes that the UI tints.</summary>
static class EffectIcons
{
    const string Path = "Icons/Effects/";

    /// <summary>
    /// Coordinates run from about 1 to 23 with Y pointing down. Separate shapes are joined into one
    /// string. Cut-outs such as the skull's eyes are wound against the outer contour, so that they
    /// stay open under the non-zero fill rule as well as even-odd; keep that direction when
    /// editing.
    /// </summary>
    static readonly Dictionary<string, string> Outlines = new()
    {
        // A large and a small drop.
        ["bleeding"] =
            "M9 2.500C12.800 7.800 15.800 11.400 15.800 15.200A6.800 6.800 0 0 1 2.200 15.200C2.200 11.400 5.200 7.800 9 2.500Z"
            + "M4.900 15.200A4.100 4.100 0 0 0 9 19.300V17.500A2.300 2.300 0 0 1 6.700 15.200Z"
            + "M19 4.500C20.700 6.900 22 8.600 22 10.300A3 3 0 0 1 16 10.300C16 8.600 17.300 6.900 19 4.500Z",
        // A mushroom with a skull face.
        ["food_poisoning"] =
            "M2.500 12.500A9.500 9.500 0 0 1 21.500 12.500C21.500 13.600 20.500 14.200 19.300 14.200H15.200L16 21.500H8L8.800 14.200H4.700C3.500 14.200 2.500 13.600 2.500 12.500Z"
            + "M7.200 7.200V11H10.200V7.200Z M13.800 7.200V11H16.800V7.200Z M11 15.500V18.500H13V15.500Z",
        ["warmed"] =
            "M12 2C13 6 18.500 8.500 18.500 14.800A6.500 6.500 0 0 1 5.500 14.800C5.500 11.500 7.600 9.800 8.200 7.500C9.800 8.500 10.400 9.600 10.400 11.200C12 9 12.600 5.200 12 2Z"
            + "M12.200 12.800C12.200 14.600 9.600 15.400 9.600 17.400A2.500 2.500 0 0 0 14.600 17.400C14.600 15.600 13 14.800 12.200 12.800Z",
        // A house with an open door.
        ["sheltered"] = "M12 2.500L22.500 12H19V21.500H14.500V14.500H9.500V21.500H5V12H1.500Z",
        // Two chevrons.
        ["speed"] = "M3 4H8L14 12L8 20H3L9 12Z M11 4H16L22 12L16 20H11L17 12Z",
        // A shield.
        ["armour"] = "M12 2L20.500 5V12C20.500 17 16.500 20.500 12 22C7.500 20.500 3.500 17 3.500 12V5Z",
        // Three stars.
        ["stun"] =
            "M12 1.500L13.700 5.600L18 7.200L13.700 8.800L12 13L10.300 8.800L6 7.200L10.300 5.600Z"
            + "M5.500 12L6.700 15L9.800 16.200L6.700 17.400L5.500 20.500L4.300 17.400L1.200 16.200L4.300 15Z"
            + "M18.500 12L19.700 15L22.800 16.200L19.700 17.400L18.500 20.500L17.300 17.400L14.200 16.200L17.300 15Z",
    };

    /// <summary>
    /// Evaluated anew on each enumeration.
    /// </summary>
    public static IEnumerable<string> Paths => Outlines.Keys.Select(static name => Path + name);

    public static void Register(AssetLibrary assets)
    {
        // Only a callback is stored here; the icon is drawn when the library invokes it. The loop
        // variables are fresh on each pass, so a callback keeps its own name and outline.
        foreach (var (name, outline) in Outlines)
            assets.Add(Path + name, () => Shapes.Icon(name, outline, 32));
    }
}
