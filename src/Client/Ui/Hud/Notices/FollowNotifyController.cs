using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>Short notices over the player, such as gains and refusals. Two show at a time; the rest wait.</summary>
public sealed class FollowNotifyController : ControllerBase, IUpdate
{
    const double PollSeconds = 0.5;

    readonly NotifyQueue queue = new();
    double nextPoll;

    public FollowNotifyItemController NotifyItem1 { get; set; } = null!;

    public FollowNotifyItemController NotifyItem2 { get; set; } = null!;

    FollowNotifyItemController? IdleSlot =>
        !NotifyItem1.IsAnimated ? NotifyItem1
        : !NotifyItem2.IsAnimated ? NotifyItem2
        : null;

    /// <summary>True from the request for a warning until it has faded. News at the top of the screen waits meanwhile.</summary>
    public bool HasWarning => queue.HasWarning || NotifyItem1.ShowsWarning || NotifyItem2.ShowsWarning;

    public void Init()
    {
        UntilDisposed.Add(NotifyItem1);
        UntilDisposed.Add(NotifyItem2);
        CallInited();
    }

    /// <summary>Queues a notice, unless it is a refusal that can still be read.</summary>
    /// <param name="isLimited">Drops the notice if another limited one was accepted less than two seconds ago.</param>
    public void Notify(string text, NotifyHudType type, bool isLimited)
    {
        if (type != NotifyHudType.Bad || !NotifyItem1.Shows(text) && !NotifyItem2.Shows(text))
            queue.Enqueue(new Notify(text, type), isLimited, World.Time.Now);
    }

    /// <summary>Withdraws a warning that is shown or waits, so that it can be shown elsewhere.</summary>
    public bool TryTakeWarning(out Notify warning)
    {
        foreach (var slot in (ReadOnlySpan<FollowNotifyItemController>)[NotifyItem1, NotifyItem2])
            if (slot.ShowsWarning)
            {
                warning = slot.Notice;
                slot.Hide();
                return true;
            }
        return queue.TryDequeueWarning(out warning);
    }

    /// <summary>Adds the areas of the visible notices.</summary>
    public void AddShownAreas(List<WidgetBox> areas)
    {
        if (NotifyItem1.IsAnimated)
            areas.Add(WidgetBox.Of(NotifyItem1.Object.Rect));
        if (NotifyItem2.IsAnimated)
            areas.Add(WidgetBox.Of(NotifyItem2.Object.Rect));
    }

    /// <summary>Starts at most one notice per interval; the first after a quiet spell starts at once.</summary>
    public void Update()
    {
        if (
            !InitedController
            || World.Time.Now < nextPoll
            || IdleSlot is not { } slot
            || !queue.TryDequeue(World.Time.Now, out var notice)
        )
            return;
        nextPoll = World.Time.Now + PollSeconds;
        slot.Show(notice);
    }
}

/// <summary>One notice slot: fades in while it moves, stays until it has been read and fades out.</summary>
public sealed class FollowNotifyItemController : ControllerBase
{
    const float ShortestStay = 1;

    public CustomText Label { get; set; } = null!;

    public AlphaAnimation AlphaAnimation { get; set; } = null!;

    public LineAnimation LineAnimation { get; set; } = null!;

    public NotifyColors Colors { get; set; }

    public bool IsAnimated { get; private set; }

    public Notify Notice { get; private set; }

    public bool ShowsWarning => IsAnimated && Notice.IsWarning;

    public bool Shows(string text) => IsAnimated && Notice.Text == text;

    public void Show(Notify notice)
    {
        (IsAnimated, Notice) = (true, notice);
        (Label.Text, Label.Color) = (notice.Text, Colors[notice.HudType]);
        Fade(0, 1, delay: 0, duration: 0.2f);
        LineAnimation.Duration = 0.6f;
        LineAnimation.AddOnFinish(FadeOut);
        LineAnimation.Play(false);
    }

    public void Hide()
    {
        AlphaAnimation.Stop();
        LineAnimation.Stop();
        AlphaAnimation.SetAlpha(0);
        IsAnimated = false;
    }

    protected override void OnDispose() => Hide();

    void FadeOut(TweenAnimation finished)
    {
        AlphaAnimation.AddOnFinish(_ => IsAnimated = false);
        Fade(1, 0, delay: Math.Max(ShortestStay, Notice.ReadingSeconds), duration: 0.3f);
    }

    void Fade(float from, float to, float delay, float duration)
    {
        (AlphaAnimation.From, AlphaAnimation.To) = (from, to);
        (AlphaAnimation.Delay, AlphaAnimation.Duration) = (delay, duration);
        AlphaAnimation.Play(false);
    }
}
