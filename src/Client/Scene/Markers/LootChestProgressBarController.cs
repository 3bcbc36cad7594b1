/*
 * Shows a timed action as a bar that fills over a scene object. Init supplies the clock and camera
 * and must run before Show, which reads the clock to record the start time. Update then derives
 * the fill from the time passed since, and Prepare clears the bar for its next use.
 */
using System.Numerics;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Game.Core.Ticking;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Markers;

/// <summary>A pooled progress bar over a scene object. It fills by the game clock.</summary>
public sealed class LootChestProgressBarController : PoolItemController, IUpdate
{
    public const string PoolKey = "loot_progress_bar";

    ITsNow clock = null!;
    double startTime;
    double duration;

    public SceneObject Root { get; set; } = null!;

    public Image ProgressBarImage { get; set; } = null!;

    public FollowUi FollowUi { get; set; } = null!;

    public bool IsPlaing { get; private set; }

    /// <summary>Whether it returns to the pool by itself when full.</summary>
    public bool IsAutoDispose { get; set; } = true;

    public void Init(ITsNow tsNow, Camera camera)
    {
        clock = tsNow;
        FollowUi.Init(camera);
    }

    /// <param name="scale">Horizontal scale.</param>
    /// <param name="offset">From the target, in canvas units.</param>
    public void Show(Transform target, double seconds, float scale, Vector3 offset)
    {
        (startTime, duration, IsPlaing) = (clock.Now, seconds, true);
        Root.Transform.LocalScale = Root.Transform.LocalScale with { X = scale };
        Root.Transform.LocalPosition = offset;
        Root.Active = true;
        FollowUi.Follow(target, 0);
    }

    public void Update()
    {
        if (!IsPlaing)
            return;
        // Derived from the start time instead of summed per frame, so skipped frames cost no
        // accuracy: 1.5 seconds into a 6 second action gives 0.25. A duration of zero or less
        // counts as full at once and is never divided by.
        var fill = duration > 0 ? Math.Min((clock.Now - startTime) / duration, 1) : 1;
        ProgressBarImage.FillAmount = (float)fill;
        if (fill >= 1 && IsAutoDispose)
            Dispose();
    }

    /// <summary>
    /// Turns IsAutoDispose back on, so a caller that wants it off must say so for each use.
    /// </summary>
    public override void Prepare()
    {
        (IsPlaing, IsAutoDispose) = (false, true);
        FollowUi.Dispose();
        Root.Active = false;
        ProgressBarImage.FillAmount = 0;
    }
}
