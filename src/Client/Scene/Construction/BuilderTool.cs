using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Gathering;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;

namespace Emberhold.Client.Scene.Construction;

/// <summary>The operation offered by the buttons over a structure.</summary>
public enum BuildButtons
{
    /// <summary>The draft of a floor or wall.</summary>
    Build,

    /// <summary>A selected floor or wall.</summary>
    BuildingEdit,

    /// <summary>The draft of new furniture.</summary>
    ItemPlace,

    /// <summary>Selected furniture.</summary>
    ItemEdit,

    /// <summary>The draft of furniture that is being moved.</summary>
    ItemMove,
}

/// <summary>
/// The player's edits in build mode. A draft and a selection never exist together; either stands on
/// <see cref="CurrentCell"/>. Each <c>Try</c> method returns the result of the model's check and, unless checkOnly is set,
/// makes the change if it passed and shows it. The model raises no events for these changes.
/// </summary>
public sealed class BuilderTool(BuilderController builder)
{
    /// <summary>Spawn position of new drafts, as fractions of the screen.</summary>
    static readonly Vector2 ScreenCenter = new(0.5f, 0.6f);

    BuilderCellCoords? startCoords;
    (BuilderStructureControllerBase Draft, Vector3 Near, Vector3? Site)? lastSite;

    /// <summary>The furniture being moved, which is hidden while its draft stands in for it.</summary>
    (BuilderStructureControllerBase Structure, BuilderCellCoords Source)? moved;

    public event Action<BuilderStructureControllerBase, BuildButtons>? ShowButtons;

    public event Action? HideButtons;

    /// <summary>Raised with the term of the reason when the player points at a place that the draft cannot take.</summary>
    public event Action<string>? MoveRefused;

    public BuilderStructureControllerBase? Draft { get; private set; }

    public BuilderStructureControllerBase? SelectedStructure { get; private set; }

    /// <summary>The cell of the draft or the selection, on its own grid.</summary>
    public BuilderCellCoords CurrentCell { get; private set; }

    public bool HasDraft => Draft is not null;

    /// <summary>Whether the model would accept the draft where it stands.</summary>
    public bool IsDraftAvailable =>
        Draft is { StructureView: var view }
        && (
            view.StructureType != StructureType.Furniture
                ? TryCompleteBuildingInModel(view, out _, checkOnly: true) == ECheckBuilding.OK
            : moved is not null ? TryCompleteFurnitureTranslateInModel(checkOnly: true)
            : TryCompleteFurnitureBuildingInModel(out _, checkOnly: true) == ECheckPlaceFurnitureState.OK
        );

    BuilderModel Model => builder.LocationModel.Builder;

    BattleController Battle => builder.BattleController;

    Player Player => Battle.BattleContext.Player;

    BuilderGridFurniture Furniture => builder.BuilderGridFurniture;

    FollowPointer Pointer => Battle.BattleUiController.Container.FollowPointer;

    /// <summary>Cancels any move and drops the draft and the selection.</summary>
    public void Reset()
    {
        CancelMoving();
        DestroyDraft();
        DeselectStructure();
    }

    /// <summary>Puts a draft on a free cell, if there is one.</summary>
    /// <param name="firstTime">True searches from the middle of the screen; false continues the current run.</param>
    public void StartBuilding(StructureView view, bool firstTime)
    {
        Reset();
        var grid = builder.GetGrid(view.StructureType);
        if (firstTime)
        {
            var center = grid.GetGridCellCoords(
                Battle.LocationCamera.ScreenToGround(ScreenCenter * builder.World.Screen.Size)
            );
            if (view.StructureType == StructureType.Furniture)
                center = Furniture.FindStart(view, center);
            startCoords =
                (grid as BuilderGridWall)?.GetExternalFreeCellCoords(center, view) ?? grid.GetFreeCellCoords(center);
        }
        if (startCoords is not { } start)
            return;
        if (!firstTime && view.StructureType == StructureType.Furniture)
            start = Furniture.FindNext(view, start);
        if (grid.GetFreeCellCoords(start) is { } cell)
            CreateDraft(view, cell, rotationIndex: 0);
    }

    public void DestroyDraft()
    {
        if (Draft is null)
            return;
        StopPointing();
        Draft.DestroyObject(useSfx: false);
        Draft = null;
    }

    /// <summary>Moves the draft, and updates its colour and buttons for the new cell.</summary>
    public void MoveDraft(BuilderCellCoords cell)
    {
        if (Draft is null)
            return;
        CurrentCell = cell;
        builder.GetGrid(Draft.StructureView.StructureType).Place(Draft, cell);
        builder.Camera.Focus(Draft.Transform.Position);
        var container = builder.BuilderContainer;
        Draft.Container.SetMaterial(
            IsDraftAvailable ? container.DraftAvailableMaterial : container.DraftUnavailableMaterial
        );
        PointAt(
            Draft,
            Draft.StructureView.StructureType != StructureType.Furniture ? BuildButtons.Build
                : moved is null ? BuildButtons.ItemPlace
                : BuildButtons.ItemMove
        );
    }

    /// <summary>Drops any draft and selects the structure on a cell, if there is one.</summary>
    public void SelectStructure(BuilderCellCoords cell, BuilderGrid grid)
    {
        Reset();
        if (grid.GetBuilderStructure(cell) is not { } structure)
            return;
        (SelectedStructure, CurrentCell) = (structure, cell);
        builder.Camera.Focus(structure.Transform.Position);
        builder.BuilderContainer.Selector.Show(
            structure.Container.RotatorController.Transform,
            structure.Container.SelectorSize
        );
        PointAt(structure, grid == Furniture ? BuildButtons.ItemEdit : BuildButtons.BuildingEdit);
    }

    public void DeselectStructure()
    {
        if (SelectedStructure is null)
            return;
        StopPointing();
        builder.BuilderContainer.Selector.Hide();
        SelectedStructure = null;
    }

    /// <summary>Turns the draft or the selected furniture to its next angle. Placed furniture is turned in the model too.</summary>
    public void RotateBuilding()
    {
        if ((Draft ?? SelectedStructure) is not { StructureView.StructureType: StructureType.Furniture } structure)
            return;
        structure.Container.Turn();
        (structure.Building as IFurnitureBuilding)?.Rotation = structure.Container.RotationIndex;
    }

    /// <summary>Swaps the selected furniture for a draft of it.</summary>
    public void PrepareMoving()
    {
        if (SelectedStructure is not { } structure)
            return;
        DeselectStructure();
        structure.Object.Active = false;
        moved = (structure, CurrentCell);
        CreateDraft(structure.StructureView, CurrentCell, structure.Container.RotationIndex);
    }

    public void CancelMoving()
    {
        if (moved is not var (structure, source))
            return;
        startCoords = source;
        EndMove(structure, source);
    }

    /// <summary>Builds the first grade of a floor or wall in place of the draft.</summary>
    /// <param name="checkCoords">Overrides the current cell.</param>
    public ECheckBuilding TryCompleteBuildingInModel(
        StructureView view,
        out GradeableBuilding? building,
        bool checkOnly,
        BuilderCellCoords? checkCoords = null
    )
    {
        building = null;
        var cell = checkCoords ?? CurrentCell;
        var isWall = view.StructureType == StructureType.Wall;
        if (!isWall && (view.StructureType != StructureType.Foundation || builder.IsBlocked(view, cell)))
            return ECheckBuilding.ERROR;
        var (x, y) = builder.GetGrid(view.StructureType).ToModel(cell);
        var references = builder.Manager.References;
        var kind = (isWall ? references.BuilderWalls : references.BuilderFoundaments)[view.BaseStucture];
        var result = isWall ? Model.CheckBuildWall(Player, x, y, kind) : Model.CheckBuildFoundament(Player, x, y, kind);
        if (result != ECheckBuilding.OK || checkOnly)
            return result;
        if (isWall)
            Model.BuildGradeWall(Player, x, y, kind, gradeIndex: 0, sendEvent: false);
        else
            Model.BuildGradeFoundament(Player, x, y, kind, gradeIndex: 0, sendEvent: false);
        building = isWall ? Model.GetWallModel(x, y) : Model.GetFoundamentModel(x, y);
        CompleteBuilding(building!);
        return result;
    }

    /// <summary>Places new furniture in place of the draft.</summary>
    public ECheckPlaceFurnitureState TryCompleteFurnitureBuildingInModel(
        out IFurnitureBuilding? building,
        bool checkOnly
    )
    {
        building = null;
        var (view, rotation) = (Draft!.StructureView, Draft.Container.RotationIndex);
        var result = Furniture.Check(view, CurrentCell);
        if (result != ECheckPlaceFurnitureState.OK || checkOnly)
            return result;
        var (x, y) = Furniture.ToModel(CurrentCell);
        var kind = builder.GetFurniture(view);
        building = Model.BuildFurniture(Player, builder.LocationModel, x, y, rotation, kind, sendEvent: false);
        CompleteBuilding(building);
        return result;
    }

    /// <summary>Moves the furniture picked by <see cref="PrepareMoving"/> to its draft, and selects it.</summary>
    public bool TryCompleteFurnitureTranslateInModel(bool checkOnly)
    {
        if (
            moved is not { Structure: { Building: IFurnitureBuilding furniture } structure, Source: var source }
            || builder.IsBlocked(structure.StructureView, CurrentCell)
        )
            return false;
        var (x, y) = Furniture.ToModel(CurrentCell);
        var fits = Model.CheckTranslateFurniture(furniture.X, furniture.Y, x, y);
        if (!fits || checkOnly)
            return fits;
        Model.TranslateFurniture(furniture.X, furniture.Y, x, y);
        furniture.Rotation = structure.Container.RotationIndex = Draft!.Container.RotationIndex;
        Furniture.MoveStructure(source, CurrentCell);
        builder.UpdateSurroundings(structure.StructureView, source, isAdded: false);
        builder.UpdateSurroundings(structure.StructureView, CurrentCell, isAdded: true);
        EndMove(structure, CurrentCell);
        return true;
    }

    /// <summary>Upgrades the selected floor or wall, which stays selected.</summary>
    public ECheckBuilding TryUpgradeBuildingInModel(bool checkOnly)
    {
        if (SelectedStructure is not { Building: GradeableBuilding building, StructureView.StructureType: var type })
            return ECheckBuilding.ERROR;
        var result =
            type == StructureType.Wall
                ? Model.CheckWallGrade(Player, building.X, building.Y)
                : Model.CheckFoundamentGrade(Player, building.X, building.Y);
        if (result != ECheckBuilding.OK || checkOnly)
            return result;
        building.Grade(Player);
        var grid = builder.GetGrid(type);
        builder.DestroyBuilding(grid, CurrentCell, useSfx: false);
        builder.ShowBuilding(building, building.X, building.Y);
        SelectStructure(CurrentCell, grid);
        return result;
    }

    /// <summary>
    /// Removes the selected floor or wall and awards what is salvaged from it, and from any walls that fall with it.
    /// </summary>
    public ECheckBuilding TryDestroyBuildingInModel(bool checkOnly)
    {
        if (SelectedStructure?.Building is not GradeableBuilding building)
            return ECheckBuilding.ERROR;
        var isWall = Model.Walls.Contains(building);
        if (!isWall && Model.CheckRemoveFoundament(building.X, building.Y) != ECheckBuilding.OK)
            return ECheckBuilding.ERROR;
        if (checkOnly)
            return ECheckBuilding.OK;

        Model.Walls.Removed += OnWallRemoved;
        try
        {
            if (isWall)
                Model.RemoveWall(building, sendEvent: false, useFx: false);
            else
                Model.RemoveFoundament(building, sendEvent: false, useFx: false);
        }
        finally
        {
            Model.Walls.Removed -= OnWallRemoved;
        }
        if (!isWall)
            Salvage(building, builder.BuilderGridFoundation);
        return ECheckBuilding.OK;

        void OnWallRemoved(GradeableBuildings walls, GradeableBuilding wall) => Salvage(wall, builder.BuilderGridWall);
    }

    /// <summary>Returns the selected furniture to the player's inventory.</summary>
    public ECheckRemoveFurnitureState TryCompleteFurnitureRemoveInModel(bool checkOnly)
    {
        var (x, y) = Furniture.ToModel(CurrentCell);
        var result = Model.CheckRemoveFurniture(Player, x, y);
        if (result != ECheckRemoveFurnitureState.OK || checkOnly)
            return result;
        Model.RemoveFurniture(Player, builder.LocationModel, x, y, sendEvent: false);
        builder.DestroyBuilding(Furniture, CurrentCell, useSfx: false);
        return result;
    }

    /// <summary>Returns the term that explains why the draft does not fit where it is.</summary>
    public string GetDraftRefusal()
    {
        var view = Draft!.StructureView;
        return view.StructureType == StructureType.Furniture
            && moved is null
            && Furniture.Check(view, CurrentCell) == ECheckPlaceFurnitureState.ERROR_LIMIT
                ? view.MaxCountString
            : view.StructureType == StructureType.Wall || IsOnWrongFloor(view) ? view.RequirementString
            : builder.IsBlocked(view, CurrentCell) ? "ui_builder_blocked"
            : builder.GetFootprint(view, CurrentCell).Any(HasOtherFurniture) ? "ui_builder_needs_room"
            : view.RequirementString;
    }

    /// <summary>Returns the nearest place to a point where the new furniture in hand fits, or null.</summary>
    public Vector3? FindSite(Vector3 near)
    {
        if (Draft is not { StructureView: { StructureType: StructureType.Furniture } view } || moved is not null)
            return null;
        if (lastSite is not var (draft, point, site) || (draft, point) != (Draft, near))
        {
            site = Furniture.FindSite(view, near);
            lastSite = (Draft, near, site);
        }
        return site;
    }

    /// <summary>Lets go of a structure whose view is about to be removed.</summary>
    internal void Release(BuilderStructureControllerBase structure)
    {
        if (structure == moved?.Structure)
            CancelMoving();
        if (structure == SelectedStructure)
            DeselectStructure();
    }

    internal void OnSimpleTap(TouchControllerGesture gesture)
    {
        if (TouchController.IsFingerOverUIElement(gesture.FingerId))
            return;
        if (Draft is null)
        {
            SelectAt(gesture.Position);
            return;
        }
        var grid = builder.GetGrid(Draft.StructureView.StructureType);
        var cell = grid.GetGridCellCoords(Battle.LocationCamera.ScreenToGround(gesture.Position));
        if (!grid.IsFree(cell) && cell != moved?.Source)
        {
            if (grid.GetBuilderStructure(cell) is not null)
                MoveRefused?.Invoke("ui_builder_tile_taken");
            return;
        }
        startCoords = cell;
        MoveDraft(cell);
        if (grid is BuilderGridWall)
            // Restarts the line of walls from here.
            grid.GetFreeCellCoords(cell);
    }

    void CompleteBuilding(IBuilding building)
    {
        DestroyDraft();
        builder.ShowBuilding(building, building.X, building.Y);
    }

    void EndMove(BuilderStructureControllerBase structure, BuilderCellCoords cell)
    {
        moved = null;
        structure.Object.Active = true;
        SelectStructure(cell, Furniture);
    }

    void CreateDraft(StructureView view, BuilderCellCoords cell, int rotationIndex)
    {
        Draft = builder.InstantiateStructure(view);
        Draft.SetDraft();
        Draft.Container.RotationIndex = rotationIndex;
        MoveDraft(cell);
    }

    void PointAt(BuilderStructureControllerBase structure, BuildButtons mode)
    {
        Pointer.Follow(structure.Transform, hideIfVisible: true);
        ShowButtons?.Invoke(structure, mode);
    }

    void StopPointing()
    {
        Pointer.Stop();
        HideButtons?.Invoke();
    }

    void SelectAt(Vector2 screenPosition)
    {
        DeselectStructure();
        var (origin, direction) = Battle.LocationCamera.ScreenToRay(screenPosition);
        var distance = Battle.LocationCamera.Far;
        (BuilderGrid Grid, BuilderCellCoords Cell)? nearest = null;
        foreach (
            var grid in (ReadOnlySpan<BuilderGrid>)[builder.BuilderGridFoundation, builder.BuilderGridWall, Furniture]
        )
            if (grid.Pick(origin, direction, ref distance) is { } cell)
                nearest = (grid, cell);
        if (nearest is { } picked)
            SelectStructure(picked.Cell, picked.Grid);
    }

    bool IsOnWrongFloor(StructureView view)
    {
        var (x, y) = Furniture.ToModel(CurrentCell);
        return view.StructureType == StructureType.Furniture
            && !Model.CheckFurnitureRectFoundamentLevel(x, y, builder.GetFurniture(view));
    }

    bool HasOtherFurniture(BuilderCellCoords cell)
    {
        var (x, y) = Furniture.ToModel(cell);
        return Model.GetFurnitureModel(x, y) is { } furniture && furniture != moved?.Structure.Building;
    }

    void Salvage(GradeableBuilding building, BuilderGrid grid)
    {
        builder.DestroyBuilding(grid, grid.FromModel(building.X, building.Y), useSfx: true);
        var ui = Battle.BattleUiController;
        var result = building.Description.RemoveReward.Award(
            Player,
            new Arguments { ["building"] = building, ["character"] = Battle.Character }
        );
        if (result.Type is "" or "empty")
            ui.FollowNotify(
                builder.World.Texts.Translate("ui_notify_looted_nothing"),
                NotifyHudType.Bad,
                isLimited: false
            );
        else
            GatheringNotices.Show(result, builder.Manager.References, ui);
    }
}
