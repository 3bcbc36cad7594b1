using System.Numerics;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Scene.Construction.Structures;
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

// Drafts, selection and moving. A draft and a selection never exist together; either stands on selectCoords.
public sealed partial class BuilderController
{
    /// <summary>Spawn position of new drafts, as fractions of the screen.</summary>
    static readonly Vector2 ScreenCenter = new(0.5f, 0.6f);

    BuilderCellCoords? startCoords;
    BuilderCellCoords selectCoords;

    /// <summary>The furniture being moved, which is hidden while its draft stands in for it.</summary>
    (BuilderStructureControllerBase Structure, BuilderCellCoords Source)? moved;

    public event Action<BuilderStructureControllerBase, BuildButtons>? ShowButtons;

    public event Action? HideButtons;

    public BuilderStructureControllerBase? Draft { get; private set; }

    public BuilderStructureControllerBase? SelectedStructure { get; private set; }

    /// <summary>The cell of the draft or the selection, on its own grid.</summary>
    public BuilderCellCoords CurrentCell => selectCoords;

    public bool HasDraft => Draft is not null;

    /// <summary>Whether the model would accept the draft where it stands.</summary>
    public bool IsDraftAvailable =>
        Draft is { StructureView: var view }
        && (
            view.StructureType != StructureType.Furniture
                ? TryCompleteBuildingInModel(view, out _, checkOnly: true) == ECheckBuilding.OK
            : moved is not null ? TryCompleteFurnitureTranslateInModel(view, 0, out _, checkOnly: true)
            : TryCompleteFurnitureBuildingInModel(view, 0, out _, checkOnly: true) == ECheckPlaceFurnitureState.OK
        );

    FollowPointer Pointer => BattleController.BattleUiController.Container.FollowPointer;

    /// <summary>Puts a draft on a free cell, if there is one.</summary>
    /// <param name="firstTime">True searches from the middle of the screen; false continues the current run.</param>
    public void StartBuilding(StructureView view, bool firstTime)
    {
        ResetTools();
        var grid = GetGrid(view.StructureType);
        if (firstTime)
        {
            var center = grid.GetGridCellCoords(camera.GetScreenPointOnGround(ScreenCenter * World.Screen.Size));
            startCoords =
                (grid as BuilderGridWall)?.GetExternalFreeCellCoords(center, view) ?? grid.GetFreeCellCoords(center);
        }
        if (startCoords is { } start && grid.GetFreeCellCoords(start) is { } cell)
            CreateDraft(view, cell, rotationIndex: 0);
    }

    /// <summary>Replaces the draft with the building that the model has just made of it.</summary>
    public void CompleteBuilding(IBuilding building)
    {
        DestroyDraft();
        ShowBuilding(building, building.X, building.Y);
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
        selectCoords = cell;
        GetGrid(Draft.StructureView.StructureType).Place(Draft, cell);
        camera.Focus(Draft.Transform.Position);
        Draft.Container.SetMaterial(
            IsDraftAvailable ? BuilderContainer.DraftAvailableMaterial : BuilderContainer.DraftUnavailableMaterial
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
        ResetTools();
        if (grid.GetBuilderStructure(cell) is not { } structure)
            return;
        (SelectedStructure, selectCoords) = (structure, cell);
        camera.Focus(structure.Transform.Position);
        BuilderContainer.Selector.Show(
            structure.Container.RotatorController.Transform,
            structure.Container.SelectorSize
        );
        PointAt(structure, grid == BuilderGridFurniture ? BuildButtons.ItemEdit : BuildButtons.BuildingEdit);
    }

    public void DeselectStructure()
    {
        if (SelectedStructure is null)
            return;
        StopPointing();
        BuilderContainer.Selector.Hide();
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
        moved = (structure, selectCoords);
        CreateDraft(structure.StructureView, selectCoords, structure.Container.RotationIndex);
    }

    /// <summary>Call after the model has accepted the move.</summary>
    public void CompleteMoving()
    {
        if (moved is not var (structure, source))
            return;
        structure.Container.RotationIndex = Draft!.Container.RotationIndex;
        BuilderGridFurniture.MoveStructure(source, selectCoords);
        UpdateSurroundings(structure.StructureView, source, isAdded: false);
        UpdateSurroundings(structure.StructureView, selectCoords, isAdded: true);
        EndMove(structure, selectCoords);
    }

    public void CancelMoving()
    {
        if (moved is not var (structure, source))
            return;
        startCoords = source;
        EndMove(structure, source);
    }

    void EndMove(BuilderStructureControllerBase structure, BuilderCellCoords cell)
    {
        moved = null;
        structure.Object.Active = true;
        SelectStructure(cell, BuilderGridFurniture);
    }

    void CreateDraft(StructureView view, BuilderCellCoords cell, int rotationIndex)
    {
        Draft = InstantiateStructure(view);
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

    void OnSimpleTap(TouchControllerGesture gesture)
    {
        if (TouchController.IsFingerOverUIElement(gesture.FingerId))
            return;
        if (Draft is null)
        {
            SelectAt(gesture.Position);
            return;
        }
        var grid = GetGrid(Draft.StructureView.StructureType);
        var cell = grid.GetGridCellCoords(camera.GetScreenPointOnGround(gesture.Position));
        if (!grid.IsFree(cell) && cell != moved?.Source)
            return;
        startCoords = cell;
        MoveDraft(cell);
        if (grid == BuilderGridWall)
            // Restarts the line of walls from here.
            grid.GetFreeCellCoords(cell);
    }

    void SelectAt(Vector2 screenPosition)
    {
        DeselectStructure();
        var (origin, direction) = BattleController.LocationCamera.ScreenToRay(screenPosition);
        var distance = BattleController.LocationCamera.Far;
        (BuilderGrid Grid, BuilderCellCoords Cell)? nearest = null;
        foreach (var grid in (ReadOnlySpan<BuilderGrid>)[BuilderGridFoundation, BuilderGridWall, BuilderGridFurniture])
            if (grid.Pick(origin, direction, ref distance) is { } cell)
                nearest = (grid, cell);
        if (nearest is { } picked)
            SelectStructure(picked.Cell, picked.Grid);
    }
}
