using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>A menu button: acts once, on the release of a press, if it is still enabled by then.</summary>
public abstract class UiPushButtonController : UiButtonControllerBase
{
    protected abstract void OnClick();

    protected sealed override void OnUp()
    {
        // A modal dialog may have opened since the press.
        if (CanPress && Manager.ModelView.DialogsModel.CurrentOverlayDialogs.Count == 0)
            OnClick();
    }
}

/// <summary>Opens a screen dialog. Leaves no gap in the menu while it is hidden, as in scenes that do not have that dialog.</summary>
public abstract class ScreenButtonController(string keyId, string dialogId) : UiPushButtonController
{
    public sealed override string KeyId => keyId;

    protected override void OnClick() => Manager.OpenScreen(dialogId);

    protected sealed override void OnUpdateState() => Container.Root.Active = IsVisible && Manager.HasScreen(dialogId);
}

public sealed class InventoryButtonController() : ScreenButtonController("inventory_button", "stats")
{
    protected override void OnClick()
    {
        base.OnClick();
        Manager.AnalyticsManager.SendInventoryButtonClick();
    }
}

/// <summary>Opens the shop, and shows how many items wait in the inbox.</summary>
public sealed class StoreButtonController() : ScreenButtonController("shop_button", "shop")
{
    ShopInbox inbox = null!;

    protected override void OnInit()
    {
        inbox = Player.ShopInbox;
        inbox.ItemAdded += ShowCount;
        UntilDisposed.Add(() => inbox.ItemAdded -= ShowCount);
        inbox.ItemRemoved += ShowCount;
        UntilDisposed.Add(() => inbox.ItemRemoved -= ShowCount);
        inbox.ItemUpdated += ShowCount;
        UntilDisposed.Add(() => inbox.ItemUpdated -= ShowCount);
        ShowCount(inbox, null);
    }

    void ShowCount(ShopInbox sender, IShopInboxItem? changed)
    {
        var container = (CraftButtonContainer)Container;
        var count = inbox.Items.Count(static item => item is ShopInboxItem { IsWaiting: true });
        (container.PointsGo.Active, container.PointsCountLabel.Text) = (count > 0, $"{count}");
    }
}

public sealed class SettingsContainer : PushButtonContainer
{
    public SceneObject NotifyGo { get; set; } = null!;
}

/// <summary>Opens the settings, and polls for unread support messages.</summary>
public sealed class SettingsController() : ScreenButtonController("settings_button", "settings"), IUpdate
{
    const double FirstPollSeconds = 6;
    const double PollSeconds = 16;

    double nextPoll;

    public void Update()
    {
        if (!InitedController || World.Time.Now < nextPoll)
            return;
        nextPoll = World.Time.Now + PollSeconds;
        ((SettingsContainer)Container).NotifyGo.Active = Manager.AnalyticsManager.CountMessage > 0;
    }

    protected override void OnInit() => nextPoll = World.Time.Now + FirstPollSeconds;
}

/// <summary>Opens crafting. Shows the unspent research points, and stands out after a level-up until it is pressed.</summary>
public sealed class CraftButtonController() : ScreenButtonController("recipes_button", "craft")
{
    IResource researchPoints = null!;
    ExperienceResource experience = null!;

    protected override void OnInit()
    {
        researchPoints = Player.Resources["research_points"];
        experience = Player.Resources.Get<ExperienceResource>("experience");
        UntilDisposed.OnAmount(researchPoints, ShowPoints);
        experience.LevelChanged += OnLevelChanged;
        UntilDisposed.Add(() => experience.LevelChanged -= OnLevelChanged);
        ShowPoints(researchPoints, 0, researchPoints.GetAmount());
    }

    protected override void OnClick()
    {
        SetHighlighted(false);
        base.OnClick();
    }

    void OnLevelChanged(IResource resource, int oldIndex, int newIndex) => SetHighlighted(true);

    void ShowPoints(IResource resource, double oldValue, double points)
    {
        var container = (CraftButtonContainer)Container;
        container.PointsGo.Active = points > 0;
        container.PointsCountLabel.Text = $"{points}";
        SetHighlighted(points > 0 && Manager.ModelView.UiButtonsModelView.HasUnseenLevelUp);
    }

    void SetHighlighted(bool isHighlighted) =>
        Container.SetHighlighted(Manager.ModelView.UiButtonsModelView.HasUnseenLevelUp = isHighlighted);
}
