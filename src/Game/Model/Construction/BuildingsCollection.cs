/*
 * Keeps the structures of one grid in insertion order under string uids, and writes them to the
 * save and reads them back. A new structure passes through AddItem, Append and Insert, a loaded
 * one through Load and Insert, so Insert is the one place that gives a structure its uid, change
 * subscription and location. RemoveItem and Clear undo the subscription and the location. Added
 * and Removed are raised once the dictionary is up to date, and loading raises neither.
 */
using System.Collections;
using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Game.Model.Construction;

/// <summary>The saved structures of one grid, keyed by uid. Uids are running numbers and are not reused.</summary>
public abstract class BuildingsCollection<T> : IModel, IReadOnlyCollection<T>
    where T : class, IBuilding
{
    readonly OrderedDictionary<string, T> buildings = [];
    /// <summary>
    /// The number that the next appended structure gets as its uid.
    /// </summary>
    int index;

    public int Count => buildings.Count;

    /// <summary>A snapshot, safe to iterate while structures are added or removed.</summary>
    public List<T> Values => [.. buildings.Values];

    public T this[string uid] => buildings[uid];

    /// <summary>The location whose resolvers answer the structures' events.</summary>
    internal LocationModel? Location
    {
        get;
        set
        {
            // Structures are loaded in the constructor, before a location can be set, so those
            // already held must be given it here; later ones get it in Insert.
            field = value;
            foreach (var building in buildings.Values)
                building.Events.Location = value;
        }
    }

    /// <summary>
    /// Each collection numbers its own structures, so a uid can also exist in another one;
    /// comparing the reference rules out such a namesake.
    /// </summary>
    public bool ContainsBuilding(IBuilding building) =>
        buildings.TryGetValue(building.UId, out var held) && held == building;

    /// <summary>
    /// Runs over the live dictionary, so a loop that adds or removes structures must use Values
    /// instead.
    /// </summary>
    public IEnumerator<T> GetEnumerator() => buildings.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("index", index);
        writer.WriteKey("items").WriteDictionaryStart();
        foreach (var (uid, building) in buildings)
        {
            writer.WriteKey(uid).WriteDictionaryStart();
            // Stored beside the structure's own node because Load needs it to choose the
            // description before it builds the structure.
            writer.WriteKeyValue("description_id", GetDescriptionId(building));
            writer.WriteKeyValue("building", building);
            writer.WriteDictionaryEnd();
        }
        writer.WriteDictionaryEnd();
        writer.WriteDictionaryEnd();
    }

    internal virtual void RemoveItem(T building)
    {
        // Without this, a later change to the removed structure would still mark the save as
        // changed.
        building.Changed -= OnChanged;
        building.Events.Location = null;
        buildings.Remove(building.UId);
        SavedFields.MarkChanged();
    }

    internal virtual void Clear()
    {
        foreach (var building in buildings.Values)
        {
            building.Changed -= OnChanged;
            building.Events.Location = null;
        }
        buildings.Clear();
        // Numbering restarts, so the next structure appended gets uid "0".
        index = 0;
        SavedFields.MarkChanged();
    }

    protected abstract string GetDescriptionId(T building);

    /// <param name="build">Creates a structure from its description id and its saved node.</param>
    protected void Load(DataNode saved, Func<string, DataNode, T> build)
    {
        // Only a lower bound: with a saved index of 3 and an item "7", the loop raises it to 8.
        // Uids that are not integers leave it alone.
        index = saved.GetInt("index");
        var items = saved.TryGetNode("items");
        foreach (var (uid, _) in items)
        {
            var entry = items.GetNode(uid);
            Insert(uid, build(entry.GetString("description_id"), entry.GetNode("building")));
            // A stale index would hand out a uid twice.
            if (int.TryParse(uid, out var number))
                index = Math.Max(index, number + 1);
        }
    }

    protected void Append(T building)
    {
        // With index 5 the structure gets uid "5" and index becomes 6.
        Insert(index++.ToString(CultureInfo.InvariantCulture), building);
        SavedFields.MarkChanged();
    }

    protected virtual void Insert(string uid, T building)
    {
        building.SetUId(uid);
        building.Changed += OnChanged;
        building.Events.Location = Location;
        // Throws if the uid is already taken.
        buildings.Add(uid, building);
    }

    static void OnChanged(IBuilding building) => SavedFields.MarkChanged();
}

public delegate void GradeableBuildingsHandler(GradeableBuildings buildings, GradeableBuilding building);

/// <summary>The floors or the walls of a base.</summary>
public sealed class GradeableBuildings : BuildingsCollection<GradeableBuilding>
{
    internal GradeableBuildings(
        EntityContext context,
        Descriptions<GradeableBuildingDescription> descriptions,
        DataNode saved
    ) => Load(saved, (id, node) => new GradeableBuilding(context, descriptions[id], node));

    /// <summary>Raised before the structure is entered in its grid.</summary>
    public event GradeableBuildingsHandler? Added;

    /// <summary>Not raised when the whole base is cleared.</summary>
    public event GradeableBuildingsHandler? Removed;

    internal void AddItem(GradeableBuilding building)
    {
        Append(building);
        Added?.Invoke(this, building);
    }

    internal override void RemoveItem(GradeableBuilding building)
    {
        // Handlers of Removed find the structure gone from the collection, but it still carries
        // its uid.
        base.RemoveItem(building);
        Removed?.Invoke(this, building);
    }

    protected override string GetDescriptionId(GradeableBuilding building) => building.Id;
}
