using System.Numerics;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Client.Ui.Hud.Builder;

/// <summary>Builds the draft and starts the next one, or puts moved furniture down.</summary>
public sealed class OkBuildButton()
    : BuildButtonController(BuildButtons.Build, BuildButtons.ItemPlace, BuildButtons.ItemMove)
{
    /// <summary>Named only while the draft fits, so that guidance never asks for what will be refused.</summary>
    public UiAssistTarget FittingTarget { get; set; } = null!;

    /// <summary>Also named after the draft's place, so that guidance can ask for confirmation in the right one only.</summary>
    public UiAssistTarget PlaceTarget { get; set; } = null!;

    public override string KeyId => "submit_button";

    protected override void OnAttach()
    {
        var fits = Tool.IsDraftAvailable;
        FittingTarget.SetUiTargetId(fits ? "ui_builder_confirm_button" : "");
        PlaceTarget.SetUiTargetId(fits ? GetPlaceTargetId() : "");
    }

    protected override void OnClick()
    {
        var (view, place) = (Structure.StructureView, Structure.Transform.Position);
        if (Owner.Mode == BuildButtons.Build)
            Build(view, place);
        else if (Owner.Mode == BuildButtons.ItemPlace)
            Place(view, place);
        else
            Move(view, place);
    }

    string GetPlaceTargetId()
    {
        var builder = Battle.BuilderController;
        var type = Structure.StructureView.StructureType;
        if (type == StructureType.Wall)
        {
            var (x, y) = builder.BuilderGridWall.ToModel(Tool.CurrentCell);
            return $"ui_builder_confirm_wall_{x}_{y}";
        }
        var isOnFloor =
            type == StructureType.Furniture && builder.BuilderGridFoundation.Grid.ContainsKey(Tool.CurrentCell);
        return isOnFloor ? "ui_builder_confirm_on_floor" : "";
    }

    void ShowBuilt(StructureView view, Vector3 place)
    {
        PlayRandom(view.BuildSound);
        Battle.BuilderController.RaiseDust(place);
    }

    void Build(StructureView view, Vector3 place)
    {
        var result = Tool.TryCompleteBuildingInModel(view, out var building, checkOnly: false);
        if (result != ECheckBuilding.OK)
        {
            Refuse(result == ECheckBuilding.ERROR_PRICE ? NotEnoughMaterials : Tool.GetDraftRefusal());
            return;
        }
        Analytics.SendBuilderPlace(building!.GradeableBuildingDescription.Id, CategoryOf(view), building.GradeIndex);
        // The piece that completes a task is the last: another click must not waste materials.
        if (Manager.CountTasks())
            ResetPanel();
        else
            Tool.StartBuilding(view, firstTime: false);
        ShowBuilt(view, place);
        if (view.StructureType == StructureType.Wall)
            Analytics.SendBuildingBuildWall();
        else
            Analytics.SendBuildingBuildFoundation();
    }

    void Place(StructureView view, Vector3 place)
    {
        if (
            Tool.TryCompleteFurnitureBuildingInModel(out var building, checkOnly: false) != ECheckPlaceFurnitureState.OK
        )
        {
            Refuse(Tool.GetDraftRefusal());
            return;
        }
        Analytics.SendBuilderPlace(building!.Description.Id, building.Description.Type, 0);
        if (building.Description.BuildPrice.Check(Manager.Player!, Arguments.None))
            Tool.StartBuilding(view, firstTime: false);
        ShowBuilt(view, place);
        Analytics.SendBuildingPlaceFurniture();
    }

    void Move(StructureView view, Vector3 place)
    {
        if (!Tool.TryCompleteFurnitureTranslateInModel(checkOnly: false))
        {
            Refuse(Tool.GetDraftRefusal());
            return;
        }
        ShowBuilt(view, place);
    }
}

public sealed class CancelBuildButton()
    : BuildButtonController(BuildButtons.Build, BuildButtons.ItemPlace, BuildButtons.ItemMove)
{
    public override string KeyId => "cancel_button";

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
    public override string KeyId => "sync_spell_button_1";

    protected override void OnClick()
    {
        PlayClick();
        Tool.RotateBuilding();
    }
}
