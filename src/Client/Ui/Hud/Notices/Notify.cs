using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>A queued notice; the text is already translated.</summary>
public readonly record struct Notify(string Text, NotifyHudType HudType)
{
    const float SecondsPerCharacter = 0.06f;

    public bool IsWarning => HudType == NotifyHudType.Bad;

    public float ReadingSeconds => Text.Length * SecondsPerCharacter;
}

/// <summary>Text colours by the tone of a notice.</summary>
public readonly record struct NotifyColors(Color Bad, Color Good, Color Neutral)
{
    public Color this[NotifyHudType type] =>
        type switch
        {
            NotifyHudType.Bad => Bad,
            NotifyHudType.Good or NotifyHudType.Reward => Good,
            _ => Neutral,
        };
}

/// <summary>
/// A FIFO of notices in which warnings go first, each waiting only once. Neutral ones, such as gains, are dropped if their turn comes too
/// late. It rate-limits the limited ones, so a repeated refusal does not flood the screen.
/// </summary>
sealed class NotifyQueue
{
    const double LimitSeconds = 2;
    const double LongestWaitOfNeutral = 5;

    readonly Queue<Notify> warnings = [];
    readonly Queue<(Notify Notice, double Expiry)> news = [];
    double blockedUntil = double.NegativeInfinity;

    public bool HasWarning => warnings.Count > 0;

    public void Enqueue(Notify notice, bool isLimited, double now)
    {
        if (warnings.Contains(notice))
            return;
        if (isLimited)
        {
            if (now < blockedUntil)
                return;
            blockedUntil = now + LimitSeconds;
        }
        if (notice.IsWarning)
            warnings.Enqueue(notice);
        else
            news.Enqueue(
                (notice, notice.HudType == NotifyHudType.Neutral ? now + LongestWaitOfNeutral : double.PositiveInfinity)
            );
    }

    public bool TryDequeue(double now, out Notify notice)
    {
        if (TryDequeueWarning(out notice))
            return true;
        while (news.TryDequeue(out var next))
            if (now <= next.Expiry)
            {
                notice = next.Notice;
                return true;
            }
        return false;
    }

    public bool TryDequeueWarning(out Notify notice) => warnings.TryDequeue(out notice);
}

/// <summary>A pooled overlay text. Its widgets are hidden while it is in the pool.</summary>
public abstract class PooledTextController : PoolItemController
{
    public SceneObject Root { get; set; } = null!;

    public Group Group { get; set; } = null!;

    public CustomText Label { get; set; } = null!;

    public override void Prepare()
    {
        Group.Alpha = 0;
        Root.Active = false;
        Enabled = false;
    }

    protected void ShowText(string text, Color color)
    {
        (Label.Text, Label.Color) = (text, color);
        Root.Active = true;
        Enabled = true;
        // Speech bubbles look for room before the frame's layout pass.
        World.Interface.ArrangeNow(Root.Rect);
    }
}
