using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Play;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Builder;

public sealed class BuilderUiContainer : Component
{
    public required SceneObject RootGo { get; init; }

    public required Button CloseButton { get; init; }

    public required BuilderTabController BuildTab { get; init; }

    public required BuilderTabController InventoryTab { get; init; }

    public required RoofButtonController RoofButtonController { get; init; }

    public required AlphaAnimation NotifyAnimation { get; init; }

    public required CustomText Notify { get; init; }

    /// <summary>Key caps, shown only when a keyboard is in use.</summary>
    public required List<SceneObject> KeyTips { get; init; }
}

/// <summary>The panel that replaces the play HUD in build mode.</summary>
public sealed class BuilderUiController : ControllerBase
{
    const string CloseRewardId = "builder_close_reward";

    GameManager manager = null!;
    BattleController battle = null!;

    public required BuilderUiContainer Container { get; init; }

    public BuilderTabController? CurrentTab { get; private set; }

    BuilderController Builder => battle.BuilderController;

    /// <summary>False while a modal dialog, which needs the same keys, is open.</summary>
    internal bool TakesKeys => Builder.BuilderMode && manager.ModelView.DialogsModel.CurrentOverlayDialogs.Count == 0;

    InputContext Input => manager.InputController.InputContext;

    public void Init(GameManager gameManager, BattleController battleController)
    {
        (manager, battle) = (gameManager, battleController);
        UntilDisposed.Add(Container.BuildTab).Init(manager, battle, this);
        UntilDisposed.Add(Container.InventoryTab).Init(manager, battle, this);
        UntilDisposed.Add(Container.RoofButtonController).Init(Builder);

        var mode = manager.ModelView.BuilderModeModelView;
        mode.OnCloseBuilderMode += Close;
        UntilDisposed.Add(() => mode.OnCloseBuilderMode -= Close);
        UntilDisposed.OnClick(Container.CloseButton, Close);
        UntilDisposed.OnKey(Input.Cancel, OnCancel);
        UntilDisposed.OnKey(Input.SubmitButtonDown, OnSubmit);
        UntilDisposed.OnKey(Input.TabulateButtonClick, OnTabulate);
    }

    /// <summary>
    /// Stops whatever the character is doing and enters build mode. A building lesson begins at the place that it marks, wherever
    /// the player stands.
    /// </summary>
    public void Open()
    {
        var isLesson = manager.UiAssistHighlighter.ActiveTarget?.Id == "ui_hud_build_button";
        var site = isLesson ? battle.QuestAssistView.MarkedPoint : null;
        var states = battle.Character.States;
        states.Activate(StateIds.CancelAction);
        states.Activate(StateIds.DisableActions);
        states.Deactivate(StateIds.Stealth);
        battle.BattleUiModelView.UiSelection.Item = UiState.Builder;
        Builder.ChangeBuilderMode(true);
        if (site is { } point)
            Builder.Camera.Focus(point);
    }

    public void Close()
    {
        manager.PlaySound(UiSounds.Click);
        battle.BattleUiModelView.UiSelection.Item = UiState.Main;
        Builder.ChangeBuilderMode(false);
        if (manager.References.Rewards.TryGetValue(CloseRewardId, out var reward))
            reward.Award(manager.Player!);
    }

    /// <summary>Shows or hides the panel. It always opens on the build tab.</summary>
    public void Enable(bool isOpen)
    {
        Container.RootGo.Active = isOpen;
        if (!battle.IsHome)
            return;
        if (!isOpen)
        {
            SelectTab(null);
            Builder.ShowRoof(false);
            return;
        }
        foreach (var tip in Container.KeyTips)
            tip.Active = manager.InputController.KeyboardEnabled;
        Container.NotifyAnimation.Stop();
        Container.NotifyAnimation.SetAlpha(0);
        SelectTab(Container.BuildTab);
        Container.RoofButtonController.UpdateState();
        manager.AnalyticsManager.SendOpenBuildingWindow();
    }

    /// <summary>Starts placing the furniture in an inventory cell.</summary>
    public void SetEnableInventory(IInventoryCell cell)
    {
        SelectTab(Container.InventoryTab);
        Container.InventoryTab.Panel.SetCell(cell);
    }

    /// <summary>Clears the current tab's selection.</summary>
    public void Reset() => CurrentTab?.Panel.ResetSelection();

    internal void SelectTab(BuilderTabController? tab)
    {
        CurrentTab?.SetActive(false);
        CurrentTab = tab;
        tab?.SetActive(true);
    }

    /// <summary>Dropped while there is a draft, which has its own tooltip, or while the last notice still shows.</summary>
    internal void Notify(string term)
    {
        if (term == "" || Builder.Tool.HasDraft || Container.NotifyAnimation.IsPlaying)
            return;
        Container.Notify.Text = World.Texts.Translate(term);
        Container.NotifyAnimation.Play(immediately: false);
    }

    void OnCancel(PointerEvent? pointer)
    {
        if (!TakesKeys || Input.IsSubmitCommited)
            return;
        Input.CommitSubmit();
        Close();
    }

    /// <summary>With a structure selected, submit ends only the selection.</summary>
    void OnSubmit(PointerEvent? pointer)
    {
        if (!TakesKeys || Input.IsSubmitCommited || Builder.Tool.SelectedStructure is null)
        {
            OnCancel(pointer);
            return;
        }
        Input.CommitSubmit();
        Builder.Tool.DeselectStructure();
    }

    void OnTabulate(PointerEvent? pointer)
    {
        if (TakesKeys)
            (CurrentTab == Container.BuildTab ? Container.InventoryTab : Container.BuildTab).Button.Click();
    }
}

/// <summary>A tab of the builder panel.</summary>
public sealed class BuilderTabController : ControllerBase
{
    GameManager manager = null!;
    BuilderController builder = null!;
    BuilderUiController owner = null!;

    public required Button Button { get; init; }

    public required StateElementBase Highlight { get; init; }

    public required BuilderPanelController Panel { get; init; }

    public void Init(GameManager gameManager, BattleController battle, BuilderUiController builderUi)
    {
        (manager, builder, owner) = (gameManager, battle.BuilderController, builderUi);
        UntilDisposed.OnClick(Button, OnClick);
        UntilDisposed.Add(Panel).Init(manager, battle, owner);
        SetActive(false);
    }

    internal void SetActive(bool isActive)
    {
        Highlight.SetState(isActive ? "Show" : "Hide");
        Panel.SetActive(isActive);
        if (isActive)
            builder.ChangeStructureCategory(Panel.StructureCategory);
    }

    void OnClick()
    {
        manager.PlaySound(UiSounds.Click);
        if (owner.CurrentTab != this)
            owner.SelectTab(this);
    }
}

/// <summary>Shows or hides the roofs in build mode. The choice lasts as long as the scene.</summary>
public sealed class RoofButtonController : ControllerBase
{
    BuilderController builder = null!;

    public required Button Button { get; init; }

    public required Image StateIcon { get; init; }

    public required Sprite VisibleSprite { get; init; }

    public required Sprite InvisibleSprite { get; init; }

    public bool IsVisible { get; private set; }

    public void Init(BuilderController builderController)
    {
        builder = builderController;
        UntilDisposed.OnClick(Button, OnClick);
        builder.Tool.ShowButtons += UncoverFurniture;
        UntilDisposed.Add(() => builder.Tool.ShowButtons -= UncoverFurniture);
    }

    public void UpdateState()
    {
        StateIcon.Sprite = IsVisible ? VisibleSprite : InvisibleSprite;
        builder.ShowRoof(IsVisible);
    }

    void UncoverFurniture(BuilderStructureControllerBase structure, BuildButtons mode)
    {
        if (IsVisible && structure.StructureView.StructureType == StructureType.Furniture)
            ChangeState();
    }

    void OnClick()
    {
        GameManager.Instance?.PlaySound(UiSounds.Click);
        ChangeState();
    }

    void ChangeState()
    {
        IsVisible = !IsVisible;
        UpdateState();
    }
}
