using System.Numerics;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Sieges;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Progression.Supplies;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Puts the marker over a point in the location and draws the walkable path to it.</summary>
/// <param name="maxOffsetFromTarget">Metres that the nearest walkable point may be from the target.</param>
/// <param name="markerDistance">Metres within which the target needs no marker.</param>
public abstract class PointOfInterestQuestAssistHandlerBase(
    LocationQuestAssistContext context,
    PointOfInterestAssistDescription description,
    float maxOffsetFromTarget,
    float markerDistance = 0
) : IQuestAssistHandler
{
    const double RecomputeIntervalSeconds = 1;
    const float MovementEpsilonSquared = 0.01f;
    const float StartingPointOffset = 0.35f;
    const float PathHeight = 0.5f;
    const float PathEndHeight = 0.1f;

    (Vector3 Source, Vector3 Target)? lastQuery;

    /// <summary>The lever, gate or exit that the trail leads to, because the way to the target is barred.</summary>
    Vector3? detour;
    double detourAge;
    Vector3? previousSource;
    double timeSinceQuery;

    public virtual QuestAssistReason? Reason => null;

    protected LocationQuestAssistContext Context => context;

    public bool TryActivateQuest()
    {
        context.View.SetMarkerAnimationParams(description.MarkerHeight - 0.5f, description.MarkerHeight);
        return true;
    }

    public void DeactivateQuest()
    {
        (lastQuery, detour) = (null, null);
        context.View.HideMarker();
        context.View.ClearPath();
    }

    public void Update(double deltaTime)
    {
        var source = context.Character.Position;
        var velocity = deltaTime > 0 ? (source - (previousSource ?? source)) / (float)deltaTime : Vector3.Zero;
        previousSource = source;
        context.View.TickSmoothing((float)deltaTime, velocity);
        timeSinceQuery += deltaTime;
        detourAge += deltaTime;

        // While a charge burns, the trail might lead into its blast.
        var isChargeBurning = context.Location.Actions.Current.Any(static action => action is SiegeC4LocationAction);
        if (isChargeBurning || FindPointOfInterest() is not { } target)
        {
            if (lastQuery is not null)
                DeactivateQuest();
            return;
        }
        // One arrow at a time: a highlighted widget comes first.
        var isWidgetMarked = context.Manager.UiAssistHighlighter.ActiveTarget is not null;
        var marked = detour ?? target;
        var isNear = Vector3.DistanceSquared(source, marked) < markerDistance * markerDistance;
        context.View.SetMarkerPosition(marked, !isWidgetMarked && !isNear);
        if (isWidgetMarked || context.Manager.ModelView.BuilderModeModelView.IsBuilderMode)
        {
            context.View.ClearPath();
            (lastQuery, timeSinceQuery) = ((source, target), RecomputeIntervalSeconds);
        }
        else if (
            lastQuery is not var (lastSource, lastTarget)
            || timeSinceQuery >= RecomputeIntervalSeconds
            || Vector3.DistanceSquared(source, lastSource) >= MovementEpsilonSquared
            || Vector3.DistanceSquared(target, lastTarget) >= MovementEpsilonSquared
        )
            DrawPath(source, target);
    }

    protected abstract Vector3? FindPointOfInterest();

    /// <summary>Distance from the player to a possible target, weighted in favour of the followed one.</summary>
    protected float GetDistance(Vector3 target, bool isFollowed) =>
        Vector3.Distance(target, context.Character.Position) * (isFollowed ? GuidancePath.SwitchFactor : 1);

    protected Vector3 FindExit() =>
        (context.Exit = LocationExit.Follow(context.Exit, context.Location, context.Character.Position)).Position;

    void DrawPath(Vector3 source, Vector3 target)
    {
        (lastQuery, timeSinceQuery) = ((source, target), 0);
        if (FindPath(source, target) is not { } path)
        {
            context.View.ClearPath();
            return;
        }
        path[^1] = detour ?? target;
        if (path.Length > 1)
            path[0] += (path[1] - path[0]).Normalized() * StartingPointOffset;
        for (var i = 0; i < path.Length; i++)
            path[i].Y = i < path.Length - 1 ? PathHeight : PathEndHeight;
        context.View.SetPath(path);
    }

    /// <summary>
    /// Without a path to the target, finds one to a closed gate or the lever that opens it, because the gate may bar the way. If
    /// enemies bar the way, finds another one out of the place. The choice lasts for a second, because searching takes several path
    /// queries.
    /// </summary>
    Vector3[]? FindPath(Vector3 source, Vector3 target)
    {
        var location = context.Location;
        if (detour is { } chosen && detourAge < RecomputeIntervalSeconds)
            return GuidancePath.Find(location, source, chosen, GuidancePath.LeverOffset);
        (detour, detourAge) = (null, 0);
        var direct = GuidancePath.Find(location, source, target, maxOffsetFromTarget);
        if (direct is not null && !GuidancePath.IsBarred(location, direct))
            return direct;
        var others = direct is null
            ? GuidancePath.FindClosedGates(location).Select(static gate => gate.Position)
            : [LocationExit.Find(location, source).Position];
        foreach (var other in others)
            if (
                GuidancePath.Find(location, source, other, GuidancePath.LeverOffset) is { } path
                && !GuidancePath.IsBarred(location, path)
            )
            {
                detour = other;
                return path;
            }
        return direct;
    }
}

public sealed class FurnitureQuestAssistHandler(
    LocationQuestAssistContext context,
    FurnitureAssistDescription description
) : PointOfInterestQuestAssistHandlerBase(context, description, 2)
{
    protected override Vector3? FindPointOfInterest()
    {
        if (Context.Location.Builder.Furnitures.OfKind(description.FurnitureId) is not [var first, ..])
            return null;
        return
            description.IsAnvil
            && Context.Builder?.GetBuildingController(first) is GunsmithWorkbenchStructureController bench
            ? bench.WeaponEnvironment.Transform.Position
            : Context.Location.GetWorldPosition(first);
    }
}

public sealed class LootObjectQuestAssistHandler(
    LocationQuestAssistContext context,
    LootObjectAssistDescription description
) : PointOfInterestQuestAssistHandlerBase(context, description, 2)
{
    protected override Vector3? FindPointOfInterest() => description.Find(Context.Location)?.Position;
}

/// <summary>
/// Leads to the nearest living character of an avatar, attackers first. The marker hides within 5 m, where it would cover other
/// characters.
/// </summary>
public sealed class NpcQuestAssistHandler(LocationQuestAssistContext context, NpcAssistDescription description)
    : PointOfInterestQuestAssistHandlerBase(context, description, 1, markerDistance: 5)
{
    CharacterModel? followed;

    protected override Vector3? FindPointOfInterest()
    {
        followed = Context
            .Location.Characters.Where(npc => npc.AvatarDescription.Id == description.NpcAvatarId && !npc.IsDead)
            .MinBy(npc => (!npc.IsAttacking, GetDistance(npc.Position, npc == followed)));
        return followed?.Position;
    }
}

/// <summary>Leads to the nearest resource of a kind, if the character can gather it.</summary>
public sealed class ResourceObjectQuestAssistHandler(
    LocationQuestAssistContext context,
    ResourceObjectAssistDescription description
) : PointOfInterestQuestAssistHandlerBase(context, description, 1)
{
    readonly string[] kinds = [description.ResourceName];
    ResourceObjectModel? followed;

    protected override Vector3? FindPointOfInterest()
    {
        var character = Context.Character;
        if (
            Context.Location.FindNearResource(out var nearest, kinds, character.Position, character, [])
            != ResourceSearch.Found
        )
            return null;
        if (
            followed?.CanUse != true
            || GetDistance(nearest!.Position, isFollowed: false) < GetDistance(followed.Position, isFollowed: true)
        )
            followed = nearest;
        return followed!.Position;
    }
}

/// <summary>Leads to a source of an item: bodies first, then plants and chests, then animals to hunt.</summary>
public sealed class ItemSourceQuestAssistHandler(
    LocationQuestAssistContext context,
    ItemSourceAssistDescription description
) : PointOfInterestQuestAssistHandlerBase(context, description, 2)
{
    const float RankDistance = 1000;

    readonly ItemSourceDescription description = context.Manager.References.ItemSources[description.StackId];
    object? followed;

    protected override Vector3? FindPointOfInterest()
    {
        var (best, nearest, next) = (float.MaxValue, (Vector3?)null, (object?)null);
        foreach (var (source, position, rank) in description.FindIn(Context.Location, Context.Character))
        {
            var distance = GetDistance(position, source == followed) + rank * RankDistance;
            if (distance < best)
                (best, nearest, next) = (distance, position, source);
        }
        followed = next;
        return nearest;
    }
}

public sealed class ItemStoreQuestAssistHandler(
    LocationQuestAssistContext context,
    ItemStoreAssistDescription description
) : PointOfInterestQuestAssistHandlerBase(context, description, 2)
{
    public override QuestAssistReason? Reason => description.StackId == "" ? QuestAssistReason.BagIsFull : null;

    protected override Vector3? FindPointOfInterest() =>
        (
            description.StackId == ""
                ? ItemStores.FindWithRoom(Context.Location)
                : ItemStores
                    .Find(Context.Location)
                    .Where(store => store.Contents.StackAmount(description.StackId) > 0)
                    .Concat(ItemStores.FindLoot(Context.Location, description.StackId, Context.Character))
        )
            .Select(static store => (Vector3?)store.Position)
            .MinBy(position => Vector3.DistanceSquared(position!.Value, Context.Character.Position));
}

/// <summary>Leads to the lift or to the nearest exit.</summary>
public sealed class WayOutQuestAssistHandler(LocationQuestAssistContext context, WayOutAssistDescription description)
    : PointOfInterestQuestAssistHandlerBase(context, description, GuidancePath.LeverOffset)
{
    protected override Vector3? FindPointOfInterest() => FindLift() ?? FindExit();

    Vector3? FindLift()
    {
        var movement = Context.Manager.Player!.GlobalMapMovement;
        var isSamePlace = movement.GlobalMapLocationDescription.Levels.Contains(description.LocationId);
        return isSamePlace || movement.CurrentLevel > 0 ? Context.Location.Description.Lift : null;
    }
}

/// <summary>Leads into the hut until the player stands on its floor.</summary>
public sealed class HutQuestAssistHandler(LocationQuestAssistContext context, HutAssistDescription description)
    : PointOfInterestQuestAssistHandlerBase(context, description, 1)
{
    protected override Vector3? FindPointOfInterest() =>
        Context.Location.HasFloor(Context.Character.Position) ? null : Context.Location.Description.Hut;
}

public sealed class FireQuestAssistHandler(LocationQuestAssistContext context, FireAssistDescription description)
    : PointOfInterestQuestAssistHandlerBase(context, description, 2)
{
    protected override Vector3? FindPointOfInterest() => Context.Location.FirePosition;
}

public sealed class WorldPointQuestAssistHandler(
    LocationQuestAssistContext context,
    WorldPointAssistDescription description
) : PointOfInterestQuestAssistHandlerBase(context, description, 2)
{
    /// <summary>
    /// Furniture in hand goes where it fits, as near to the point as possible. To a point in another location, it leads over the
    /// map.
    /// </summary>
    protected override Vector3? FindPointOfInterest() =>
        description.LocationId == "" || description.LocationId == Context.Location.Id
            ? Context.Builder?.Tool.FindSite(description.Position) ?? description.Position
            : FindExit();
}

/// <summary>Marks a location whenever its point is on the world map.</summary>
public sealed class MapLocationQuestAssistHandler(QuestAssistContext context, MapLocationAssistDescription description)
    : IQuestAssistHandler
{
    /// <summary>
    /// Up on the screen, past the enter button and a note above it. Lies on the ground because the marker's motion sets its height.
    /// </summary>
    static readonly Vector3 EnterButtonOffset = new(0, 0, 7);

    public bool TryActivateQuest()
    {
        var registry = context.Manager.MapAssistRegistry;
        if (description.LocationId == "")
            return false;
        registry.TargetChanged += OnTargetChanged;
        OnTargetChanged(description.LocationId, registry.Find(description.LocationId));
        return true;
    }

    /// <summary>Raises the marker above the enter button once the player has arrived.</summary>
    public void Update(double deltaTime)
    {
        var movement = context.Manager.Player!.GlobalMapMovement;
        var isThere = !movement.IsMoving && movement.GlobalMapLocationDescription.Id == description.LocationId;
        var marker = context.Manager.MapAssistHighlighter;
        if (marker.ActiveTarget is not null)
            marker.Instance!.Transform.LocalPosition = isThere ? EnterButtonOffset : Vector3.Zero;
    }

    public void DeactivateQuest()
    {
        context.Manager.MapAssistRegistry.TargetChanged -= OnTargetChanged;
        context.Manager.MapAssistHighlighter.HideAll();
    }

    void OnTargetChanged(string id, Transform? anchor)
    {
        if (id != description.LocationId)
            return;
        if (anchor is null)
            context.Manager.MapAssistHighlighter.HideAll();
        else
            context.Manager.MapAssistHighlighter.Show(anchor);
    }
}
