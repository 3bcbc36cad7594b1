using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.App.Loading;

/// <summary>
/// Shows the loading screens: the boot screen from the first frame, the others during scene switches.
/// </summary>
public sealed class LoadManager : ComponentManagerBase
{
    public const string TemplatePath = "Ui/LoadingScreens";

    GameManager manager = null!;
    LoadingScreenController? current;
    LoadingScreenController? next;
    bool isShown;

    public LoadingScreenController DefaultScreen { get; set; } = null!;

    public LoadingScreenController? TutorialScreen { get; set; }

    public LocationScreenController? LocationScreen { get; set; }

    public override void Init(IGameRoot game)
    {
        manager = (GameManager)game;
        foreach (var screen in (ReadOnlySpan<LoadingScreenController?>)[DefaultScreen, TutorialScreen, LocationScreen])
            screen?.Init(manager);
        current = next = DefaultScreen;
    }

    public override void Dispose() { }

    /// <summary>Returns null for an empty or unknown path.</summary>
    public Sprite? GetSprite(string path)
    {
        if (path == "")
            return null;
        if (World.Assets.Has<Sprite>(path))
            return World.Assets.Find<Sprite>(path);
        Log.Error($"Sprite '{path}' not found");
        return null;
    }

    /// <summary>Takes effect at the next scene switch.</summary>
    public void SetTutorialScreen() => next = TutorialScreen;

    /// <summary>Takes effect at the next scene switch.</summary>
    /// <param name="isLocation">True when entering a location, false when going to the map.</param>
    public void SetLocationScreen(bool isLocation)
    {
        LocationScreen!.IsLocation = isLocation;
        next = LocationScreen;
    }

    public void Show()
    {
        if (isShown)
            return;
        manager.ModelView.UiFrameModelView.ResetFrameMode();
        current = next!;
        current.ResetLoadProgress();
        current.Show();
        isShown = true;
    }

    public void Hide()
    {
        isShown = false;
        current!.Hide();
        current = DefaultScreen;
    }

    public void SetProgress(float progress) => current!.SetProgress(progress);

    /// <summary>Reports boot progress.</summary>
    public void SetLoadStepProgress(int done, int total) => (current ?? DefaultScreen).SetLoadStepProgress(done, total);
}
