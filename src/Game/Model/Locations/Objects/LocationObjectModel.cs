using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>A saved location object. Id is the description id; <see cref="LocationEntity.UId"/> identifies the instance.</summary>
public class LocationObjectModel : LocationEntity, IIndexed
{
    public LocationObjectModel(string uid, EntityContext context, LocationObjectDescription description, DataNode saved)
        : base(description.Id, context, saved)
    {
        UId = uid;
        Description = description;
    }

    public LocationObjectDescription Description { get; }

    /// <summary>Cache of the storage keys of its components, which contain the uid.</summary>
    internal Dictionary<(IObjectComponent Component, string Property), string> ComponentKeys { get; } = [];

    /// <summary>Adds or replaces a property. The scene attaches "use_point" this way.</summary>
    public void SetProperty(string key, IModel property) => ExchangeProperty(key, property);

    /// <summary>Sets up a newly created object before it is added to the location. Not called on load.</summary>
    public virtual void Init(IEntity location) { }

    /// <summary>Sets the position and rotation, for objects that have them.</summary>
    public virtual void Place(Vector3 position, Vector3 rotation) { }

    public void InitCacheComponent(IEntity location)
    {
        ComponentKeys.Clear();
        foreach (var component in Description.ObjectComponents)
            component.SetData(location, this);
    }

    public void ClearCacheComponent(IEntity location)
    {
        foreach (var component in Description.ObjectComponents)
            component.ClearData(location, this);
    }

    /// <summary>Returns whether the owner can select the object as a use target.</summary>
    public bool CheckToSelect(BattleContext context, ILocationObject owner) =>
        Check(Description.UseSelectCheckersId, context, owner);

    /// <summary>Returns whether the owner can select the object as an attack target.</summary>
    public bool CheckToAttack(BattleContext context, ILocationObject owner) =>
        Check(Description.AttackSelectCheckersId, context, owner);

    /// <summary>Writes all serializable parts.</summary>
    public override void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        foreach (var (key, part) in Parts)
            if (part.IsSerializable)
                writer.WriteKeyValue(key, part);
        writer.WriteDictionaryEnd();
    }

    bool Check(List<string> checkers, BattleContext context, ILocationObject owner)
    {
        foreach (var id in checkers)
            if (!context.References.LocationObjectCheckers[id].Check(context, owner, this, EmptyReasoner.Default))
                return false;
        return true;
    }
}
