/*
 * Holds the dialog icons as path outlines in SVG notation, which Icon turns into sprites when the
 * class is initialised. Coordinates stay between 2 and 22 on both axes, with y pointing down, so
 * the icons look equally large beside each other.
 */
using Emberhold.Platform.Interface;

namespace Emberhold.Art.Kit;

/// <summary>Vector icons for the badge on top of each modal dialog.</summary>
static class DialogIcons
{
    public static readonly Sprite Flame = Icon(
        "flame",
        "M12 2C13 6 18 8 18 14A6 6 0 0 1 6 14C6 11 8 9.5 8.5 7.5C10 8.5 10.5 9.5 10.5 11C12 9 12.5 5 12 2Z"
    );

    public static readonly Sprite Door = Icon(
        "door",
        "M4 3H14V8H12V5H6V19H12V16H14V21H4Z M15 7.5L20 12L15 16.5V13.5H9V10.5H15Z"
    );

    /// <summary>
    /// Two arched bands and a diamond. Each string starts with its own M, so they can be joined
    /// without a separator.
    /// </summary>
    public static readonly Sprite Waves = Icon(
        "waves",
        "M2.5 9.500A13 13 0 0 1 21.500 9.500L19.300 11.700A10 10 0 0 0 4.700 11.700Z"
            + "M6.500 13.500A7.700 7.700 0 0 1 17.500 13.500L15.300 15.700A4.700 4.700 0 0 0 8.700 15.700Z"
            + "M12 16.700L14.100 18.800L12 20.900L9.900 18.800Z"
    );

    /// <summary>
    /// The inner rectangle runs in the opposite direction to the outer one and cuts a hole, leaving
    /// a frame. The three text lines run in the outer direction and are filled again.
    /// </summary>
    public static readonly Sprite Page = Icon(
        "page",
        "M5 3H19V21H5Z M7 5V19H17V5Z M9 8H15V9.800H9Z M9 11.200H15V13H9Z M9 14.400H13V16.200H9Z"
    );

    public static readonly Sprite Up = Icon("up", "M12 3.500L19.500 11.500H15V20H9V11.500H4.500Z");

    public static readonly Sprite Warning = Icon(
        "warning",
        "M10.300 4H13.700L13.200 14.500H10.800Z M10.400 16.700H13.600V19.900H10.400Z"
    );

    /// <summary>
    /// The head is a circle of two half arcs, because an arc that ends at its own start draws
    /// nothing.
    /// </summary>
    public static readonly Sprite Survivor = Icon(
        "survivor",
        "M12 3A4.200 4.200 0 0 1 12 11.400A4.200 4.200 0 0 1 12 3Z M4 20.500C4 15.800 7.500 13.200 12 13.200S20 15.800 20 20.500Z"
    );

    public static readonly Sprite Pen = Icon(
        "pen",
        "M4 16.500L14.200 6.300L17.700 9.800L7.500 20H4Z M15.400 5.100L17.200 3.300L20.700 6.800L18.900 8.600Z"
    );

    public static readonly Sprite Letter = Icon("letter", "M3 6H21L12 13Z M3 8.200L12 15.200L21 8.200V18H3Z");

    public static readonly Sprite Servers = Icon(
        "servers",
        "M4 4H20V9.500H4Z M6.500 6V7.600H8.500V6Z M4 11H20V16.500H4Z M6.500 13V14.600H8.500V13Z M11 17.500H13V20H11Z"
    );

    public static readonly Sprite Question = Icon(
        "question",
        "M8 8.500C8 5.800 9.800 4 12.200 4C14.700 4 16.400 5.600 16.400 7.900C16.400 11 13.500 11.200 13.500 14.300H10.700C10.700 10.600 13.500 10.200 13.500 8C13.500 7.100 12.900 6.600 12.100 6.600C11.200 6.600 10.700 7.300 10.700 8.500Z M10.600 16.700H13.700V19.800H10.600Z"
    );

    /// <summary>
    /// The 40 matches the size at which DialogWindow.AddBadge shows the icon.
    /// </summary>
    static Sprite Icon(string name, string outline) => Shapes.Icon(name, outline, 40);
}
