using System.Collections;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>An image that always has the size of its sprite.</summary>
public sealed class NativeSizeImage : Image
{
    protected override void OnSpriteChanged() => SetNativeSize();

    protected override void OnAwake() => SetNativeSize();
}

/// <summary>Lays its rectangle out again at the end of each frame in which it is enabled.</summary>
public sealed class LayoutForceRebuild : Component
{
    protected override void OnEnabled()
    {
        StopRoutines();
        StartRoutine(Rebuild());
    }

    IEnumerator Rebuild()
    {
        yield return Wait.EndOfFrame;
        World.Interface.ArrangeNow(Object.Rect);
    }
}
