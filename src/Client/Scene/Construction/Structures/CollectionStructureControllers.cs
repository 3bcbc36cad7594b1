using System.Collections;
using Emberhold.Client.Scene.Locations;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>A construction site. Each material that has been handed in completely shows as one more part.</summary>
public class CollectionStructureController : UsableStructureController, ICollectionCompleteFx
{
    protected const string CompleteSound = "sounds_other_hard_craft_complete";

    CollectionView view = null!;

    /// <summary>Indexed by the collection view. Initially inactive.</summary>
    public required List<SceneObject> CollectionObjects { get; init; }

    /// <summary>Null for a draft.</summary>
    public BuildingCollection? Collection => (Building as CollectionFurnitureBuilding)?.Collection;

    public override string ControllerTag => GetTag("collection");

    protected CollectionFurnitureBuilding Site => (CollectionFurnitureBuilding)Building!;

    /// <summary>Called when the dialog closes after completion, possibly after the structure is gone.</summary>
    public virtual void CompleteFx(List<string> completedItems) { }

    protected override void OnAttach()
    {
        var collection = Site.Collection;
        view = Manager.References.CollectionViews[collection.Description.Id];
        collection.CollectionItemChanged += OnItemChanged;
        collection.Completed += OnCompleted;
        UntilDisposed.Add(() =>
        {
            collection.CollectionItemChanged -= OnItemChanged;
            collection.Completed -= OnCompleted;
        });
        UpdateView();
    }

    protected virtual void UpdateView()
    {
        var collection = Site.Collection;
        if (collection.IsBuilt)
        {
            CollectionObjects.ForEach(static part => part.Active = true);
            return;
        }
        foreach (var (stackId, required) in collection.Description.Collections)
            if (view.Collections.TryGetValue(stackId, out var index))
                CollectionObjects[index].Active = collection.Amounts[stackId] >= required;
    }

    protected virtual void OnCollectionIsCompleted() { }

    void OnItemChanged(BuildingCollection collection, string stackId, int oldAmount, int newAmount) => UpdateView();

    void OnCompleted(BuildingCollection collection)
    {
        if (
            view.CompleteNotifyDialogId != ""
            && Manager.OverlayDialogs?.CustomNotifyDialog is { CanBeUsed: true } notice
        )
        {
            notice.Setup(view.CompleteNotifyDialogId);
            notice.Show();
        }
        OnCollectionIsCompleted();
    }
}

/// <summary>
/// A site that turns into other furniture. If that cannot be built, the error is reported and the site stays until the next
/// visit, which tries again.
/// </summary>
public sealed class ReplaceCollectionStructureController : CollectionStructureController
{
    protected override void OnAttach()
    {
        base.OnAttach();
        if (Site.Collection.IsCompleted)
            StartRoutine(Retry());
    }

    protected override void OnCollectionIsCompleted()
    {
        var (site, player, location) = (Site, Manager.Player!, BuilderController.LocationModel);
        var replacementId = ((CollectionFurnitureBuildingDescription)site.FurnitureDescription).ReplaceFurnitureId;
        var replacement = replacementId == "" ? null : FindReplacement(replacementId);
        if (replacementId != "" && replacement is null)
        {
            AnalyticsService.TrackClientError($"'{replacementId}' cannot take the place of '{site.Id}'");
            return;
        }

        var position = Transform.Position;
        site.Description.RemoveReward.Award(
            player,
            new Arguments
            {
                ["pos_x"] = position.X,
                ["pos_y"] = position.Y,
                ["pos_z"] = position.Z,
                ["rotation"] = Container.Angle,
                ["location"] = location,
            }
        );
        location.Builder.UnsetFurniture(site, sendEvent: true, useFx: false);
        if (replacement is not null)
        {
            // Free if the player cannot pay, because the materials are already spent, or if the price is the furniture's
            // own item.
            var isFree =
                (replacement.BuildPrice is InventoryStacksPrice price && price.Stacks.ContainsKey(replacement.Id))
                || !replacement.BuildPrice.Check(player, Arguments.None);
            location.Builder.BuildFurniture(
                player,
                location,
                site.X,
                site.Y,
                site.Rotation,
                replacement,
                sendEvent: true,
                isFree
            );
        }
        Manager.PlaySound(CompleteSound);
    }

    /// <summary>Waits until the whole base is attached.</summary>
    IEnumerator Retry()
    {
        yield return null;
        OnCollectionIsCompleted();
    }

    FurnitureBuildingDescription? FindReplacement(string id) =>
        Manager.References.FurnitureViews.TryGetValue(id, out var view)
        && Manager.References.BuilderFurnitures.TryGetValue(view.BaseStucture, out var description)
        && BuilderController.LocationModel.Builder.CheckFurnitureFits(Site, Site.X, Site.Y, description)
            ? description
            : null;
}

/// <summary>A vehicle under construction. It leaves the base once it is finished.</summary>
public sealed class TransportCollectionStructureController : CollectionStructureController
{
    protected override void OnCollectionIsCompleted()
    {
        Manager.PlaySound(CompleteSound);
        Site.Description.RemoveReward.Award(Manager.Player!);
        BuilderController.LocationModel.Builder.UnsetFurniture(Site, sendEvent: true, useFx: false);
    }
}
