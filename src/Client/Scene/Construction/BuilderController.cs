/*
 * Mirrors the builder model of the loaded location as structures in the scene, and switches the
 * client between play and build mode. Init creates the grids, roof and camera, shows the buildings
 * that the model already holds and then subscribes to its events, which lead to ShowBuilding and
 * DestroyBuilding. Both finish in UpdateSurroundings, which keeps roof, bushes and grass in step.
 * ChangeBuilderMode switches input, interface, camera, grid lines and tap handling together;
 * leaving also starts a short action that ends the player's stance. Properties that go through
 * BattleController can be used only after Init.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction;

/// <summary>The scene parts of base building.</summary>
public sealed class BuilderContainer
{
    /// <summary>Parent of all structures, drafts and debris.</summary>
    public required SceneObject Structures { get; init; }

    public required SceneObject Roof { get; init; }

    public required Template RoofTemplate { get; init; }

    /// <summary>A roof tile with a minimap icon, for bases other than the home.</summary>
    public required Template MappedRoofTemplate { get; init; }

    public required BuilderSelectorController Selector { get; init; }

    /// <summary>Creates the cell lines of build mode, for a number of cells along x and z.</summary>
    public required Func<int, int, SceneObject> CreateGridLines { get; init; }

    public required Material DraftAvailableMaterial { get; init; }

    public required Material DraftUnavailableMaterial { get; init; }

    /// <summary>Raised where something is built or put down.</summary>
    public Particles? Dust { get; init; }
}

/// <summary>
/// Shows the base of the loaded location and enters and leaves build mode, in which the player edits it with the
/// <see cref="Tool"/>. The <see cref="BuilderModel"/> is the truth, and this controller follows its events.
/// </summary>
public sealed class BuilderController : ControllerBase, IUpdate
{
    const string LeaveDelayActionId = "delay_builder";

    /// <summary>Side of the square in which a structure flattens the grass, in cells.</summary>
    const float GrassZone = 1.2f;

    /// <summary>
    /// Created at the first change of mode and kept, so later changes only show or hide it.
    /// </summary>
    SceneObject? gridLines;
    /// <summary>
    /// The action whose completion is still awaited after leaving build mode, or null.
    /// </summary>
    ILocationAction? leaveDelay;

    /// <summary>
    /// The tool receives this controller before Init has run, so its constructor must not use the
    /// grids, the camera or the BattleController.
    /// </summary>
    public BuilderController() => Tool = new BuilderTool(this);

    public required BuilderContainer BuilderContainer { get; init; }

    public BuilderTool Tool { get; }

    public GameManager Manager => BattleController.Manager;

    public BattleController BattleController { get; private set; } = null!;

    public LocationModel LocationModel => BattleController.Location;

    public LocationController LocationController => BattleController.LocationController;

    public BuilderGridFoundation BuilderGridFoundation { get; private set; } = null!;

    public BuilderGridWall BuilderGridWall { get; private set; } = null!;

    public BuilderGridFurniture BuilderGridFurniture { get; private set; } = null!;

    public BuilderRoof Roof { get; private set; } = null!;

    /// <summary>
    /// Set only by ChangeBuilderMode, which compares against it to ignore repeated calls.
    /// </summary>
    public bool BuilderMode { get; private set; }

    internal BuilderCamera Camera { get; private set; } = null!;

    BuilderModel Model => LocationModel.Builder;

    /// <summary>
    /// Null when the player's character has no controller in the scene, so callers skip the
    /// animation then.
    /// </summary>
    CharacterAnimatorController? PlayerAnimator =>
        BattleController.Characters.GetValueOrDefault(BattleController.Character)?.AnimatorController;

    /// <summary>Call after the location has been generated.</summary>
    public void Init(BattleController battleController)
    {
        // Must come first, because LocationModel, Manager and Model all read through it.
        BattleController = battleController;
        // The floor grid precedes the other two, which are built on it.
        var floors = BuilderGridFoundation = UntilDisposed.Add(
            new BuilderGridFoundation(this, LocationModel.Description)
        );
        BuilderGridWall = UntilDisposed.Add(new BuilderGridWall(this, floors));
        BuilderGridFurniture = UntilDisposed.Add(new BuilderGridFurniture(this, floors));
        Roof = new BuilderRoof(
            BuilderGridWall,
            BuilderContainer.Roof,
            battleController.IsHome ? BuilderContainer.RoofTemplate : BuilderContainer.MappedRoofTemplate
        );
        // The area is two cells smaller than the grid on each axis. With 30 cells of 2 m it is 28
        // * 2 = 56 m, so the camera's focus can go 28 m either way from the origin.
        Camera = new BuilderCamera(
            battleController,
            new Vector2(floors.GridSizeX - 2, floors.GridSizeZ - 2) * floors.CellSize
        );
        CallInited();

        // Floors come first, because furniture stands on them.
        foreach (var building in (List<IBuilding>)[.. Model.Foundaments, .. Model.Walls, .. Model.Furnitures])
            ShowBuilding(building, building.X, building.Y);
        // Takes the dimensions of the floor grid, because IsBlocked looks up slots by cell
        // coordinates.
        LocationController.BlockedSlots.Init(floors.CellSize, floors.GridSizeX, floors.GridSizeZ);
        ShowRoof(!battleController.IsHome);

        // The Model property follows BattleController.Location. The local makes sure that the
        // handlers are later removed from the very model they were added to.
        var model = Model;
        model.OnAddFurniture += ShowBuilding;
        model.OnRemoveFurniture += OnRemoveFurniture;
        model.OnAddGradeBuilding += ShowBuilding;
        model.OnRemoveGradeBuilding += OnRemoveGradeBuilding;
        UntilDisposed.Add(() =>
        {
            model.OnAddFurniture -= ShowBuilding;
            model.OnRemoveFurniture -= OnRemoveFurniture;
            model.OnAddGradeBuilding -= ShowBuilding;
            model.OnRemoveGradeBuilding -= OnRemoveGradeBuilding;
        });
        // Set directly, because BuilderMode is already false and ChangeBuilderMode(false) would
        // return without doing anything.
        Manager.ModelView.BuilderModeModelView.SetBuilderMode(false);
    }

    public override void Dispose()
    {
        if (!InitedController)
            return;
        CallDispose();
        // The order matters. Leaving build mode may start a new leave delay, which is detached
        // afterwards, and base.Dispose comes last because leaving still uses the grids registered
        // in UntilDisposed.
        AnalyticsService.RunIsolated(
            () => ChangeBuilderMode(false),
            () => SetSheltered(false),
            DetachLeaveDelay,
            base.Dispose
        );
    }

    public void Update()
    {
        if (!InitedController)
            return;
        // Goes before the question below, so that Covers is asked after any update that a change
        // of walls has requested.
        Roof.Update();
        SetSheltered(Roof.Covers(BuilderGridFoundation.GetGridCellCoords(BattleController.Character.Position)));
        if (BuilderMode)
            Camera.Update(World.Time.Delta);
    }

    public void RaiseDust(Vector3 position)
    {
        // Without a dust effect both lines do nothing.
        BuilderContainer.Dust?.Transform.Position = position;
        BuilderContainer.Dust?.Play();
    }

    public void ShowRoof(bool show) => BuilderContainer.Roof.Active = show;

    /// <summary>Enters or leaves build mode. Either way, any move, draft and selection is dropped.</summary>
    public void ChangeBuilderMode(bool builderMode)
    {
        // Keeps the touch handler from being attached twice, and lets Dispose ask for false
        // whatever the mode.
        if (BuilderMode == builderMode)
            return;
        LogModeChange($"{builderMode} started");
        BuilderMode = builderMode;
        Manager.ModelView.BuilderModeModelView.SetBuilderMode(builderMode);
        Manager.InputController.InputContext.SetDisableBattleInput(builderMode);
        BattleController.BattleUiController.EnableUi(!builderMode);
        Camera.SetActive(builderMode);
        LogModeChange("camera changed");
        gridLines ??= BuilderContainer.CreateGridLines(Model.FoundamentGrid.SizeX, Model.FoundamentGrid.SizeY);
        gridLines.Active = builderMode;
        Tool.Reset();
        LogModeChange("deselect");
        // Matters when the player comes back before the delay has run out: its completion would
        // otherwise end the action stance in the middle of building.
        DetachLeaveDelay();
        if (builderMode)
        {
            Manager.ModelView.DialogsModel.HideAllOverlayDialogs();
            LogModeChange("before start build animation");
            PlayerAnimator?.Build();
            // Build mode opens with floors and walls selectable, as for category 0.
            ChangeCategorySelectable(structures: true, furniture: false);
            TouchController.OnSimpleTap += Tool.OnSimpleTap;
        }
        else
        {
            LogModeChange("DetachDelayBuilder completed");
            TouchController.OnSimpleTap -= Tool.OnSimpleTap;
            // Outside build mode everything is selectable again, whichever category was last
            // chosen.
            ChangeCategorySelectable(structures: true, furniture: true);
            LogModeChange("before stop build animation");
            PlayerAnimator?.StopBuild();
            // The delay is an action of the location, so none is added when the systems are not
            // working.
            if (BattleController.IsSystemsWorking)
                StartLeaveDelay();
        }
    }

    /// <param name="structureCategory">0 makes floors and walls selectable, 1 furniture.</param>
    public void ChangeStructureCategory(int structureCategory)
    {
        Tool.Reset();
        // Any value other than 0 and 1 leaves nothing selectable.
        ChangeCategorySelectable(structureCategory == 0, structureCategory == 1);
    }

    /// <summary>Returns null if the building is not shown.</summary>
    public BuilderStructureControllerBase? GetBuildingController(IBuilding? building) =>
        building is null
            ? null
            : LocationController.ObjectsCollection.MainControllers.GetValueOrDefault(building)
                as BuilderStructureControllerBase;

    /// <summary>
    /// Furniture and graded buildings have separate tables, both keyed by the id of the building's
    /// current description. After an upgrade, the same building therefore leads to the view of its
    /// new grade.
    /// </summary>
    public StructureView GetBuildingStructureView(IBuilding building) =>
        (building is IFurnitureBuilding ? Manager.References.FurnitureViews : Manager.References.GradesViews)[
            building.Description.Id
        ];

    /// <summary>
    /// A new structure type needs a branch here, or showing such a building fails.
    /// </summary>
    public BuilderGrid GetGrid(StructureType type) =>
        type switch
        {
            StructureType.Foundation => BuilderGridFoundation,
            StructureType.Wall => BuilderGridWall,
            StructureType.Furniture => BuilderGridFurniture,
            _ => throw new ArgumentOutOfRangeException(nameof(type)),
        };

    /// <summary>
    /// Creates the view only. It joins no grid and has no building yet, which is what a draft
    /// needs; AddStructure is what ties a view to a building and a cell.
    /// </summary>
    internal BuilderStructureControllerBase InstantiateStructure(StructureView view)
    {
        var template =
            World.Assets.Find<Template>(view.Template)
            ?? throw new InvalidOperationException($"Unknown structure template '{view.Template}'");
        var structure = template.Create<BuilderStructureControllerBase>(BuilderContainer.Structures);
        structure.Init(this, view);
        return structure;
    }

    /// <summary>A building whose view cannot be built is reported and left out; it stays in the model.</summary>
    internal void ShowBuilding(IBuilding building, int x, int y)
    {
        try
        {
            var view = GetBuildingStructureView(building);
            var grid = GetGrid(view.StructureType);
            var cell = grid.FromModel(x, y);
            // Only furniture carries a rotation; floors and walls are added with index 0.
            grid.AddStructure(building, view, cell, (building as IFurnitureBuilding)?.Rotation ?? 0);
            UpdateSurroundings(view, cell, isAdded: true);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"Cannot show the building '{building.Description.Id}'");
        }
    }

    /// <summary>
    /// Removes the view and leaves the model alone. An empty cell is ignored, so a second call for
    /// the same removal does no harm.
    /// </summary>
    internal void DestroyBuilding(BuilderGrid grid, BuilderCellCoords cell, bool useSfx)
    {
        if (grid.GetBuilderStructure(cell) is not { } structure)
            return;
        // The tool lets go of the structure while it still exists. The local then supplies the
        // view for the update after the removal.
        Tool.Release(structure);
        grid.RemoveStructure(cell, useSfx);
        UpdateSurroundings(structure.StructureView, cell, isAdded: false);
    }

    /// <summary>Updates the roof or the vegetation after a structure has come or gone.</summary>
    internal void UpdateSurroundings(StructureView view, BuilderCellCoords anchor, bool isAdded)
    {
        // Walls affect only the roof, and floors and furniture only the vegetation.
        if (view.StructureType == StructureType.Wall)
        {
            Roof.RequestUpdate();
            return;
        }
        var footprint = GetFootprint(view, anchor).ToList();
        foreach (var bush in LocationController.ObjectsCollection.LocationBushes.Values)
        {
            // A bush comes back only when none of its cells is covered. If it reaches over cells 3
            // and 4 and the floor on 3 goes, a floor on 4 keeps it hidden. IsCovered reads the
            // model, so a building must have left the model before its view is removed.
            var cells = GetCellsUnder(bush);
            // Only home has an occupancy grid; elsewhere every cell reads as free.
            if (cells.Any(footprint.Contains))
                bush.Object.Active = !isAdded && !cells.Any(IsCovered);
        }
        foreach (var cell in footprint)
            FlexGrass(cell, flex: isAdded);
    }

    /// <summary>Returns all cells that a bush reaches into, because it would hide what stands there.</summary>
    IEnumerable<BuilderCellCoords> GetCellsUnder(LocationBushController bush)
    {
        // Both ends are included: bounds from cell (3, 7) to cell (4, 7) give two cells, and a
        // bush within one cell gives just that one.
        var bounds = bush.Container.Collider.Bounds;
        var (from, to) = (
            BuilderGridFoundation.GetGridCellCoords(bounds.Min),
            BuilderGridFoundation.GetGridCellCoords(bounds.Max)
        );
        for (var x = from.X; x <= to.X; x++)
        for (var z = from.Z; z <= to.Z; z++)
            yield return new BuilderCellCoords(x, z);
    }

    /// <summary>
    /// Returns the cells that a structure takes up, counted from the anchor towards higher x and z.
    /// Rotation plays no part: furniture of 2 by 1 at (4, 6) covers (4, 6) and (5, 6).
    /// </summary>
    internal IEnumerable<BuilderCellCoords> GetFootprint(StructureView view, BuilderCellCoords anchor)
    {
        // Floors and walls have no furniture description and count as one cell.
        var furniture = view.StructureType == StructureType.Furniture ? GetFurniture(view) : null;
        for (var x = 0; x < (furniture?.SizeX ?? 1); x++)
        for (var z = 0; z < (furniture?.SizeZ ?? 1); z++)
            yield return anchor.Shifted(x, z);
    }

    /// <summary>Checks whether a tree, rock or other object of the location stands in the way.</summary>
    internal bool IsBlocked(StructureView view, BuilderCellCoords anchor) =>
        GetFootprint(view, anchor).Any(cell => LocationController.BlockedSlots.CheckSlot(cell.X, cell.Z));

    internal FurnitureBuildingDescription GetFurniture(StructureView view) =>
        Manager.References.BuilderFurnitures[view.BaseStucture];

    static void LogModeChange(string step) =>
        AnalyticsService.TrackClientLog($"BuilderController::ChangeBuilderMode: {step}");

    void ChangeCategorySelectable(bool structures, bool furniture)
    {
        BuilderGridFoundation.Selectable(structures);
        BuilderGridWall.Selectable(structures);
        BuilderGridFurniture.Selectable(furniture);
    }

    /// <summary>
    /// The event brings a description and a place but no building, so the view is found by its
    /// cell.
    /// </summary>
    void OnRemoveFurniture(FurnitureBuildingDescription description, int x, int y, bool useSfx) =>
        DestroyBuilding(BuilderGridFurniture, BuilderGridFurniture.FromModel(x, y), useSfx);

    /// <summary>
    /// Floors and walls arrive through the same event and type, so the building's view tells which
    /// grid to use. A building that was never shown is ignored.
    /// </summary>
    void OnRemoveGradeBuilding(GradeableBuilding building, int x, int y, bool useSfx)
    {
        if (GetBuildingController(building) is not { } structure)
            return;
        var grid = GetGrid(structure.StructureView.StructureType);
        DestroyBuilding(grid, grid.FromModel(x, y), useSfx);
    }

    /// <summary>
    /// Walls do not count as cover; only floors and furniture keep a bush hidden.
    /// </summary>
    bool IsCovered(BuilderCellCoords cell)
    {
        var (x, y) = BuilderGridFoundation.ToModel(cell);
        return Model.FoundamentGrid[x, y] is not null || Model.FurnitureGrid[x, y] is not null;
    }

    /// <summary>
    /// The square is centred on the cell and overlaps its neighbours. With cells of 2 m the side is
    /// 1.2 * 2 = 2.4 m, which is 0.2 m beyond each edge; a centre at x = 10 gives a start at 8.8.
    /// </summary>
    void FlexGrass(BuilderCellCoords cell, bool flex)
    {
        var (center, side) = (
            BuilderGridFoundation.GetGridCellPosition(cell),
            GrassZone * BuilderGridFoundation.CellSize
        );
        LocationController.FlexGrass(new GroundRect(center.X - side / 2, center.Z - side / 2, side, side), flex);
    }

    /// <summary>Sets the state that protects the player from the cold in a closed room, even while its roof is hidden.</summary>
    void SetSheltered(bool isSheltered)
    {
        // Update comes here every frame, mostly with an unchanged value, so switching the state
        // must tolerate repetition. Dispose passes false so that the state does not outlast the
        // location.
        var states = BattleController.Character.States;
        if (isSheltered)
            states.Activate(StateIds.Sheltered);
        else
            states.Deactivate(StateIds.Sheltered);
    }

    /// <summary>Keeps the player in place while the plan is put away.</summary>
    void StartLeaveDelay()
    {
        // Without the action nothing would ever complete, so the stance is ended at once.
        if (!Manager.References.LocationActions.ContainsKey(LeaveDelayActionId))
        {
            AnalyticsService.TrackClientError("BuilderController::ChangeBuilderMode: delay builder not found");
            PlayerAnimator?.StopActionStance();
            return;
        }
        LogModeChange("delay builder found");
        leaveDelay = BattleController.BattleContext.BuildAction(LeaveDelayActionId, BattleController.Character);
        // Attached before the action is added, so that its completion cannot be missed.
        leaveDelay.OnComplete += OnLeaveDelayComplete;
        LocationModel.Actions.AddAction(leaveDelay);
    }

    void OnLeaveDelayComplete(ILocationAction action)
    {
        DetachLeaveDelay();
        PlayerAnimator?.StopActionStance();
    }

    /// <summary>
    /// Only stops listening: the action itself stays with the location and runs on. Does nothing
    /// when no delay is awaited.
    /// </summary>
    void DetachLeaveDelay()
    {
        leaveDelay?.OnComplete -= OnLeaveDelayComplete;
        leaveDelay = null;
    }
}
