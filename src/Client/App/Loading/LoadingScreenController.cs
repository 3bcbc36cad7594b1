using System.Globalization;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Loading;

/// <summary>
/// Loading screen that fades in and out. Its progress bar never moves backwards and keeps creeping forward while
/// waiting.
/// </summary>
public class LoadingScreenController : ControllerBase, IUpdate, ILateUpdate
{
    /// <summary>Bar lengths per second.</summary>
    const float BarSpeed = 3;

    const float FadeSpeed = 2;

    GameManager? manager;
    int stepsDone;
    int stepsTotal;

    public SceneObject Root { get; set; } = null!;

    public Group CanvasGroup { get; set; } = null!;

    public Image ProgressImage { get; set; } = null!;

    public CustomText? VersionLabel { get; set; }

    /// <summary>Shows and copies the player's account id, for support.</summary>
    public Button? UidButton { get; set; }

    public bool IsShow { get; private set; } = true;

    /// <summary>Target of the bar, 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Displayed value of the bar.</summary>
    public float CurrentProgress { get; private set; }

    public virtual void Init(GameManager manager)
    {
        this.manager = manager;
        UntilDisposed.OnClick(UidButton, CopyUid);
        CallInited();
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

    /// <summary>Reports boot progress.</summary>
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
        // At full progress, draw the scene behind the screen to hide its slow first frame.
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
