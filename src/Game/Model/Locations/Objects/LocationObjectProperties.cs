/*
 * Fixes the strings under which location object properties are stored and gives typed reads of
 * them through ILocationObject. Every accessor ends in GetProperty: values such as the position go
 * through GetValue, which unwraps an IPrimitiveProperty, while states and unlock are returned as
 * the property object itself. Models in this namespace repeat some of these strings as literals,
 * so a changed constant must be changed there too, or lookups miss.
 */
using System.Numerics;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>Keys of the location object properties that models, checkers and the scene share.</summary>
public static class PropertyKeys
{
    public const string Position = "position";
    public const string ActualPosition = "actual_position";
    public const string Rotation = "rotation";
    public const string Bounds = "bounds";
    public const string UsePoint = "use_point";
    public const string States = "states";
    public const string Inventories = "inventories";
    public const string Unlock = "unlock";
    public const string TemplateIndex = "prefab_index";
    public const string TriggerId = "trigger_id";
    public const string PriceId = "price_id";
    public const string RequirementId = "requirement_id";
    public const string ClosedNotify = "closed_notify";
    public const string Usable = "usable";
    public const string DisableUse = "disable_use";
    public const string LoadingComplete = "loading_complete";
    public const string IsBombed = "is_bombed";
    public const string Workbench = "workbench";
    public const string Waypoints = "waypoints";
}

/// <summary>Typed accessors for location object properties. They throw if the object lacks the property.</summary>
public static class LocationObjectProperties
{
    /// <summary>
    /// T must be the property's own value type. The position is held as a Vector3, so asking a
    /// SimpleLocationObject for it as a float fails at the cast in its GetProperty.
    /// </summary>
    public static T GetValue<T>(this ILocationObject locationObject, string key) =>
        locationObject.GetProperty<IPrimitiveProperty<T>>(key).Value;

    public static Vector3 GetPosition(this ILocationObject locationObject) =>
        locationObject.GetValue<Vector3>(PropertyKeys.Position);

    public static Bounds GetBounds(this ILocationObject locationObject) =>
        locationObject.GetValue<Bounds>(PropertyKeys.Bounds);

    public static IStates GetStates(this ILocationObject locationObject) =>
        locationObject.GetProperty<IStates>(PropertyKeys.States);

    public static UnlockModel GetUnlock(this ILocationObject locationObject) =>
        locationObject.GetProperty<UnlockModel>(PropertyKeys.Unlock);
}
