using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Queries whether a pointer is over the UI.</summary>
public static class UIUtility
{
    const int MaxFingers = 20;

    /// <summary>Tests the mouse and the first finger.</summary>
    public static bool AnyPointerOver() =>
        World.Current.Interface.IsPointerOver(Input.Mouse) || World.Current.Interface.IsPointerOver(0);

    public static bool AnyTouchOver()
    {
        for (var finger = 0; finger < MaxFingers; finger++)
            if (World.Current.Interface.IsPointerOver(finger))
                return true;
        return false;
    }

    public static bool AnyOver() => AnyPointerOver() || AnyTouchOver();
}
