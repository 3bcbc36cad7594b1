/*
 * Pops short texts up over a character and recycles them through a pool. UiHpHudManager takes a
 * UiHpHudController, binds it to its target, places it, shows it and keeps it in a list. From then
 * on the controller animates itself frame by frame and raises OnFinish when its rise is over,
 * which leads back to the manager's Release. The list of live texts also steers placement, since a
 * new number is kept away from those already shown. Disposing the manager releases whatever is
 * still in the list.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

public enum HpHudType
{
    Damage,
    DamageSelf,
    Heal,
    Notify,
    Miss,
}

/// <param name="Size">Font size.</param>
/// <param name="Delay">Seconds before the text appears.</param>
/// <param name="Speed">Duration of the rise in seconds.</param>
public sealed record HpHudSettings(int Size, float Delay, float Speed)
{
    public static readonly HpHudSettings StandardSettings = new(24, 0, 1);
}

/// <summary>Shows damage numbers and similar texts for one view, and returns them to the pool with it.</summary>
public sealed class UiHpHudManager(GameManager manager) : IDisposable
{
    /// <summary>Random places tried for each number.</summary>
    const int Candidates = 64;

    /// <summary>Room that a number of three digits needs.</summary>
    static readonly Vector2 NumberSize = new(50, 28);

    /// <summary>
    /// Holds the texts on display, including those that wait for their delay or have already faded
    /// but not finished.
    /// </summary>
    readonly List<UiHpHudController> huds = [];

    public void ShowHud(string message, HpHudType type, Transform target, Camera camera, HpHudSettings? settings = null)
    {
        var hud = manager.CacheManager.Take<UiHpHudController>(CacheType.Object, UiHpHudController.PoolKey);
        hud.Init(target, camera);
        // The place is chosen before this hud joins the list, so it is never compared with its own
        // old position.
        hud.Show(
            message,
            type,
            type == HpHudType.Notify ? new Vector2(0, 150) : ChoosePlace(),
            settings ?? HpHudSettings.StandardSettings
        );
        hud.OnFinish += Release;
        huds.Add(hud);
    }

    public void Dispose()
    {
        // Release removes the entry from the list, so the loop takes the last one until none is
        // left; a foreach would throw on the changed list.
        while (huds.Count > 0)
            Release(huds[^1]);
    }

    /// <summary>Best-candidate sampling: of some random places, takes the one furthest from the numbers already shown.</summary>
    Vector2 ChoosePlace()
    {
        var random = RandomSource.Cosmetic;
        // The gap starts below zero so that the first candidate is accepted even if it lies
        // exactly on a shown number. With no numbers shown, the first candidate scores
        // float.MaxValue and no later one beats it.
        var (best, bestGap) = (Vector2.Zero, -1f);
        for (var i = 0; i < Candidates; i++)
        {
            var place = new Vector2(random.Range(-50f, 50f), random.Range(150f, 180f));
            var gap = float.MaxValue;
            foreach (var hud in huds)
            {
                // Measures in units of a number's size, and the larger axis counts: 1 or more on
                // either axis means that the two boxes do not overlap. A distance of 30 by 14
                // pixels gives 0.6 and 0.5, so the gap is 0.6 and they overlap.
                var distance = Vector2.Abs(hud.Root.Rect.AnchoredPosition - place) / NumberSize;
                gap = Math.Min(gap, Math.Max(distance.X, distance.Y));
            }
            if (gap > bestGap)
                (best, bestGap) = (place, gap);
        }
        return best;
    }

    void Release(UiHpHudController hud)
    {
        // The hud goes back to the pool, so a handler left behind would run a second time after
        // the next ShowHud.
        hud.OnFinish -= Release;
        huds.Remove(hud);
        hud.Dispose();
    }
}

/// <summary>A text that pops up over a character, rises and fades.</summary>
public sealed class UiHpHudController : PooledTextController, IUpdate
{
    public const string PoolKey = "hp_hud";

    const float RiseDelay = 0.4f;
    const float RiseHeight = 30;
    const float PopSeconds = 0.5f;
    const float FadeDelay = 0.3f;
    const float FadeSeconds = 0.6f;

    static readonly Curve Rise = new([new CurveKey(0, 0), new CurveKey(1, 1, 1, 1)]);
    /// <summary>
    /// Update samples this between 0 and 1 only; the key at 4 just shapes the fall after the peak.
    /// At the peak, 0.25 seconds in, 1.3 overshoots the blend and gives a scale of 0.8 + 0.4 * 1.3
    /// = 1.32.
    /// </summary>
    static readonly Curve Pop = new([new CurveKey(0, 0, 2, 2), new CurveKey(0.5f, 1.3f), new CurveKey(4, -2)]);

    /// <summary>
    /// Update adds the rise to this fixed point, not to the current position, so that frames do not
    /// add up.
    /// </summary>
    Vector2 start;
    float elapsed;
    float riseSeconds;

    public event Action<UiHpHudController>? OnFinish;

    public FollowUi FollowUi { get; set; } = null!;

    public Dictionary<HpHudType, Color> Colors { get; set; } = [];

    public void Init(Transform target, Camera camera)
    {
        FollowUi.Init(camera);
        FollowUi.Follow(target, 0);
    }

    /// <param name="place">Pixels from the target's point on the screen.</param>
    public void Show(string text, HpHudType type, Vector2 place, HpHudSettings settings)
    {
        (elapsed, riseSeconds) = (-Math.Max(settings.Delay, 0), settings.Speed);
        Root.Rect.AnchoredPosition = start = place;
        Label.FontSize = settings.Size;
        ShowText(text, Colors[type]);
    }

    public void Update()
    {
        // The clock starts at minus the delay, so a negative value means that the text is still
        // waiting. It stands still while the root is inactive.
        if (!Root.Active || (elapsed += World.Time.Delta) < 0)
            return;
        Root.Rect.AnchoredPosition =
            start + new Vector2(0, RiseHeight * Rise.Evaluate((elapsed - RiseDelay) / riseSeconds));
        Root.Rect.LocalScale = new Vector3(float.Lerp(0.8f, 1.2f, Pop.Evaluate(Math.Min(elapsed / PopSeconds, 1))));
        // Above 1 until 0.3 seconds and 0 at 0.9, whatever the rise takes; with the standard
        // settings the hud finishes only at 1.4.
        Group.Alpha = 1 - (elapsed - FadeDelay) / FadeSeconds;
        if (elapsed >= RiseDelay + riseSeconds)
            OnFinish?.Invoke(this);
    }

    public override void Prepare()
    {
        FollowUi.Stop();
        base.Prepare();
    }
}
