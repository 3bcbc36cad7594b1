/*
 * Carries the edits of build mode over to the builder model, and swaps or removes the affected
 * views. The cell comes from selectCoords and is turned into model coordinates by the grid of the
 * structure's type, so a draft or selection must stand there first. Obstacles of the location are
 * tested here, ahead of the model's own check, for floors and furniture. Moving also depends on
 * the shared moved field, which names the furniture in transit. Removing a floor or wall pays out
 * its salvage, whereas furniture goes back through the model's own removal.
 */
using Emberhold.Client.Scene.Gathering;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;

namespace Emberhold.Client.Scene.Construction;

// Operations on the model, at the cell of the draft or selection. Each returns the result of the model's check and, unless
// checkOnly is set, makes the change if it passed. They raise no model events: the caller then updates the scene with
// CompleteBuilding, CompleteMoving, UpgradeSelectedBuilding or DestroySelectedBuilding.
public sealed partial class BuilderController
{
    Player Player => BattleController.BattleContext.Player;

    /// <summary>Builds the first grade of a floor or wall.</summary>
    /// <param name="checkCoords">Overrides the current cell.</param>
    public ECheckBuilding TryCompleteBuildingInModel(
        StructureView view,
        out IBuilding? building,
        bool checkOnly,
        BuilderCellCoords? checkCoords = null
    )
    {
        // Stays null after a refusal or a mere check, so callers must look at the result first.
        building = null;
        var cell = checkCoords ?? selectCoords;
        var isWall = view.StructureType == StructureType.Wall;
        // Only floors are tested for obstacles here; walls go straight to the model's check.
        // Furniture is refused, since it has operations of its own.
        if (!isWall && (view.StructureType != StructureType.Foundation || IsBlocked(view, cell)))
            return ECheckBuilding.ERROR;
        var (x, y) = GetGrid(view.StructureType).ToModel(cell);
        var kind = (isWall ? Manager.References.BuilderWalls : Manager.References.BuilderFoundaments)[
            view.BaseStucture
        ];
        var result = isWall ? Model.CheckBuildWall(Player, x, y, kind) : Model.CheckBuildFoundament(Player, x, y, kind);
        if (result != ECheckBuilding.OK || checkOnly)
            return result;
        if (isWall)
            Model.BuildGradeWall(Player, x, y, kind, gradeIndex: 0, sendEvent: false);
        else
            Model.BuildGradeFoundament(Player, x, y, kind, gradeIndex: 0, sendEvent: false);
        // The new building is read back from the model at the same coordinates, for the caller to
        // show.
        building = isWall ? Model.GetWallModel(x, y) : Model.GetFoundamentModel(x, y);
        return result;
    }

    public ECheckPlaceFurnitureState TryCompleteFurnitureBuildingInModel(
        StructureView view,
        int rotationIndex,
        out IBuilding? building,
        bool checkOnly
    )
    {
        building = null;
        var (x, y) = BuilderGridFurniture.ToModel(selectCoords);
        // An obstacle gives the same answer as a bad place, without asking the model.
        var result = IsBlocked(view, selectCoords)
            ? ECheckPlaceFurnitureState.ERROR_PLACE
            : Model.CheckBuildFurniture(Player, x, y, GetFurniture(view));
        if (result == ECheckPlaceFurnitureState.OK && !checkOnly)
            building = Model.BuildFurniture(
                Player,
                LocationModel,
                x,
                y,
                rotationIndex,
                GetFurniture(view),
                sendEvent: false
            );
        return result;
    }

    /// <summary>Moves the furniture picked by <see cref="PrepareMoving"/>.</summary>
    public bool TryCompleteFurnitureTranslateInModel(
        StructureView view,
        int rotationIndex,
        out IBuilding? building,
        bool checkOnly
    )
    {
        building = null;
        // False covers three cases alike: no move under way, a moved structure without a furniture
        // building, and an obstacle in the footprint.
        if (moved is not { Structure.Building: IFurnitureBuilding furniture } || IsBlocked(view, selectCoords))
            return false;
        var (x, y) = BuilderGridFurniture.ToModel(selectCoords);
        // During a move only the view is hidden. The model still holds the furniture at its old
        // place, so its own X and Y are the source.
        var fits = Model.CheckTranslateFurniture(furniture.X, furniture.Y, x, y);
        if (!fits || checkOnly)
            return fits;
        Model.TranslateFurniture(furniture.X, furniture.Y, x, y);
        // The draft's angle reaches the model only here. The check ignores rotationIndex, which is
        // why IsDraftAvailable can pass 0.
        furniture.Rotation = rotationIndex;
        building = furniture;
        return true;
    }

    public ECheckBuilding TryUpgradeBuildingInModel(StructureType type, out GradeableBuilding? building, bool checkOnly)
    {
        building = null;
        var (x, y) = GetGrid(type).ToModel(selectCoords);
        // Furniture has no grades, so it ends in the error branch.
        var result = type switch
        {
            StructureType.Wall => Model.CheckWallGrade(Player, x, y),
            StructureType.Foundation => Model.CheckFoundamentGrade(Player, x, y),
            _ => ECheckBuilding.ERROR,
        };
        if (result != ECheckBuilding.OK || checkOnly)
            return result;
        // The model's own object is graded in place, so no new building appears;
        // UpgradeSelectedBuilding then shows the same object with another view.
        building = type == StructureType.Wall ? Model.GetWallModel(x, y)! : Model.GetFoundamentModel(x, y)!;
        building.Grade(Player);
        return result;
    }

    /// <summary>Removes a structure and awards what is salvaged from it, and from any walls that fall with it.</summary>
    public ECheckBuilding TryDestroyBuildingInModel(StructureType type, bool checkOnly)
    {
        var (x, y) = GetGrid(type).ToModel(selectCoords);
        // The furniture branch is more than a check: unless checkOnly is set, it removes the
        // furniture at once. For floors and walls, the removal follows further down.
        var isAllowed = type switch
        {
            StructureType.Wall => Model.CheckRemoveWall(x, y),
            StructureType.Foundation => Model.CheckRemoveFoundament(x, y) == ECheckBuilding.OK,
            _ => TryCompleteFurnitureRemoveInModel(checkOnly) == ECheckRemoveFurnitureState.OK,
        };
        if (!isAllowed)
            return ECheckBuilding.ERROR;
        // Furniture has already been dealt with by the switch above.
        if (checkOnly || type == StructureType.Furniture)
            return ECheckBuilding.OK;

        // Walls that fall with a floor become known only through this event. The handler is
        // attached just for this removal and taken off even if it throws; otherwise later removals
        // would be rewarded again under this call's type.
        Model.Walls.Removed += OnWallRemoved;
        try
        {
            if (type == StructureType.Wall)
                Model.RemoveWall(x, y, sendEvent: false, useFx: false);
            else
            {
                // Fetched before the removal, because the reward afterwards still needs the
                // building.
                var floor = Model.GetFoundamentModel(x, y)!;
                Model.RemoveFoundament(floor, sendEvent: false, useFx: false);
                // The handler is told only of walls, so the floor is rewarded separately.
                AwardDisassembleReward(floor);
            }
        }
        finally
        {
            Model.Walls.Removed -= OnWallRemoved;
        }
        return ECheckBuilding.OK;

        void OnWallRemoved(GradeableBuildings walls, GradeableBuilding wall)
        {
            // With a floor, the fallen walls are not the selection and no model event is sent, so
            // their views are removed here. When the wall itself was the target, its view is left
            // to DestroySelectedBuilding.
            if (type == StructureType.Foundation)
                OnRemoveGradeBuilding(wall, wall.X, wall.Y, useSfx: true);
            AwardDisassembleReward(wall);
        }
    }

    /// <summary>Returns the selected furniture to the player's inventory.</summary>
    public ECheckRemoveFurnitureState TryCompleteFurnitureRemoveInModel(bool checkOnly)
    {
        var (x, y) = BuilderGridFurniture.ToModel(selectCoords);
        var result = Model.CheckRemoveFurniture(Player, x, y);
        if (result == ECheckRemoveFurnitureState.OK && !checkOnly)
            Model.RemoveFurniture(Player, LocationModel, x, y, sendEvent: false);
        return result;
    }

    /// <summary>Replaces the selected structure's view with that of its new grade, and selects it.</summary>
    public void UpgradeSelectedBuilding()
    {
        // The local keeps the structure's type for the last step, by which time the old view is
        // gone.
        if (SelectedStructure is not { Building: { } building } structure)
            return;
        // The old view must leave the cell before the new one is added. The building has not
        // moved, so selectCoords then finds the new view.
        DestroySelectedBuilding(useSfx: false);
        ShowBuilding(building, building.X, building.Y);
        SelectStructure(selectCoords, GetGrid(structure.StructureView.StructureType));
    }

    /// <summary>
    /// Touches only the scene, so the model must have removed the building beforehand. Without a
    /// selection it does nothing.
    /// </summary>
    public void DestroySelectedBuilding(bool useSfx)
    {
        if (SelectedStructure is not null)
            DestroyBuilding(GetGrid(SelectedStructure.StructureView.StructureType), selectCoords, useSfx);
    }

    /// <summary>Returns the term that explains why the draft does not fit where it is.</summary>
    public string GetDraftRefusal(StructureView view) =>
        view.StructureType == StructureType.Wall || IsOnWrongFloor(view) ? view.RequirementString
        : IsBlocked(view, selectCoords) ? "ui_builder_blocked"
        : GetFootprint(view, selectCoords).Any(HasOtherFurniture) ? "ui_builder_needs_room"
        : view.RequirementString;

    /// <summary>
    /// Floors and walls never count as being on a wrong floor. For furniture the model checks the
    /// whole rectangle that starts at the current cell.
    /// </summary>
    bool IsOnWrongFloor(StructureView view)
    {
        var (x, y) = BuilderGridFurniture.ToModel(selectCoords);
        return view.StructureType == StructureType.Furniture
            && !Model.CheckFurnitureRectFoundamentLevel(x, y, GetFurniture(view));
    }

    /// <summary>
    /// Furniture in transit does not stand in its own way. A piece two cells long that moves from x
    /// = 3 to x = 4 still finds itself in the model at cell 4, and that must not count as a lack of
    /// room.
    /// </summary>
    bool HasOtherFurniture(BuilderCellCoords cell)
    {
        var (x, y) = BuilderGridFurniture.ToModel(cell);
        return Model.GetFurnitureModel(x, y) is { } furniture && furniture != moved?.Structure.Building;
    }

    FurnitureBuildingDescription GetFurniture(StructureView view) =>
        Manager.References.BuilderFurnitures[view.BaseStucture];

    /// <summary>Whether a tree, rock or other object of the location stands in the way.</summary>
    bool IsBlocked(StructureView view, BuilderCellCoords anchor) =>
        GetFootprint(view, anchor).Any(cell => LocationController.BlockedSlots.CheckSlot(cell.X, cell.Z));

    /// <summary>
    /// Needs only the building object and its description, so it also works once the building has
    /// left the model. A result without salvage still gets a notice.
    /// </summary>
    void AwardDisassembleReward(IBuilding building)
    {
        var ui = BattleController.BattleUiController;
        var result = building.Description.RemoveReward.Award(
            Player,
            new Arguments { ["building"] = building, ["character"] = BattleController.Character }
        );
        if (result.Type is "" or "empty")
            ui.FollowNotify(World.Texts.Translate("ui_notify_looted_nothing"), NotifyHudType.Bad, isLimited: false);
        else
            GatheringNotices.Show(result, Manager.References, ui);
    }
}
