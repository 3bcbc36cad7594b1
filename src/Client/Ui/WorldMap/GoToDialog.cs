/*
 * Describes a map location and shows either the ways to travel there or what stands in the way.
 * SetValues checks the requirements, takes the view node that belongs to the resulting reason, and
 * has the factory build the state that the node's "type" names, from the names listed in
 * GoToStateTypes. That state fills the lower part of the dialog and notes in its Cleanup what must
 * be undone. The dialog owns the state and disposes it before showing another location, on hiding
 * and on its own disposal.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.WorldMap;

/// <summary>Describes a map location, and offers the ways to travel there or says why the player cannot.</summary>
public sealed class GoToDialog : ModalDialogController
{
    /// <summary>
    /// The content view that has a node for each outcome of the requirement check, with the state's
    /// type and the text terms that the state reads.
    /// </summary>
    const string RequirementsViewId = "global_map_location_requirements";

    /// <summary>
    /// Null while no location is described.
    /// </summary>
    GoToLocationViewStateBase? state;

    public Image Image { get; set; } = null!;

    public CustomText CaptionLabel { get; set; } = null!;

    public CustomText DescriptionText { get; set; } = null!;

    /// <summary>Says why the guidance leads here and not to the task.</summary>
    public CustomText DetourHint { get; set; } = null!;

    public LocationStatsController Stats { get; set; } = null!;

    /// <summary>Holds the travel choices.</summary>
    public SceneObject AvailablePanel { get; set; } = null!;

    public List<MovementControllerBase> MovementControllers { get; set; } = [];

    public Button RunButton { get; set; } = null!;

    public SceneObject AccessDeniedGo { get; set; } = null!;

    /// <summary>Shows the way to the missing requirement.</summary>
    public Button RequiredButton { get; set; } = null!;

    public CustomText RequiredButtonLabel { get; set; } = null!;

    public Button CloseButton { get; set; } = null!;

    /// <summary>
    /// Submitting presses whichever button can be used now, travel before requirement. Null means
    /// that neither can.
    /// </summary>
    protected override Action? SubmitAction =>
        RunButton.IsUsable ? RunButton.Click
        : RequiredButton.IsUsable ? RequiredButton.Click
        : null;

    public void SetValues(GlobalMapLocationDescription location)
    {
        var (player, references) = (Manager.Player!, Manager.References);
        // Looked up under the map that the player is on, so the location has to belong to that
        // map.
        var view = references.GlobalMapsView[player.GlobalMapMovement.GlobalMapDescription.Id].Locations[location.Id];
        Stats.Setup(references, view.Stats);
        CaptionLabel.Text = view.GetDisplayName(player);
        Image.Sprite = Manager.LoadManager.GetSprite(view.LargeIcon);

        // The returned result is not needed: the reason alone selects the node, and the state for
        // an allowed trip is reached through a node as well.
        location.Requirements.Check(player, Arguments.None, out var reason);
        var node = references.ContentViews[RequirementsViewId].ParamsNode.GetNode(reason);
        // Must happen before the next state's Init, because the states share the dialog's
        // controls: the old click handler has to leave RequiredButton, and the movement choices
        // have to be released before they are initialised again.
        state?.Dispose();
        // Each state turns on only its own part and hides none, so all three start hidden.
        AvailablePanel.Active = AccessDeniedGo.Active = RequiredButton.Object.Active = false;
        state = FactoryManager.Factory.Build<GoToLocationViewStateBase>(node.GetString("type"), Manager, this);
        state.Init(location, view, node);
        // Has to follow the state's Init, which overwrites the description; the bag notice goes in
        // front of that text.
        if (Manager.LocationsManager.GlobalMap.HasLostBag(player, location))
            DescriptionText.Text = $"{World.Texts.Translate("ui_map_bag")}\n{DescriptionText.Text}";
        var point = Manager.MapAssistRegistry.Find(location.Id);
        // The null test matters: a location without a point would otherwise match when there is no
        // active target either, since null equals null.
        var isGuided = point is not null && point == Manager.MapAssistHighlighter.ActiveTarget;
        var detour = isGuided ? Manager.QuestAssistService?.Reason : null;
        DetourHint.Object.Active = detour is not null;
        DetourHint.Text = detour?.Translate(World.Texts) ?? "";
        Manager.AnalyticsManager.SendOpenGoToWindow(view.AnalyticsId);
    }

    protected override void OnInit() => UntilDisposed.OnClick(CloseButton, CallCancelButtonClick);

    /// <summary>
    /// Hides directly, whereas the close button goes through the cancel click.
    /// </summary>
    protected override void OnNativeReturn() => Hide();

    /// <summary>
    /// Can run twice, as disposal calls it again after a hide; the second time there is no state
    /// left to dispose.
    /// </summary>
    protected override void OnHide()
    {
        state?.Dispose();
        state = null;
    }

    protected override void OnDispose() => OnHide();
}

/// <summary>The lower part of the trip dialog, chosen by the first requirement of the location that fails.</summary>
public abstract class GoToLocationViewStateBase(GameManager manager, GoToDialog dialog) : IDisposable
{
    protected GameManager Manager => manager;

    protected GoToDialog Dialog => dialog;

    /// <summary>
    /// Takes whatever lasts beyond Init, such as a click handler or an initialised movement choice,
    /// and is emptied by Dispose.
    /// </summary>
    protected Cleanup Cleanup { get; } = new();

    /// <summary>
    /// Runs when the dialog has hidden its three optional parts. An implementation shows the one it
    /// needs and sets the description text, which is not cleared beforehand.
    /// </summary>
    public abstract void Init(
        GlobalMapLocationDescription location,
        GlobalMapLocationViewDescription view,
        DataNode node
    );

    public void Dispose() => Cleanup.Dispose();
}

/// <summary>
/// Shows the travel choices and does not read the node. The location's own description is used if
/// there is one; null or an empty term falls back to the general text.
/// </summary>
public sealed class AvailableGoToState(GameManager manager, GoToDialog dialog)
    : GoToLocationViewStateBase(manager, dialog)
{
    public override void Init(
        GlobalMapLocationDescription location,
        GlobalMapLocationViewDescription view,
        DataNode node
    )
    {
        Dialog.AvailablePanel.Active = true;
        Dialog.DescriptionText.Text = TextHelper.Translate(
            view.CustomDescriptionText is { Length: > 0 } term ? term : "ui_go_to_dialog_speed_mode_label"
        );
        // The choices belong to the dialog and are reused, so each is disposed with this state.
        // Dialog.Hide is passed in so that a choice can close the dialog.
        foreach (var choice in Dialog.MovementControllers)
            Cleanup.Add(choice).Init(Manager, location, Dialog.Hide);
    }
}

/// <summary>Gives the reason; "{0}" in it is the required level.</summary>
public sealed class DeniedGoToState(GameManager manager, GoToDialog dialog) : GoToLocationViewStateBase(manager, dialog)
{
    public override void Init(
        GlobalMapLocationDescription location,
        GlobalMapLocationViewDescription view,
        DataNode node
    )
    {
        // This state also serves denials that have nothing to do with a level. A missing level
        // requirement therefore gives 0 and does not fail.
        var level = (location.Requirements.GetValueOrDefault("level_required") as LevelRequirement)?.Level ?? 0;
        Dialog.AccessDeniedGo.Active = true;
        Dialog.DescriptionText.Text = Dialog.World.Texts.Translate(node.GetString("description"), level);
    }
}

/// <summary>Offers the recipe of the vehicle that is needed.</summary>
public sealed class TransportGoToState(GameManager manager, GoToDialog dialog)
    : GoToLocationViewStateBase(manager, dialog)
{
    public override void Init(
        GlobalMapLocationDescription location,
        GlobalMapLocationViewDescription view,
        DataNode node
    )
    {
        Dialog.DescriptionText.Text = TextHelper.Translate(node.GetString("description"));
        Dialog.RequiredButtonLabel.Text = TextHelper.Translate(node.GetString("button_label"));
        Dialog.RequiredButton.Object.Active = true;
        Dialog.RequiredButton.Clicked += OpenRecipe;
        // The button outlives this state. Without the removal, a click for a later location would
        // open this recipe too.
        Cleanup.Add(() => Dialog.RequiredButton.Clicked -= OpenRecipe);

        void OpenRecipe()
        {
            // Hiding can already dispose this state, but the recipe stays readable because the
            // local function captures view.
            Dialog.Hide();
            Manager.OpenScreen("craft", new Dictionary<string, object?> { ["recipe_id"] = view.RequiredRecipe });
        }
    }
}

/// <summary>
/// Links the type names used in the requirement nodes to the states. Several names may lead to one
/// state, as with "denied" and "level_required"; a new state needs an entry here to be built by
/// name.
/// </summary>
sealed class GoToStateTypes : TypeTable<GoToLocationViewStateBase>
{
    public GoToStateTypes()
    {
        Add<AvailableGoToState>("available");
        Add<DeniedGoToState>("denied", "level_required");
        Add<TransportGoToState>("transport");
    }
}

/// <summary>The rows of threat and loot icons of a location.</summary>
public sealed record LocationStatsController(List<Image> Threat, List<Image> Loot, SceneObject LootRoot)
{
    public void Setup(References references, GlobalMapLocationStatsViewDescription stats)
    {
        SetImages(references, Threat, stats.Threat);
        SetImages(references, Loot, stats.Loot);
        // The whole loot block goes when no loot is listed; the threat row has no such switch.
        LootRoot.Active = stats.Loot.Count > 0;
    }

    static void SetImages(References references, List<Image> slots, List<string> ids)
    {
        // The slots are reused for each location, so images of the previous one must go first.
        // Slots without an id, or whose id is unknown, then simply stay hidden.
        foreach (var slot in slots)
            slot.Object.Active = false;
        // Shows nothing rather than a part of the list: 4 ids for 3 slots are reported, and the
        // row stays empty.
        if (ids.Count > slots.Count)
        {
            AnalyticsService.TrackClientError(
                $"LocationStatsController: Not enough images '{slots.Count}' for sprite IDs '{ids.Count}'."
            );
            return;
        }
        // Each id keeps its own slot. If the second of three is unknown, it is reported and leaves
        // a gap, and the third still lands in the third slot.
        foreach (var (slot, id) in slots.Zip(ids))
            if (references.ContentViews.TryGetValue(id, out var view))
                (slot.Sprite, slot.Color, slot.Object.Active) = (
                    World.Current.Assets.Find<Sprite>(view.Sprite),
                    slot.Color.WithAlpha(view.Alpha),
                    true
                );
            else
                AnalyticsService.TrackClientError(
                    $"LocationStatsController Sprite with id '{id}' not found in ContentViews."
                );
    }
}
