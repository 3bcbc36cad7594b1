using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Tweens;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>
/// Shows one-line messages near the top of the screen, one at a time. News waits for the warnings over the player, and for a story
/// window to close.
/// </summary>
public sealed class NotificationController : ControllerBase, IUpdate
{
    const double PollSeconds = 0.3;

    readonly NotifyQueue queue = new();
    GameManager manager = null!;
    FollowNotifyController? followNotices;
    NotifyHudController? latest;
    string lastText = "";
    double nextPoll;

    /// <summary>True while a message with a picture is open. Its window reaches up to the place of the notices.</summary>
    bool IsStoryOpen =>
        manager.OverlayDialogs?.ShowMessageNotifyDialog is { CanBeUsed: false, Picture.Object.Active: true };

    /// <param name="followNotices">The notices over the player, if the scene has them.</param>
    public void Init(GameManager manager, FollowNotifyController? followNotices = null)
    {
        (this.manager, this.followNotices) = (manager, followNotices);
        CallInited();
    }

    /// <param name="isLimited">Drops the notice if another limited one was accepted less than two seconds ago.</param>
    public void Notify(string text, NotifyHudType type, bool isLimited) =>
        queue.Enqueue(new Notify(text, type), isLimited, World.Time.Now);

    /// <summary>Adds the areas of all visible notices, including those over the player.</summary>
    public void AddShownAreas(List<WidgetBox> areas)
    {
        followNotices?.AddShownAreas(areas);
        if (latest is { Root.Active: true })
            areas.Add(WidgetBox.Of(latest.Root.Rect));
    }

    public void Update()
    {
        if (!InitedController)
            return;
        var isDialogOpen = manager.ModelView.DialogsModel.IsAnyOpen;
        latest?.Place(isDialogOpen);
        if (World.Time.Now < nextPoll)
            return;
        nextPoll = World.Time.Now + PollSeconds;
        var waits = !queue.HasWarning && (followNotices is { HasWarning: true } || IsStoryOpen);
        if (waits || !queue.TryDequeue(World.Time.Now, out var notice))
        {
            lastText = "";
            return;
        }
        if (notice.Text == lastText && notice.HudType != NotifyHudType.Reward)
            return;
        lastText = notice.Text;
        latest = manager.CacheManager.Take<NotifyHudController>(CacheType.Object, NotifyHudController.PoolKey);
        latest.Place(isDialogOpen);
        nextPoll = World.Time.Now + latest.Show(notice);
    }
}

/// <summary>One screen notice. Returns to its pool when it has faded.</summary>
public sealed class NotifyHudController : PooledTextController
{
    public const string PoolKey = "notify_hud";
    public const float ShortestStay = 2.5f;

    public AlphaAnimation AlphaAnimation { get; set; } = null!;

    public NotifyColors Colors { get; set; }

    /// <summary>Distance from its place below the HUD to the free row above dialogs.</summary>
    public float ScreenRise { get; set; }

    public void Place(bool isDialogOpen) => Root.Rect.AnchoredPosition = new Vector2(0, isDialogOpen ? ScreenRise : 0);

    /// <summary>Returns how many seconds it stays.</summary>
    public float Show(Notify notice)
    {
        ShowText(notice.Text, Colors[notice.HudType]);
        AlphaAnimation.Duration = Math.Max(ShortestStay, notice.ReadingSeconds);
        AlphaAnimation.AddOnFinish(_ =>
        {
            if (HasPool)
                Dispose();
        });
        AlphaAnimation.Play(false);
        return AlphaAnimation.Duration;
    }

    public override void Prepare()
    {
        AlphaAnimation.Stop();
        base.Prepare();
    }
}
