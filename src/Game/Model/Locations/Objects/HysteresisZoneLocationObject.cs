using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>
/// The border of a location. A character enters the zone by crossing the leave margin and exits it by returning to the
/// playable area; the gap between the two lines keeps a walk along the edge from raising events.
/// </summary>
/// <param name="halfSize">Of the playable area, which is centred on the origin.</param>
public sealed class HysteresisZoneLocationObject(Vector2 halfSize, float leaveBorder) : ILocationObject
{
    public const string Id = "hysteresis_zone";

    readonly HashSet<ILocationObject> tracked = [];

    /// <summary>Raised for every further move of the player beyond the margin, except back towards the playable area.</summary>
    public event LocationObjectHandler? OnStay;

    public string UId => "";

    public string LocationObjectId => Id;

    public LocationObjectEvents Events => field ??= new(this);

    /// <summary>While false, all movement is ignored.</summary>
    public ActualProperty<bool> Active { get; } = new(true);

    public T GetProperty<T>(string key)
        where T : class, IModel => key == "active" ? (T)(IModel)Active : throw new KeyNotFoundException(key);

    /// <summary>Call whenever a character has moved.</summary>
    public void Process(
        ILocationObject playerCharacter,
        ILocationObject moved,
        Vector3 newPosition,
        Vector3 oldPosition
    )
    {
        if (!Active.Value)
            return;
        if (!tracked.Contains(moved))
        {
            if (IsBeyond(newPosition) && !IsBeyond(oldPosition) && (moved == playerCharacter || DespawnsOnExit(moved)))
            {
                tracked.Add(moved);
                Events.CallEnter(moved);
            }
        }
        else if (IsInside(newPosition) && !IsInside(oldPosition))
        {
            tracked.Remove(moved);
            Events.CallExit(moved);
        }
        else if (
            moved == playerCharacter
            && IsBeyond(newPosition)
            && GetDistanceOutside(newPosition) >= GetDistanceOutside(oldPosition)
        )
        {
            OnStay?.Invoke(moved);
        }
    }

    public void RemoveObject(ILocationObject locationObject) => tracked.Remove(locationObject);

    public void Clear() => tracked.Clear();

    static bool DespawnsOnExit(ILocationObject moved) =>
        moved is CharacterModel { IsDead: false } character
        && character.States.TryGetValue("despawn_on_exit", out var state)
        && state.Activated;

    bool IsInside(Vector3 position) => GetDistanceOutside(position) < 0;

    bool IsBeyond(Vector3 position) => GetDistanceOutside(position) >= leaveBorder;

    /// <summary>Metres beyond the playable area, negative inside.</summary>
    float GetDistanceOutside(Vector3 position) =>
        MathF.Max(MathF.Abs(position.X) - halfSize.X, MathF.Abs(position.Z) - halfSize.Y);
}

/// <param name="exitWalls">The colliders that stop characters just beyond the margin; on while the zone is active.</param>
public sealed class HysteresisZoneLocationObjectController(
    HysteresisZoneLocationObject zone,
    BattleContext context,
    SceneObject? exitWalls
) : LocationObjectController(zone, context)
{
    protected override void OnInit()
    {
        zone.Events.Location = Context.LocationModel;
        zone.OnStay += OnStay;
        zone.Active.Changed += ShowWalls;
        ShowWalls(zone.Active);
    }

    protected override void OnDispose()
    {
        zone.Events.Location = null;
        zone.OnStay -= OnStay;
        zone.Active.Changed -= ShowWalls;
        zone.Clear();
    }

    void ShowWalls(IProperty property) => exitWalls?.Active = zone.Active.Value;

    void OnStay(ILocationObject owner)
    {
        if (
            Context.DialogModelView.CurrentOverlayDialogs.Count == 0
            && Context.Resolve(Description.StayResolverIds, owner, zone, EmptyReasoner.Default)
        )
            zone.RemoveObject(owner);
    }
}
