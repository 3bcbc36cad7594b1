/*
 * Holds white icon sprites, each drawn from an SVG path string whose points lie between 2 and 22
 * on both axes, roughly centred on (12, 12). Every sprite is built once through Icon when the
 * class is initialised and then shared by whatever shows it. Colour therefore belongs on the
 * image, as AddIcon does, and not on the sprite.
 */
using Emberhold.Platform.Interface;

namespace Emberhold.Art.Kit;

/// <summary>White vector icons for the buttons and labels of screens.</summary>
static class KitIcons
{
    public static readonly Sprite Close = Icon(
        "close",
        "M5 6.8L6.8 5L12 10.2L17.2 5L19 6.8L13.8 12L19 17.2L17.2 19L12 13.8L6.8 19L5 17.2L10.2 12Z"
    );
    public static readonly Sprite Plus = Icon("plus", "M10.5 4H13.5V10.5H20V13.5H13.5V20H10.5V13.5H4V10.5H10.5Z");
    public static readonly Sprite Check = Icon("check", "M3 12.8L5.4 10.4L9.5 14.5L18.6 5.4L21 7.8L9.5 19.3Z");
    public static readonly Sprite Hourglass = Icon(
        "hourglass",
        "M5 2.5H19V6L13.5 12L19 18V21.5H5V18L10.5 12L5 6Z M7.5 4.5V5.5L9 7H15L16.5 5.5V4.5Z"
    );
    public static readonly Sprite Trash = Icon(
        "trash",
        "M9 3H15V5H20V7.2H4V5H9Z M6 9H18L17 21H7Z M9.4 11V19H11V11Z M13 11V19H14.6V11Z"
    );
    public static readonly Sprite Split = Icon("split", "M3 6H10.5V18H3Z M13.5 6H21V18H13.5Z M15.5 8V16H19V8Z");
    public static readonly Sprite Sort = Icon("sort", "M4 5.5H20V8H4Z M4 10.8H15.5V13.3H4Z M4 16H11V18.5H4Z");
    /// <summary>
    /// Left and Right are the same arrow turned half a circle about (12, 12), so a change to one
    /// needs the matching change in the other: x 10.5 here is 13.5 there.
    /// </summary>
    public static readonly Sprite Left = Icon("left", "M3 12L10.5 4.5V9.5H21V14.5H10.5V19.5Z");
    public static readonly Sprite Right = Icon("right", "M21 12L13.5 19.5V14.5H3V9.5H13.5V4.5Z");
    /// <summary>
    /// The body runs clockwise and the shackle opening and keyhole run anticlockwise. That opposite
    /// direction keeps them as holes under a non-zero fill as well as an even-odd one.
    /// </summary>
    public static readonly Sprite Lock = Icon(
        "lock",
        "M5.5 10.5H7.3V7.7A4.7 4.7 0 0 1 16.7 7.7V10.5H18.5V21H5.5Z M9.5 10.5H14.5V7.7A2.5 2.5 0 0 0 9.5 7.7Z M11 14V18H13V14Z"
    );
    public static readonly Sprite Star = Icon("star", "M12 2L14.6 9.4L22 12L14.6 14.6L12 22L9.4 14.6L2 12L9.4 9.4Z");
    public static readonly Sprite Gem = Icon("gem", "M7 3.5H17L21.5 9H2.5Z M2.9 10.5H21.1L12 21.5Z");
    public static readonly Sprite Book = Icon(
        "book",
        "M2.5 5C6 4 9 4.5 11.2 6V20C9 18.6 6 18.2 2.5 19Z M21.5 5V19C18 18.2 15 18.6 12.8 20V6C15 4.5 18 4 21.5 5Z"
    );
    public static readonly Sprite Hammer = Icon(
        "hammer",
        "M10.5 2.5L21.5 10L18.5 14.3L7.5 6.8Z M10.6 10.6L13.4 12.5L6.8 22L4 20.1Z"
    );
    public static readonly Sprite Bag = Icon(
        "bag",
        "M9 2.5H15V5.2C18 6 19.5 8 19.5 11V21.5H4.5V11C4.5 8 6 6 9 5.2Z M10.6 4V5H13.4V4Z M8 13V14.6H16V13Z M8 16.2V19H16V16.2Z"
    );
    public static readonly Sprite Brush = Icon(
        "brush",
        "M19 2.5L21.5 5L12.5 14.5L9.5 11.5Z M8.3 12.7L11.3 15.7C11.3 20 7 21.5 2.5 20.5C5.5 18.5 4 13.5 8.3 12.7Z"
    );

    /// <summary>
    /// Gives all icons the same last argument, so outlines passed in from elsewhere match these.
    /// </summary>
    public static Sprite Icon(string name, string outline) => Shapes.Icon(name, outline, 32);
}
