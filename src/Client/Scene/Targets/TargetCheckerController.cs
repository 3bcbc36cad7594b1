using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

/// <summary>
/// Target finder: picks one of the targets inside a character's sensor, preferring one straight ahead and otherwise the nearest.
/// Those without a rank are skipped, and a higher rank comes before distance. Only the player character's finders are active.
/// </summary>
public sealed class TargetCheckerController<T> : IDisposable
    where T : class, ITargetController
{
    const float FrontHalfAngle = 25;
    const float FrontDistance = 0.5f;
    const float LargeTargetRadius = 1.1f;

    readonly List<T> candidates = [];
    readonly Dictionary<T, (double Until, int? Rank)> ranks = [];
    readonly TargetController ring;
    readonly CharacterModel model;
    readonly MarckController marker;
    readonly Action<ITargetController> remove;
    bool isActive;
    bool isRingVisible = true;

    public TargetCheckerController(
        GameManager manager,
        TargetController ring,
        CharacterModel model,
        MarckController marker
    )
    {
        this.ring = ring;
        this.model = model;
        this.marker = marker;
        remove = Remove;
        isActive = model == manager.Player?.Character;
        if (!isActive)
            return;
        marker.TriggerEnter += OnTriggerEnter;
        marker.TriggerExit += OnTriggerExit;
    }

    /// <summary>Raised with the new <see cref="CurrentTarget"/>, which may be null.</summary>
    public event Action<T?>? OnVisionChange;

    /// <summary>
    /// Returns a target's rank, from 0, or null to exclude it, such as one behind a wall. Only the highest in range are compared by
    /// distance. Targets that are not ready rank below all others.
    /// </summary>
    public Func<T, int?> GetRank { get; init; } = static _ => 0;

    /// <summary>Seconds for which a candidate's rank is reused, for ranks that take a path query.</summary>
    public double RankSeconds { get; init; }

    /// <summary>Returns the metres by which a target counts as nearer than it is.</summary>
    public required Func<T, float> GetLead { get; init; }

    /// <summary>Metres by which a target that the character faces counts as nearer than it is.</summary>
    public float FacingLead { get; init; }

    /// <summary>Raised when a usable target enters the sensor.</summary>
    public event Action<T>? TriggerEnter;

    public event Action<T>? TriggerExit;

    public T? CurrentTarget { get; private set; }

    public void Update()
    {
        if (isActive)
            SetTarget(Choose());
    }

    /// <summary>If false, this finder does not control the target ring.</summary>
    public void SetActiveVisual(bool visible)
    {
        isRingVisible = visible;
        if (!visible)
            HideController();
    }

    /// <summary>Switches the sensor. Enabling it finds the targets in range again.</summary>
    public void SetEnabled(bool enabled)
    {
        if (marker.Container.Collider.Enabled == enabled)
            return;
        ClearTargets();
        if (isActive)
            SetTarget(null);
        marker.Container.Collider.Enabled = enabled;
    }

    /// <summary>Drops a target and chooses again immediately.</summary>
    public void DestroyObject(ITargetController target)
    {
        Remove(target);
        Update();
    }

    public void HideController()
    {
        if (ring.Exists())
            ring.Hide();
    }

    public void Dispose()
    {
        if (!isActive)
            return;
        isActive = false;
        marker.TriggerEnter -= OnTriggerEnter;
        marker.TriggerExit -= OnTriggerExit;
        OnVisionChange = null;
        ClearTargets();
        CurrentTarget = null;
        HideController();
    }

    T? Choose()
    {
        var origin = marker.Transform.Position;
        (T? nearest, T? inFront) = (null, null);
        var (nearestDistance, frontDistance) = (float.MaxValue, FrontDistance);
        var highestRank = int.MinValue;
        for (var i = 0; i < candidates.Count; i++)
        {
            var candidate = candidates[i];
            if (!candidate.IsInitialized || !candidate.CheckUse)
                continue;
            if (GetRecentRank(candidate) is not { } rank || rank < highestRank)
                continue;
            if (rank > highestRank)
            {
                highestRank = rank;
                (nearest, inFront) = (null, null);
                (nearestDistance, frontDistance) = (float.MaxValue, FrontDistance);
            }
            var (bounds, lead) = (candidate.Collider.Bounds, GetLead(candidate));
            // Inside a large target's box the distance is measured to its bounding sphere, so smaller targets can win.
            var point =
                bounds.Contains(origin) && candidate.Radius > LargeTargetRadius
                    ? bounds.Center + bounds.Extents.Length() * (origin - bounds.Center).Normalized()
                    : bounds.Nearest(origin);
            var angle = model.GetAngleTo(point - origin);
            var isFaced = point == origin || angle <= CharacterModel.FacingHalfAngle;
            var distance = Vector3.Distance(point, origin) - lead - (isFaced ? FacingLead : 0);
            if (distance < nearestDistance)
                (nearest, nearestDistance) = (candidate, distance);
            var centerDistance = Vector3.Distance(bounds.Center, origin) - lead;
            if (angle <= FrontHalfAngle && centerDistance < frontDistance)
                (inFront, frontDistance) = (candidate, centerDistance);
        }
        return inFront ?? nearest;
    }

    int? GetRecentRank(T candidate)
    {
        var now = World.Current.Time.Now;
        if (ranks.TryGetValue(candidate, out var recent) && now < recent.Until)
            return recent.Rank;
        var rank = GetRank(candidate);
        if (rank is not null && !candidate.IsReady)
            rank = -1;
        ranks[candidate] = (now + RankSeconds, rank);
        return rank;
    }

    void SetTarget(T? target)
    {
        var hasChanged = target != CurrentTarget;
        CurrentTarget = target;
        if (hasChanged)
            OnVisionChange?.Invoke(target);
        if (!isRingVisible)
            return;
        if (hasChanged && CurrentTarget is null)
            ring.Hide();
        else if (CurrentTarget is not null && (hasChanged || !ring.ShowOnTarget))
            ring.Show(CurrentTarget, new Vector3(CurrentTarget.Radius));
    }

    /// <summary>Ignores the character's own colliders, and the sensors of others, which share an object with their target.</summary>
    T? FindTarget(Collider collider) =>
        collider.GetComponent<T>() is { } target
        && target.LocationObject != model
        && !(target is MarckController other && collider == other.Container.Collider && collider != target.Collider)
            ? target
            : null;

    void OnTriggerEnter(Collider collider)
    {
        if (FindTarget(collider) is not { } target)
            return;
        if (TriggerEnter is not null && target.IsInitialized && target.CheckUse)
            TriggerEnter(target);
        candidates.Add(target);
        target.OnDestroyObject += remove;
    }

    void OnTriggerExit(Collider collider)
    {
        if (FindTarget(collider) is not { } target)
            return;
        TriggerExit?.Invoke(target);
        Remove(target);
    }

    void Remove(ITargetController target)
    {
        target.OnDestroyObject -= remove;
        if (target is T candidate && candidates.Remove(candidate))
            ranks.Remove(candidate);
    }

    void ClearTargets()
    {
        foreach (var candidate in candidates)
            candidate.OnDestroyObject -= remove;
        candidates.Clear();
        ranks.Clear();
    }
}
