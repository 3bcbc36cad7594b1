using System.Globalization;
using Emberhold.Client.Ui.Kit;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Loading;

/// <summary>
/// Covers the view while something is loaded, and shows how far it is. It comes and goes softly; its bar never goes back,
/// and never quite stands still.
/// </summary>
public class LoadingScreenController : ControllerBase, IUpdate, ILateUpdate
{
    /// <summary>A full bar takes a third of a second at least.</summary>
    const float BarSpeed = 3;

    const float FadeSpeed = 2;

    GameManager? manager;
    int stepsDone;
    int stepsTotal;

    public SceneObject Root { get; set; } = null!;

    public Group CanvasGroup { get; set; } = null!;

    public Image ProgressImage { get; set; } = null!;

    public CustomText? VersionLabel { get; set; }

    /// <summary>Tells the player under which id the server knows him, for the support.</summary>
    public Button? UidButton { get; set; }

    public bool IsShow { get; private set; } = true;

    /// <summary>Where the bar goes, from 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Where it stands.</summary>
    public float CurrentProgress { get; private set; }

    public virtual void Init(GameManager manager)
    {
        this.manager = manager;
        if (UidButton is not null)
            UidButton.Clicked += CopyUid;
        CallInited();
    }

    public override void Dispose()
    {
        if (UidButton is not null)
            UidButton.Clicked -= CopyUid;
        CallDispose();
    }

    public virtual void Show()
    {
        IsShow = true;
        SetVersion();
        Root.Active = true;
    }

    public void Hide()
    {
        ProgressImage.FillAmount = 1;
        ResetLoadProgress();
        IsShow = false;
    }

    public void SetProgress(float progress) => Progress = Math.Max(Progress, progress);

    /// <summary>Of the start of the game.</summary>
    public void SetLoadStepProgress(int done, int total)
    {
        (stepsDone, stepsTotal) = (done, total);
        SetVersion();
        if (total > 0)
            SetProgress((float)done / total);
    }

    public void ResetLoadProgress() => (stepsDone, stepsTotal, Progress, CurrentProgress) = (0, 0, 0, 0);

    public void Update()
    {
        if (!IsShow)
            return;
        if (Progress < 0.97f)
            Progress += World.Time.Delta / 75;
        var step = BarSpeed * World.Time.Delta;
        CurrentProgress += Math.Clamp(Progress - CurrentProgress, -step, step);
        ProgressImage.FillAmount = CurrentProgress;
    }

    public void LateUpdate()
    {
        if (!Root.Active)
            return;
        CanvasGroup.Alpha += (IsShow ? FadeSpeed : -FadeSpeed) * World.Time.Delta;
        // Once all is done, the scene is drawn behind it: the first time takes longest.
        World.Graphics.IsCovered = IsShow && CanvasGroup.Alpha >= 1 && Progress < 1;
        if (!IsShow && CanvasGroup.Alpha <= 0)
            Root.Active = false;
    }

    void SetVersion()
    {
        if (VersionLabel is null)
            return;
        var version = GameManager.Instance!.GameVersionText;
        VersionLabel.Text =
            stepsTotal < 1
                ? version
                : string.Create(CultureInfo.InvariantCulture, $"{version}  {stepsDone}/{stepsTotal}");
    }

    void CopyUid()
    {
        var uid = manager!.AuthenticationManager.UidSocket;
        if (uid != "")
            World.Application.Clipboard = uid;
        if (VersionLabel is not null)
            VersionLabel.Text = uid;
    }
}
