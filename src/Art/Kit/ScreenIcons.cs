using Emberhold.Platform.Interface;

namespace Emberhold.Art.Kit;

/// <summary>Small vector icons shown beside numbers.</summary>
static class ScreenIcons
{
    public static readonly Sprite Sun = Icon(
        "sun",
        "M12 7A5 5 0 0 1 12 17A5 5 0 0 1 12 7Z M11 2H13V5H11Z M11 19H13V22H11Z M2 11H5V13H2Z M19 11H22V13H19Z"
            + "M4.200 5.600L5.600 4.200L7.700 6.300L6.300 7.700Z M16.300 17.700L17.700 16.300L19.800 18.400L18.400 19.800Z"
            + "M4.200 18.400L6.300 16.300L7.700 17.700L5.600 19.800Z M16.300 6.300L18.400 4.200L19.800 5.600L17.700 7.700Z"
    );

    public static readonly Sprite Moon = Icon("moon", "M14 3A9 9 0 1 0 21 16A7.500 7.500 0 0 1 14 3Z");

    public static readonly Sprite Horizon = Icon(
        "horizon",
        "M2 15H22V17H2Z M6 19H18V21H6Z M6 14A6 6 0 0 1 18 14Z M11 3H13V6H11Z M3.600 7.600L5 6.200L7.100 8.300L5.700 9.700Z"
            + "M16.900 8.300L19 6.200L20.400 7.600L18.300 9.700Z"
    );

    public static readonly Sprite Heart = Icon(
        "heart",
        "M12 20.500L4.200 12.700A4.800 4.800 0 0 1 12 6.500A4.800 4.800 0 0 1 19.800 12.700Z"
    );

    public static readonly Sprite Bolt = Icon("bolt", "M13.500 2L5 13.500H11L9.500 22L19 10H12.500Z");

    public static readonly Sprite Meat = Icon(
        "meat",
        "M14.500 3A6.500 6.500 0 0 1 21 9.500C21 14 17 16.500 12.500 15.500L9 19A2.300 2.300 0 1 1 5.800 20.800A2.300 2.300 0 1 1 5 15"
            + "L8.500 11.500C7.500 7 10 3 14.500 3Z"
    );

    public static readonly Sprite Drop = Icon(
        "drop",
        "M12 2.500C15.500 7.500 18.500 11 18.500 14.800A6.500 6.500 0 0 1 5.500 14.800C5.500 11 8.500 7.500 12 2.500Z"
    );

    public static readonly Sprite Flame = Icon(
        "flame",
        "M12.500 2C13.500 6 18.500 8.500 18.500 14.500A6.500 6.500 0 0 1 5.500 14.500C5.500 11.500 7 9.500 8.500 8C8.700 9.600 9.400 10.600 10.400 11"
            + "C10 7.500 10.800 4.300 12.500 2Z"
    );

    public static readonly Sprite Skull = Icon(
        "skull",
        "M12 2.500A8.500 8.500 0 0 1 17.500 17.500V21.500H14V19H13V21.500H11V19H10V21.500H6.500V17.500A8.500 8.500 0 0 1 12 2.500Z"
            + "M8.600 9.500A2.100 2.100 0 1 0 8.600 13.700A2.100 2.100 0 1 0 8.600 9.500Z"
            + "M15.400 9.500A2.100 2.100 0 1 0 15.400 13.700A2.100 2.100 0 1 0 15.400 9.500Z"
    );

    static Sprite Icon(string name, string outline) => Shapes.Icon(name, outline, 24);
}
