using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Construction.Furniture;

/// <summary>The furniture of a base.</summary>
public sealed class FurnitureBuildings : BuildingsCollection<IFurnitureBuilding>
{
    readonly EntityContext context;
    readonly Dictionary<string, List<IFurnitureBuilding>> typedBuildings = [];

    /// <summary>Throws for an unknown furniture id: dropping the piece would lose it with the next save.</summary>
    internal FurnitureBuildings(EntityContext context, DataNode saved)
    {
        this.context = context;
        Load(saved, (id, node) => Build(FindDescription(id), node));
    }

    /// <summary>The furniture grouped by id. Ids without furniture have no entry.</summary>
    public IReadOnlyDictionary<string, List<IFurnitureBuilding>> TypedBuildings => typedBuildings;

    /// <summary>Returns the live list of the pieces with an id, or an empty one.</summary>
    public IReadOnlyList<IFurnitureBuilding> OfKind(string id) => typedBuildings.GetValueOrDefault(id) ?? [];

    /// <summary>Counts the pieces that share the description's count tag.</summary>
    public int CountFurniture(FurnitureBuildingDescription description) =>
        this.Count(furniture => furniture.Description.CountTag == description.CountTag);

    public List<IFurnitureBuilding> GetByType(string type) =>
        [.. this.Where(furniture => furniture.Description.Type == type)];

    public List<IFurnitureBuilding> GetById(string id) => [.. this.Where(furniture => furniture.Description.Id == id)];

    internal void Attach() => Values.ForEach(furniture => furniture.Attach());

    internal void Detach() => Values.ForEach(furniture => furniture.Detach());

    internal IFurnitureBuilding AddItem(FurnitureBuildingDescription description)
    {
        var furniture = Build(description, EmptyRaw.Default);
        AddExistingItem(furniture);
        return furniture;
    }

    internal void AddExistingItem(IFurnitureBuilding furniture)
    {
        furniture.Attach();
        Append(furniture);
    }

    internal override void RemoveItem(IFurnitureBuilding building)
    {
        var group = typedBuildings[building.Id];
        group.Remove(building);
        if (group.Count == 0)
            typedBuildings.Remove(building.Id);
        building.Detach();
        base.RemoveItem(building);
    }

    internal override void Clear()
    {
        Detach();
        typedBuildings.Clear();
        base.Clear();
    }

    // An upgraded chest keeps its id until it is reloaded, but saves as its new kind.
    protected override string GetDescriptionId(IFurnitureBuilding building) => building.Description.Id;

    protected override void Insert(string uid, IFurnitureBuilding building)
    {
        base.Insert(uid, building);
        if (!typedBuildings.TryGetValue(building.Id, out var group))
            typedBuildings[building.Id] = group = [];
        group.Add(building);
    }

    IFurnitureBuilding Build(FurnitureBuildingDescription description, DataNode saved) =>
        FactoryManager.Factory.Build<IFurnitureBuilding>(description.Type, context, description, saved);

    FurnitureBuildingDescription FindDescription(string id)
    {
        if (context.References.BuilderFurnitures.TryGetValue(id, out var description))
            return description;
        var message =
            $"FurnitureBuildings: description with id '{id}' not found. Stop loading to prevent progress loss";
        AnalyticsService.TrackClientError(message);
        throw new KeyNotFoundException(message);
    }
}
