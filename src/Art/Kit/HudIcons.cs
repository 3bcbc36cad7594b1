/*
 * Turns SVG path strings into white line sprites and publishes them as assets. Strokes holds the
 * path data by icon name, Sprites turns each entry into one sprite through Draw, and both Get and
 * Register hand out those same instances. Code in the kit asks Get by the bare name, while asset
 * users find the sprite under Path plus that name. Thermometer and Pointer are solid shapes made
 * by other helpers; they are not in the dictionary, so neither Get nor Register knows them.
 */
using System.Numerics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using SkiaSharp;

namespace Emberhold.Art.Kit;

/// <summary>Line icons of the HUD: white strokes in a 24-unit box that images tint.</summary>
static class HudIcons
{
    /// <summary>
    /// Put before a key to form the asset path, as in "UI/Icon_Axe". Renaming a key in Strokes
    /// therefore changes the path under which the icon is found.
    /// </summary>
    const string Path = "UI/Icon_";
    /// <summary>
    /// A circle of radius 2.2 around a point near (12, 4.7). SVG drops an arc whose start and end
    /// are equal, so this one takes the long way round to a point 0.1 to the left, and Z closes the
    /// gap. The same trick draws the other circles below. The figures that use it start their
    /// bodies at y = 8, just below its lowest point of about 6.9.
    /// </summary>
    const string Head = "M12 2.5A2.2 2.2 0 1 1 11.9 2.5Z";
    /// <summary>
    /// The outline of the eye only. It ends with Z, so another subpath that starts with M can be
    /// appended directly, as SneakingOn does with its pupil of radius 3.
    /// </summary>
    const string Eye = "M2 12C5 7 8.5 5.5 12 5.5S19 7 22 12C19 17 15.5 18.5 12 18.5S5 17 2 12Z";

    /// <summary>Filled, like the other icons of needs.</summary>
    public static readonly Sprite Thermometer = KitIcons.Icon(
        "thermometer",
        "M7 4.5A3 3 0 0 1 13 4.5V12.9A5.5 5.5 0 1 1 7 12.9Z M15.5 3H21V5.2H15.5Z M15.5 7.5H19.5V9.7H15.5Z"
    );

    /// <summary>
    /// Path data by icon name, in units of the 24-unit box. Names are case-sensitive; "speed" is in
    /// lower case. Because entries are set through the indexer, a repeated name would silently
    /// replace the earlier icon and not throw. Strokes reach 0.85 units to each side of their path,
    /// so points need at least that distance from 0 and 24 to stay inside the box. Very short
    /// lines, such as the 0.2 units at the end of "Fox", show as dots thanks to the round caps.
    /// </summary>
    static readonly Dictionary<string, string> Strokes = new()
    {
        // Use button.
        ["Use"] =
            "M8 13V6A1.5 1.5 0 0 1 11 6V11M11 6V4A1.5 1.5 0 0 1 14 4V11M14 5.5A1.5 1.5 0 0 1 17 5.5V11.5"
            + "M17 8.5A1.5 1.5 0 0 1 20 8.5V15C20 19 17.5 21.5 14 21.5S9 20 7.5 17.5L4.3 12.7"
            + "A1.5 1.5 0 0 1 6.7 11L8 13",
        ["Axe"] = "M4 21L15.5 5.5M13 6L16 3.5L18 7L22 8C21.5 11 20 13 17 14.5L15.5 10.5L12 9Z",
        ["Pickaxe"] = "M4 20.5L16.5 7.5M6 4C13 2.5 21.5 11 20 18C17.5 12 12 6.5 6 4Z",
        ["Gather"] = "M4 21C7 15 10 12 15 9M7 16.5C4 9 10 3.5 20.5 3.5C20.5 14 15 19.5 7 16.5Z",
        ["Chest"] =
            "M3 19.5V9A4.5 4.5 0 0 1 7.5 4.5H16.5A4.5 4.5 0 0 1 21 9V19.5ZM3 11.5H10M14 11.5H21M10 9.5H14V14.5H10Z",
        ["Fire"] =
            "M12 2.5C13 6 17 7.5 17 12A5 5 0 0 1 7 12C7 10 8 8.5 9 7.5C9.5 9 10.3 9.5 11 9.5C11.5 7 11 5 12 2.5Z"
            + "M4.5 18.5L19.5 22M19.5 18.5L4.5 22",
        ["Talk"] =
            "M5 4.5H19A2 2 0 0 1 21 6.5V14.5A2 2 0 0 1 19 16.5H11L6.5 20.5V16.5H5A2 2 0 0 1 3 14.5V6.5A2 2 0 0 1 5 4.5ZM8 9H16M8 12.3H13",
        ["Repair"] =
            "M4 17L10.5 10.5C9 6 13 2 17.5 3.5L14 7L17 10L20.5 6.5C22 11 18 15 13.5 13.5L7 20A2.1 2.1 0 0 1 4 17Z",
        ["Diary"] = "M5 19V5A2 2 0 0 1 7 3H19V17H7A2 2 0 0 0 7 21H19M9 7.5H15M9 11H13",
        ["Door"] = "M3.5 21H20.5M6.5 21V3.5H17.5V21M14.2 12V13.5",
        ["Workbench"] = "M2.5 11H21.5V14H2.5ZM5.5 14L4.5 20.5M18.5 14L19.5 20.5M5 17.5H19M7 7H14M14 4.5H17.5V8.5H14Z",
        ["Explosive"] =
            "M10.5 8.5A6.5 6.5 0 1 1 10.4 8.5ZM15 10L17.5 7.5M19.5 2.5V4M22 5.5H21M16 3.5L16.8 4.5M7 15A3.5 3.5 0 0 1 10 11.7",
        ["Toilet"] = "M5 21V7.5L12 3L19 7.5V21ZM13.5 9A2.8 2.8 0 1 0 13.5 14A3.5 3.5 0 0 1 13.5 9Z",
        ["Shower"] =
            "M5 11H19L17.5 21H6.5ZM5.7 15.5H18.3M8.5 8C7 6 10 5 8.5 3M12 8C10.5 6 13.5 5 12 3M15.5 8C14 6 17 5 15.5 3",
        ["Bed"] = "M3 5.5V19.5M3 16H21V19.5M21 16V13A3 3 0 0 0 18 10H11V16M7 10.5A1.6 1.6 0 1 1 6.9 10.5Z",
        ["Fist"] =
            "M5 11V7A1.9 1.9 0 0 1 8.8 7V10M8.8 6.2A1.9 1.9 0 0 1 12.6 6.2V10M12.6 6.5A1.9 1.9 0 0 1 16.4 6.5V11"
            + "M16.4 8A1.8 1.8 0 0 1 20 8V14C20 16 18.5 17 17.5 18V21H8.5V18C6 17 4 15 4 12.5C4 11.5 5 10.5 6 10.5H11A1.8 1.8 0 0 1 11 14.1H8.5",

        // Perks.
        ["Auto"] = "M4 11A8.1 8.1 0 0 1 18.5 7.2M19.5 3.5V8H15M20 13A8.1 8.1 0 0 1 5.5 16.8M4.5 20.5V16H9",
        ["Heal"] = "M9 3.5H15V9H20.5V15H15V20.5H9V15H3.5V9H9Z",
        ["Fox"] = "M4 3.5L9 7.5H15L20 3.5L20.5 13L12 21L3.5 13ZM8 12L9.5 13M16 12L14.5 13M12 17V17.2",
        ["Searching"] = "M10.5 4A6.5 6.5 0 1 1 10.4 4ZM15.3 15.3L21 21",
        ["Somersault"] = "M3 20H12A7.5 7.5 0 1 0 5 10M3 6L4.7 10.7L9.5 9.5",
        ["speed"] = "M5 5L12 12L5 19M13 5L20 12L13 19",
        ["SneakingOn"] = Eye + "M12 9A3 3 0 1 1 11.9 9Z",
        ["SneakingOff"] =
            "M2.5 9.5C8 16.5 16 16.5 21.5 9.5M5.5 12.7L3.5 15.7M9.6 14.6L8.8 18M14.4 14.6L15.2 18M18.5 12.7L20.5 15.7",

        // Menu.
        ["Bag"] =
            "M5 21V11A5 5 0 0 1 10 6H14A5 5 0 0 1 19 11V21ZM9.5 6V5A2.5 2.5 0 0 1 14.5 5V6M8.5 21V14.5H15.5V21M5 11H19",
        ["Craft"] = "M11.5 9.5L3.5 17.5A2 2 0 0 0 6.5 20.5L14.5 12.5M9 7L12.5 3.5L16 4L21.5 11L17 15Z",
        ["Build"] = "M2.5 12L12 3.5L21.5 12M5.5 9.5V20.5H18.5V9.5M10 20.5V14.5H14V20.5",
        ["Shop"] =
            "M9.5 8L7.5 3.5H16.5L14.5 8ZM9.5 8C2 13 3 21 9 21H15C21 21 22 13 14.5 8M12 12L14.3 14.8L12 17.5L9.7 14.8Z",
        ["Settings"] =
            "M3.5 6H13M18 6H20.5M15.5 3.7A2.3 2.3 0 1 1 15.4 3.7ZM3.5 12H6M11 12H20.5M8.5 9.7A2.3 2.3 0 1 1 8.4 9.7ZM3.5 18H12M17 18H20.5M14.5 15.7A2.3 2.3 0 1 1 14.4 15.7Z",
        ["Emotions"] = "M12 3A9 9 0 1 1 11.9 3ZM8 14C10 17.3 14 17.3 16 14M9 9V10M15 9V10",
        ["Wave"] = Head + "M12 8V14.5M8.5 21L12 14.5L15.5 21M7.5 14L12 9.5L17 8.5L18 4M20.5 3.5C21.3 4.5 21.3 6 20.5 7",
        ["Cheer"] = Head + "M12 8V14.5M8 21L12 14.5L16 21M5 4L7.5 8.5L12 10L16.5 8.5L19 4",
        ["Dance"] = Head + "M12 8L11 14L9.5 21M11 14L16 15.5L15 19.5M5 7L7 10.5L11.7 9.5L17 9L20 12",
        ["Ball"] = "M12 4A8 8 0 1 1 11.9 4ZM6 6.8C10 9.5 10 14.5 6 17.2M18 6.8C14 9.5 14 14.5 18 17.2",
        ["Doze"] = "M4 11H12L4 20H12M14.5 4H20L14.5 10.5H20",
        ["Close"] = "M6 6L18 18M18 6L6 18",

        // Build mode.
        ["Confirm"] = "M4.5 12.5L10 18L19.5 6.5",
        ["Rotate"] = "M19.5 14A7.8 7.8 0 1 1 18.5 7.7M19.5 3.5V8.5H14.5",
        ["Move"] = "M12 3V21M3 12H21M9 6L12 3L15 6M9 18L12 21L15 18M6 9L3 12L6 15M18 9L21 12L18 15",
        ["Destroy"] = "M4 6.5H20M9 6.5V3.5H15V6.5M6 6.5L7 20.5H17L18 6.5M10.2 10.5V16.5M13.8 10.5V16.5",
        ["Upgrade"] = "M5 12L12 5L19 12M5 19L12 12L19 19",
        ["RoofOn"] = "M2.5 12L7 4.5H17L21.5 12ZM10.3 4.5L8.8 12M13.7 4.5L15.2 12M5.5 12V20H18.5V12",
        ["RoofOff"] =
            "M5.5 12V20H18.5V12M2.5 12L3.4 10.5M5 7.8L5.6 6.8M7 4.5H8.5M11.2 4.5H12.8M15.5 4.5H17M18.4 6.8L19 7.8M20.6 10.5L21.5 12",

        // Needs.
        ["Cold"] =
            "M12 2.5V21.5M3.8 7.2L20.2 16.8M3.8 16.8L20.2 7.2M9.5 4L12 6.5L14.5 4M9.5 20L12 17.5L14.5 20M3.8 10.2L7.2 9.2L6.3 5.8M20.2 13.8L16.8 14.8L17.7 18.2M3.8 13.8L7.2 14.8L6.3 18.2M20.2 10.2L16.8 9.2L17.7 5.8",
        ["Dirt"] = "M6.5 20C3 15 10 10 6.5 5M12 21C8.5 15 15.5 9 12 3M17.5 20C14 15 21 10 17.5 5",
        ["Bowl"] = "M2.5 19.5L5 12H19L21.5 19.5ZM7 12C7 6.5 17 6.5 17 12M10 16H14",
        ["Basket"] = "M3 11.5H21L18.5 20.5H5.5ZM6.5 11.5C6.5 1.5 17.5 1.5 17.5 11.5M9.5 14.5V17.5M14.5 14.5V17.5",
        ["Nose"] =
            "M5 7C5 3.5 19 3.5 19 7C19 10 15 13 12 13S5 10 5 7ZM12 13V16C12 20 6 21 4 17M12 16C12 20 18 21 20 17M9 8H9.5M14.5 8H15",
        ["Fang"] = "M3 5H21M4 5L7 15L10 5M14 5L17 15L20 5M5 20H19M10 20L12 14L14 20",
        ["Paw"] =
            "M12 12C15 12 19 18 17 20S13.5 19.5 12 19.5S9 22 7 20S9 12 12 12ZM4 10V12M8.8 4.5V7.5M15.2 4.5V7.5M20 10V12",

        // Equipment.
        ["Head"] = "M4.5 15A7.5 8.5 0 0 1 19.5 15M3.5 15H20.5V19H3.5ZM12 6.5V4.5",
        ["Shirt"] = "M8.5 3.5L2.5 7L4.5 11.5L7 10.5V20.5H17V10.5L19.5 11.5L21.5 7L15.5 3.5C14.5 7 9.5 7 8.5 3.5Z",
        ["Legs"] = "M6.5 3H17.5L19 21H14L12 10.5L10 21H5ZM6.3 6.5H17.7",
        ["Boots"] = "M6 3.5H13V11.5C15 14.5 20.5 13.5 20.5 18V20.5H5V16C6 13 6 8 6 3.5ZM6 7H13",
        ["Blade"] = "M8 13.5L17 3.5H20.5V7L10.5 16M5.5 12L12 18.5M8.5 15.5L3.5 20.5",
        ["Bolt"] = "M5 19L20 4M14 4H20V10M8 16H3.5M8 16V20.5M11 13H6.5M11 13V17.5",
    };

    /// <summary>
    /// Must stay below Strokes: static initialisers run in textual order, and above it the
    /// dictionary would still be null, so ToDictionary would throw and the whole class would fail
    /// to initialise.
    /// </summary>
    static readonly Dictionary<string, Sprite> Sprites = Strokes.ToDictionary(
        icon => icon.Key,
        icon => Draw(icon.Key, icon.Value)
    );

    /// <summary>A solid arrowhead that points up.</summary>
    public static Sprite Pointer { get; } = Shapes.Icon("pointer", "M12 2L21 21L12 16.5L3 21Z", 40);

    /// <summary>
    /// Throws a KeyNotFoundException for a name that is not in Strokes, so a misspelt name shows up
    /// at once and not as an empty image.
    /// </summary>
    public static Sprite Get(string name) => Sprites[name];

    /// <summary>
    /// Call this before anything looks up an icon by its asset path. Get works without it, since it
    /// reads the dictionary directly.
    /// </summary>
    public static void Register(AssetLibrary assets)
    {
        // The loop variables are new in each round, so each delegate keeps its own sprite. It
        // returns the finished instance and draws nothing anew.
        foreach (var (name, sprite) in Sprites)
            assets.Add(Path + name, () => sprite);
    }

    /// <summary>
    /// The strings are parsed inside the drawing delegate, so a mistake in the path data appears
    /// when the icon is drawn and not when the sprite is created.
    /// </summary>
    static Sprite Draw(string name, string strokes) =>
        new(
            name,
            new Vector2(48),
            canvas =>
            {
                // Maps the 24-unit box to the sprite's 48 units. The pen is scaled as well: its
                // width of 1.7 becomes 3.4.
                canvas.Scale(2);
                // Gives null when the data cannot be parsed, and DrawPath then throws an
                // ArgumentNullException.
                using var path = SKPath.ParseSvgPathData(strokes);
                // White, so that the tint of an image gives the final colour. Round caps and joins
                // also hide the seams where separate subpaths meet.
                using var paint = new SKPaint
                {
                    Color = SKColors.White,
                    IsAntialias = true,
                    Style = SKPaintStyle.Stroke,
                    StrokeWidth = 1.7f,
                    StrokeCap = SKStrokeCap.Round,
                    StrokeJoin = SKStrokeJoin.Round,
                };
                // The paint only strokes, so even subpaths closed with Z stay hollow.
                canvas.DrawPath(path, paint);
            }
        );
}
