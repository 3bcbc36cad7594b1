using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Builder;

/// <summary>
/// The buttons and the tooltip that float below the draft or the selected structure, or above it where the palette leaves no room.
/// </summary>
public sealed class BuildButtonsController : ControllerBase, ILateUpdate
{
    /// <summary>Space between the buttons and the panels or edges around them.</summary>
    const float Margin = 16;

    /// <summary>Room for the hint and the buttons at the upper edge of the screen.</summary>
    const float TopMargin = 120;

    BuilderTool tool = null!;
    BattleUiContainer hud = null!;

    public required SceneObject RootGo { get; init; }

    public required FollowUi FollowUi { get; init; }

    /// <summary>Holds the buttons and the tooltip.</summary>
    public required RectTransform Area { get; init; }

    /// <summary>Distance of the area from the middle of the structure.</summary>
    public required float Clearance { get; init; }

    public required SceneObject TooltipGo { get; init; }

    public required CustomText TooltipLabel { get; init; }

    public required List<BuildButtonController> Buttons { get; init; }

    public BuildButtons Mode { get; private set; }

    /// <summary>The structure that the buttons were last shown for.</summary>
    public BuilderStructureControllerBase Structure { get; private set; } = null!;

    public void Init(GameManager manager, BattleController battle)
    {
        if (InitedController)
            return;
        hud = battle.BattleUiController.Container;
        foreach (var button in Buttons)
            UntilDisposed.Add(button).Init(manager, battle, this);
        UntilDisposed.Add(FollowUi).Init(battle.BattleUiController.MainCamera);
        tool = battle.BuilderController.Tool;
        tool.ShowButtons += Show;
        UntilDisposed.Add(() => tool.ShowButtons -= Show);
        tool.HideButtons += Hide;
        UntilDisposed.Add(() => tool.HideButtons -= Hide);
        tool.MoveRefused += ShowTooltip;
        UntilDisposed.Add(() => tool.MoveRefused -= ShowTooltip);
        CallInited();
    }

    public void LateUpdate()
    {
        if (!RootGo.Active)
            return;
        // Its own late update comes after this one.
        FollowUi.LateUpdate();
        var (structure, free) = (RootGo.Transform.Position.AsVector2(), FindFreeArea());
        var size = WidgetBox.Of(Area).Size;
        if (TooltipGo.Active)
            size.X = Math.Max(size.X, WidgetBox.Of(TooltipGo.Rect).Size.X);
        var distance = new Vector2(0, Clearance * RootGo.Transform.WorldScale.Y + size.Y / 2);
        var center = structure - distance;
        if (center.Y - size.Y / 2 < free.Min.Y)
            center = structure + distance;
        center = Vector2.Max(free.Min + size / 2, Vector2.Min(center, free.Max - size / 2));
        Area.Position = new Vector3(center, 0);
    }

    /// <param name="term">Null or empty hides the tooltip.</param>
    internal void ShowTooltip(string? term) => ShowText(string.IsNullOrEmpty(term) ? "" : World.Texts.Translate(term));

    internal void ShowText(string text) => (TooltipGo.Active, TooltipLabel.Text) = (text != "", text);

    void Show(BuilderStructureControllerBase structure, BuildButtons mode)
    {
        (Structure, Mode) = (structure, mode);
        RootGo.Active = true;
        FollowUi.Follow(structure.Transform, 0);
        foreach (var button in Buttons)
            button.UpdateState();
        if (mode is BuildButtons.ItemEdit or BuildButtons.BuildingEdit)
        {
            ShowSelection(structure);
            return;
        }
        ShowTooltip(
            mode switch
            {
                _ when tool.IsDraftAvailable => null,
                BuildButtons.Build
                    when tool.TryCompleteBuildingInModel(structure.StructureView, out _, checkOnly: true)
                        == ECheckBuilding.ERROR_PRICE => "build_button_not_enough_materials",
                _ => tool.GetDraftRefusal(),
            }
        );
    }

    /// <summary>Returns the part of the screen between the palette, the task list and the buttons at the top.</summary>
    WidgetBox FindFreeArea()
    {
        var min = World.Interface.ScreenToWorld(default).AsVector2();
        var max = World.Interface.ScreenToWorld(World.Screen.Size).AsVector2();
        min.Y = WidgetBox.Of(hud.BuilderUiController.Container.BuildTab.Object.Rect).Max.Y;
        if (hud.QuestPanelView.QuestListRoot is { ActiveInHierarchy: true } tasks)
            min.X = Math.Max(min.X, WidgetBox.Of(tasks.Rect).Max.X);
        return new(min + new Vector2(Margin), max - new Vector2(Margin, TopMargin));
    }

    /// <summary>Names the structure, followed by its damage or the rule for its next grade.</summary>
    void ShowSelection(BuilderStructureControllerBase structure)
    {
        var name = World.Texts.Translate(structure.StructureView.Name);
        var next = structure.GetNextStructureView();
        var hint =
            next is not null
            && structure.Building is { IsBroken: false } building
            && building.Health < building.Description.Health
                ? World.Texts.Translate("ui_builder_damaged", building.Health, building.Description.Health)
            : string.IsNullOrEmpty(next?.RequirementString) ? ""
            : World.Texts.Translate(next.RequirementString);
        ShowText(hint == "" ? name : $"{name}  ·  {hint}");
    }

    void Hide()
    {
        RootGo.Active = false;
        FollowUi.Stop();
        ShowTooltip(null);
    }
}

/// <summary>Base class of the build buttons. While one is offered, its key presses it.</summary>
/// <param name="modes">The modes in which the button is offered.</param>
public abstract class BuildButtonController(params BuildButtons[] modes) : ControllerBase
{
    internal const string NotEnoughMaterials = "build_button_not_enough_materials";

    public Button Button { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    /// <summary>The key binding; empty for none.</summary>
    public virtual string KeyId => "";

    protected GameManager Manager { get; private set; } = null!;

    protected BattleController Battle { get; private set; } = null!;

    protected BuildButtonsController Owner { get; private set; } = null!;

    protected BuilderTool Tool => Battle.BuilderController.Tool;

    protected AnalyticsManager Analytics => Manager.AnalyticsManager;

    protected BuilderStructureControllerBase Structure => Owner.Structure;

    BuilderUiController Panel => Battle.BattleUiController.Container.BuilderUiController;

    public void Init(GameManager manager, BattleController battle, BuildButtonsController owner)
    {
        (Manager, Battle, Owner) = (manager, battle, owner);
        UntilDisposed.OnClick(Button, OnClick);
        var binding = manager.InputController.InputSource.GetBindingInfo(KeyId);
        UntilDisposed.OnKey(binding.ButtonDownEventSource ?? binding.ButtonUpEventSource, OnKey);
        CallInited();
    }

    internal void UpdateState()
    {
        Object.Active = modes.Contains(Owner.Mode) && Check();
        if (Object.Active)
            OnAttach();
    }

    /// <summary>The structure's category in analytics events.</summary>
    protected static string CategoryOf(StructureView view) =>
        view.StructureType == StructureType.Wall ? "wall" : "foundation";

    protected virtual bool Check() => true;

    /// <summary>Called whenever the button is offered.</summary>
    protected virtual void OnAttach() { }

    protected abstract void OnClick();

    protected void PlayClick() => Manager.PlaySound(UiSounds.Click);

    protected void PlayRandom(List<string> sounds)
    {
        if (sounds.Count > 0)
            Manager.PlaySound(sounds.Random(RandomSource.Cosmetic));
    }

    protected void Refuse(string term)
    {
        PlayClick();
        Owner.ShowTooltip(term);
    }

    protected void ResetPanel() => Panel.Reset();

    /// <summary>Claims the press, which would otherwise also end build mode.</summary>
    void OnKey(PointerEvent? pointer)
    {
        var input = Manager.InputController.InputContext;
        if (!IsOn || !Panel.TakesKeys || input.IsSubmitCommited)
            return;
        input.CommitSubmit();
        Button.Click();
    }
}
