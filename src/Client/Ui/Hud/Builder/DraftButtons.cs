using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Client.Ui.Hud.Builder;

/// <summary>Builds the draft and starts the next one, or puts moved furniture down.</summary>
public sealed class OkBuildButton()
    : BuildButtonController(BuildButtons.Build, BuildButtons.ItemPlace, BuildButtons.ItemMove)
{
    /// <summary>Named after a wall draft's cell, so that guidance can ask for confirmation in the right place only.</summary>
    public UiAssistTarget WallTarget { get; set; } = null!;

    protected override void OnAttach()
    {
        var (x, y) = Battle.BuilderController.BuilderGridWall.ToModel(Tool.CurrentCell);
        var isWall = Structure.StructureView.StructureType == StructureType.Wall;
        WallTarget.SetUiTargetId(isWall ? $"ui_builder_confirm_wall_{x}_{y}" : "");
    }

    protected override void OnClick()
    {
        var view = Structure.StructureView;
        if (Owner.Mode == BuildButtons.Build)
            Build(view);
        else if (Owner.Mode == BuildButtons.ItemPlace)
            Place(view);
        else
            Move(view);
    }

    void Build(StructureView view)
    {
        var result = Tool.TryCompleteBuildingInModel(view, out var building, checkOnly: false);
        if (result != ECheckBuilding.OK)
        {
            Refuse(result == ECheckBuilding.ERROR_PRICE ? NotEnoughMaterials : Tool.GetDraftRefusal());
            return;
        }
        Analytics.SendBuilderPlace(building!.GradeableBuildingDescription.Id, CategoryOf(view), building.GradeIndex);
        Tool.StartBuilding(view, firstTime: false);
        PlayRandom(view.BuildSound);
        if (view.StructureType == StructureType.Wall)
            Analytics.SendBuildingBuildWall();
        else
            Analytics.SendBuildingBuildFoundation();
    }

    void Place(StructureView view)
    {
        var result = Tool.TryCompleteFurnitureBuildingInModel(out var building, checkOnly: false);
        if (result != ECheckPlaceFurnitureState.OK)
        {
            Refuse(result == ECheckPlaceFurnitureState.ERROR_LIMIT ? view.MaxCountString : Tool.GetDraftRefusal());
            return;
        }
        Analytics.SendBuilderPlace(building!.Description.Id, building.Description.Type, 0);
        if (building.Description.BuildPrice.Check(Manager.Player!, Arguments.None))
            Tool.StartBuilding(view, firstTime: false);
        PlayRandom(view.BuildSound);
        Analytics.SendBuildingPlaceFurniture();
    }

    void Move(StructureView view)
    {
        if (!Tool.TryCompleteFurnitureTranslateInModel(checkOnly: false))
        {
            Refuse(Tool.GetDraftRefusal());
            return;
        }
        PlayRandom(view.BuildSound);
    }
}

public sealed class CancelBuildButton()
    : BuildButtonController(BuildButtons.Build, BuildButtons.ItemPlace, BuildButtons.ItemMove)
{
    protected override void OnClick()
    {
        PlayClick();
        if (Owner.Mode == BuildButtons.ItemMove)
        {
            Tool.CancelMoving();
            return;
        }
        Tool.DestroyDraft();
        ResetPanel();
    }
}

public sealed class RotateBuildButton()
    : BuildButtonController(BuildButtons.ItemPlace, BuildButtons.ItemEdit, BuildButtons.ItemMove)
{
    protected override void OnClick()
    {
        PlayClick();
        Tool.RotateBuilding();
    }
}
