/*
 * Holds the outlines of the world map's icons and turns them into sprites through KitIcons. Icons
 * that layouts use directly are fields, while those looked up by name are kept as path text in
 * Outlines and become sprites in Get. Register offers the named ones to the asset library under
 * "Icons/Map/", so an icon added to Outlines is registered with no further change.
 */
using Emberhold.Art.Kit;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;

namespace Emberhold.Art.WorldMap;

/// <summary>Vector icons of the world map.</summary>
static class MapIcons
{
    public static readonly Sprite Walker = KitIcons.Icon(
        "walker",
        "M13.5 1.5A2.2 2.2 0 1 0 13.5 5.9A2.2 2.2 0 1 0 13.5 1.5Z M11 6.6L14 7L15.6 10.2L19 11.2L18.5 13L14.2 11.9L13.6 10.9L13.1 13.8L15.6 16.4V22.5H13.4V17.4L11.2 15.4L9.4 22.5H7.1L9.8 10L8.4 10.7V13.6H6.4V9.2Z"
    );

    public static readonly Sprite Runner = KitIcons.Icon(
        "runner",
        "M16.5 1.8A2.2 2.2 0 1 0 16.5 6.2A2.2 2.2 0 1 0 16.5 1.8Z M9.5 5.6L15.4 7.2L17.2 10.6L21.4 10.8V12.8L16 12.6L14.9 10.9L13.3 13.7L16.6 16.2L14.8 22.4L12.7 21.8L14 17.1L10.8 15L8.6 18.4L2.6 17.6L2.9 15.5L7.5 16L11.6 8.3L10 7.8L7.5 10.2L6.1 8.8Z"
    );

    public static readonly Sprite Clock = KitIcons.Icon(
        "clock",
        "M12 2.5A9.5 9.5 0 1 0 12 21.5A9.5 9.5 0 1 0 12 2.5Z M11 6H13V11.5L16.6 14L15.5 15.6L11 12.6Z"
    );

    public static readonly Sprite Target = KitIcons.Icon(
        "target",
        "M12 2A7 7 0 0 0 5 9C5 14 12 22 12 22C12 22 19 14 19 9A7 7 0 0 0 12 2Z M12 6.2A2.8 2.8 0 1 1 12 11.8A2.8 2.8 0 1 1 12 6.2Z"
    );

    /// <summary>
    /// SVG path data by icon name, with y growing downwards: "home" has its ridge at 3 and its
    /// floor at 21. The key serves as the name of the sprite and as the last part of its asset
    /// path.
    /// </summary>
    static readonly Dictionary<string, string> Outlines = new()
    {
        ["home"] = "M12 3L22 12H19V21H14.2V15H9.8V21H5V12H2Z",
        ["forest"] = "M12 1.5L17.5 9H15L20 16.5H13.3V22H10.7V16.5H4L9 9H6.5Z",
        ["ferry"] = "M11 2H12.8V14H11Z M14 3L20 12.5H14Z M9.8 6V12.5H5Z M2 15.2H22L18.5 21H5.5Z",
        ["mire"] =
            "M11 2H13.4V10H12.8V17H11.6V10H11Z M5 6L7.2 5.5L8.4 11.5L9.4 17H8.2L6.2 12Z M19.4 6L18.2 12L16.2 17H15L17.2 5.5Z M2 19H22V21.2H2Z",
        ["fell"] = "M9 3L14 12L16.5 8.5L23 21H1Z M9 7.2L6.8 12L9 11L11 12.2L11.4 11.5Z",
        ["quarry"] = "M2 21V15.5H8V10H14V4.5H22V21Z",
        ["stockade"] = "M2 8L4.8 3L7.6 8V21H2Z M9.2 8L12 3L14.8 8V21H9.2Z M16.4 8L19.2 3L22 8V21H16.4Z",
        ["vault"] = "M6 21V5L18 2V21H14V14H10V21Z M9 7V11H15V6Z",
        ["sledge"] =
            "M5 6H13V13H5Z M14.2 9H18V13H14.2Z M3 14H19V15.8H16V18H19.5L21 15.5L22.6 16.4L20.5 20H2V18H6V15.8H3Z",
        ["tent"] = "M12 2L22 21H15.5L12 13L8.5 21H2Z",
        ["cart"] =
            "M4 13V10A6 6 0 0 1 10 4H14A6 6 0 0 1 20 10V13Z M7.5 14.5A3.2 3.2 0 1 0 7.5 20.9A3.2 3.2 0 1 0 7.5 14.5Z M16.5 14.5A3.2 3.2 0 1 0 16.5 20.9A3.2 3.2 0 1 0 16.5 14.5Z",
    };

    /// <summary>
    /// Throws KeyNotFoundException for a name that is not in Outlines; the icons kept as fields
    /// cannot be had this way.
    /// </summary>
    public static Sprite Get(string name) => KitIcons.Icon(name, Outlines[name]);

    public static void Register(AssetLibrary assets)
    {
        // Only a function is registered for each name, so no sprite is built until the library
        // calls it. Each function keeps its own name, as foreach has a new variable on every turn.
        foreach (var name in Outlines.Keys)
            assets.Add($"Icons/Map/{name}", () => Get(name));
        // The one entry that has no outline here: it borrows the skull, so Get("threat") would
        // throw although the asset path exists.
        assets.Add("Icons/Map/threat", static () => ScreenIcons.Skull);
    }
}
