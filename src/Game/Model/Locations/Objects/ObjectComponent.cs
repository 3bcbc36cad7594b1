/*
 * Defines components that a location object's description can name, and the table that maps type
 * names to component classes. Because one instance serves many objects, SetData and ClearData
 * receive the object they act for, and a value that belongs to one object is stored under a key
 * from GetPropertyId. LocationObjectModel calls SetData from InitCacheComponent and ClearData from
 * ClearCacheComponent, for each component of its description.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>Base class of components. A component record is shared by all objects whose description names it.</summary>
public abstract class ObjectComponent(string id, DataNode node) : TypedDescription(id, node), IObjectComponent
{
    public bool CreateController { get; } = node.GetBool("create_controller", true);

    /// <summary>
    /// Falls back to the component's type name, so a node of type "roof" without controller_type
    /// gets "roof".
    /// </summary>
    public string ControllerType { get; } = node.GetString("controller_type", node.GetString("type"));

    public virtual void SetData(IEntity location, LocationObjectModel locationObject) { }

    public virtual void ClearData(IEntity location, LocationObjectModel locationObject) { }

    /// <summary>Returns the key under which the location stores this component's value for one object.</summary>
    protected string GetPropertyId(LocationObjectModel locationObject, string property)
    {
        // Example: uid "12", component "door" and property "hp" give "12_door_hp". The key is
        // built once and reused with the uid of that moment, until InitCacheComponent clears the
        // cache. The component is part of the cache key because two components can use the same
        // property name.
        if (!locationObject.ComponentKeys.TryGetValue((this, property), out var key))
            locationObject.ComponentKeys[(this, property)] = key = $"{locationObject.UId}_{Id}_{property}";
        return key;
    }
}

/// <summary>The tools that can destroy an object.</summary>
public sealed class ObjectDestructToolsComponent(string id, DataNode node) : ObjectComponent(id, node)
{
    /// <summary>The wear multiplier of each tool.</summary>
    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, int> DestructTools { get; } = DestructToolSearch.Read(node);

    public bool FindTool(
        CharacterModel character,
        [NotNullWhen(true)] out IInventoryStack? stack,
        [NotNullWhen(true)] out IInventoryCell? cell
    ) => DestructToolSearch.Find(DestructTools, character, out stack, out cell);

    /// <summary>
    /// The tool's description id must be a key of DestructTools, or the indexer throws. A tool
    /// listed with 3 is used with a multiplier of 3.
    /// </summary>
    public void UseTool(ITool tool, IEntity entity, IArguments arguments) =>
        tool.Use(entity, arguments, DestructTools[tool.Description.Id]);

    /// <summary>
    /// Depends on the tool alone; the multipliers in DestructTools play no part in it.
    /// </summary>
    public static int GetDamage(ITool tool) => tool.Description.ToolDamage;
}

/// <summary>Holds one stack in memory, shared by all objects that use the record.</summary>
public sealed class StackComponent(string id, DataNode node) : ObjectComponent(id, node)
{
    IInventoryStack? stack;

    /// <summary>
    /// A new stack replaces the former one for all these objects; null empties the slot.
    /// </summary>
    public void SetStack(IInventoryStack? value) => stack = value;

    public IInventoryStack? GetStack() => stack;
}

public sealed class Vector3ObjectComponent(string id, DataNode node) : ObjectComponent(id, node)
{
    readonly Vector3 vector = node.GetVector3("vector");

    public Vector3 GetVector3() => vector;
}

/// <summary>The outline and look of a roof over the object.</summary>
public sealed class RoofObjectComponent(string id, DataNode node) : ObjectComponent(id, node)
{
    readonly List<RoofPart> parts = node.GetNodeList("parts")
        .ConvertAll(part => new RoofPart(part.GetVector3("position"), part.GetVector3("scale")));

    public float Delay { get; } = node.GetFloat("delay");

    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    public float HeightModifier { get; } = node.GetFloat("height_modifier");

    /// <summary>
    /// Builds a new list on each read, so changes to it don't reach the component. A scale of (2,
    /// 1, 3) stands for a box of 4 by 2 by 6.
    /// </summary>
    public List<Bounds> Parts => parts.ConvertAll(part => new Bounds(part.Position, part.Scale));

    /// <param name="Scale">Half the size of the box.</param>
    sealed record RoofPart(Vector3 Position, Vector3 Scale);
}

sealed class ObjectComponentTypes : TypeTable<IObjectComponent>
{
    public ObjectComponentTypes()
    {
        Add<LocationTriggerComponent>("location_trigger");
        Add<LocationIntObjectComponent>("location_int");
        Add<ObjectHealthComponent>("object_health");
        Add<LocationSbyteObjectComponent>("location_sbyte");
        Add<LocationVectorObjectComponent>("location_vector");
        Add<ObjectDestructToolsComponent>("destruct_tools");
        Add<StackComponent>("temp_stack");
        Add<Vector3ObjectComponent>("vector3");
        Add<RoofObjectComponent>("roof");
    }
}
