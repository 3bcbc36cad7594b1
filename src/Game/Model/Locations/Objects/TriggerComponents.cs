using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>A boolean state of an object, normally stored among the location's triggers.</summary>
public interface ITriggerComponent : IObjectComponent
{
    string GetTriggerId(LocationObjectModel locationObject);

    bool CheckTrigger(LocationModel location, LocationObjectModel locationObject);

    void SetTrigger(LocationModel location, LocationObjectModel locationObject, bool value);
}

/// <summary>One trigger shared by all objects that use the component.</summary>
public class LocationTriggerComponent(string id, DataNode node) : ObjectComponent(id, node), ITriggerComponent
{
    protected string TriggerId { get; } = node.GetString("trigger_id");

    public virtual string GetTriggerId(LocationObjectModel locationObject) => TriggerId;

    public bool CheckTrigger(LocationModel location, LocationObjectModel locationObject) =>
        location.CheckTrigger(GetTriggerId(locationObject));

    public void SetTrigger(LocationModel location, LocationObjectModel locationObject, bool value) =>
        location.SetTrigger(GetTriggerId(locationObject), value);
}

/// <summary>A trigger per object, removed with the object.</summary>
public class LocationObjectTriggerComponent(string id, DataNode node) : LocationTriggerComponent(id, node)
{
    public override string GetTriggerId(LocationObjectModel locationObject) => GetPropertyId(locationObject, TriggerId);

    public override void ClearData(IEntity location, LocationObjectModel locationObject) =>
        ((LocationModel)location).RemoveTrigger(GetTriggerId(locationObject));
}

/// <summary>An unsaved flag shared by all objects that use the component.</summary>
public sealed class FakeTriggerComponent(string id, DataNode node) : ObjectComponent(id, node), ITriggerComponent
{
    bool trigger;

    public event Action<bool>? TriggerChanged;

    public string GetTriggerId(LocationObjectModel locationObject) => "";

    public bool CheckTrigger(LocationModel location, LocationObjectModel locationObject) => trigger;

    public void SetTrigger(LocationModel location, LocationObjectModel locationObject, bool value)
    {
        trigger = value;
        TriggerChanged?.Invoke(value);
    }

    /// <summary>Clears the flag without raising <see cref="TriggerChanged"/>.</summary>
    public void Reset() => trigger = false;
}

/// <summary>A weighted table of ids.</summary>
public sealed class RandomIdObjectComponent(string id, DataNode node) : LocationObjectTriggerComponent(id, node)
{
    readonly OrderedDictionary<string, int> items = node.GetIntDictionary("items");

    /// <summary>Returns an empty string for an empty table.</summary>
    public string GetRandomId() =>
        Weights.Pick(items, item => item.Value, RandomSource.World.Value) is >= 0 and var index
            ? items.GetAt(index).Key
            : "";
}

/// <summary>Places further objects. The scene sets the trigger once it has done so.</summary>
public sealed class InsertLocationObjectsComponent(string id, DataNode node) : LocationObjectTriggerComponent(id, node)
{
    [DslField(type: "rewards"), DslEntityScope(EntityScope.Player), DslGivesArgument("location")]
    readonly string rewardId = node.GetString("reward_id");

    [DslField(type: "requirements"), DslEntityScope(EntityScope.Player), DslGivesArgument("location")]
    readonly string requirementId = node.GetString("requirement_id");

    [DslField(type: "location_objects")]
    readonly string locationObjectId = node.GetString("location_object_id");

    /// <summary>Adds one object and awards the reward, unless the requirement fails.</summary>
    /// <param name="rotation">Euler angles in degrees.</param>
    public bool TryPlaceLocationObject(BattleContext context, Vector3 position, Vector3 rotation)
    {
        var arguments = new Arguments { ["location"] = context.LocationModel };
        if (!context.References.Requirements[requirementId].Check(context.Player, arguments))
            return false;
        var objects = context.LocationModel.LocationObjects;
        var description = context.References.LocationObjectDescriptions[locationObjectId];
        // Built by model type, as on load, so that the object has the same class after a reload.
        var placed = FactoryManager.Factory.Build<LocationObjectModel>(
            description.ModelType,
            objects.GetNextStringIndex(),
            context.LocationModel.Context,
            description,
            EmptyRaw.Default
        );
        placed.Init(context.LocationModel);
        placed.Place(position, rotation);
        objects.AddItem(placed);
        context.References.Rewards[rewardId].Award(context.Player, arguments);
        return true;
    }
}
