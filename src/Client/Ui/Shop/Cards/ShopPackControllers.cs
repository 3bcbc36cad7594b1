/*
 * Variants of the shop pack card, each replacing a few steps of the base controller. The base Init
 * runs OnInit once, before the first Redraw, so subclasses set up there whatever ShownPack,
 * InitContent and DrawGoods read later. Redraw can run again and rebuilds the payment, while
 * DrawGoods runs only for a visible card. The banner and daily purchases cards also poll in
 * OnUpdate and redraw when their link or reward has changed. The animated card hands its pack to a
 * separate model component, which plays the clips.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Purchases;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Cards;

/// <summary>A free gift, which counts towards the tab's badge while it can be taken.</summary>
public sealed class ShopPackAdvertismentController : ShopPackController
{
    /// <summary>
    /// A card without a payment gives null here, which compares as false and so is not counted.
    /// </summary>
    public override bool IsCountedByCategory => Payment?.Check() == true;
}

/// <summary>A card whose layout depends on the pack's "catalog_mode" or "button_state".</summary>
public sealed class ShopPackCatalogController : ShopPackController
{
    public StateElementBase ModeStateGroup { get; set; } = null!;

    /// <summary>
    /// The layout is chosen once per card, because the state comes from the description and not
    /// from anything that changes during play. Other kinds of pack fall back to state 0.
    /// </summary>
    protected override void OnInit() =>
        ModeStateGroup.State = Description switch
        {
            ShopPackCatalogViewDescription catalog => catalog.CatalogMode,
            ShopPackSingleViewDescription single => single.ButtonState,
            _ => 0,
        };

    protected override void DrawGoods()
    {
        // The base draws first, so that HideSmallImage has the last word on whether the cells are
        // visible.
        base.DrawGoods();
        Container.Cells?.Object.Active = Description is not ShopPackSingleViewDescription { HideSmallImage: true };
    }
}

/// <summary>A card with a live model in place of a picture.</summary>
public sealed class ShopPackAnimatedController : ShopPackController, IPointerEnter
{
    ShopAnimatedObjectController model = null!;

    public SceneObject ObjectPlacer { get; set; } = null!;
    public CustomText RankLabel { get; set; } = null!;

    public void PointerEnter(PointerEvent e) => model.Animate();

    protected override void OnInit()
    {
        // The cast makes ShopPackAnimatedViewDescription a precondition of this card: any other
        // description fails in Init.
        var pack = (ShopPackAnimatedViewDescription)Description;
        RankLabel.Text = pack.Rank;
        model = ObjectPlacer.Instantiate<ShopAnimatedObjectController>(pack.ObjectTemplate);
        model.Init(Manager, pack);
    }
}

/// <summary>The model on an animated card. The pack's triggers name its clips.</summary>
public sealed class ShopAnimatedObjectController : Component
{
    GameManager manager = null!;
    ShopPackAnimatedViewDescription? pack;
    /// <summary>
    /// Counts the clips started so far. It picks the next one and is not reset when the card is
    /// hidden, so the rotation carries on.
    /// </summary>
    int played;

    public ClipPlayer Animation { get; set; } = null!;

    public void Init(GameManager manager, ShopPackAnimatedViewDescription pack)
    {
        (this.manager, this.pack) = (manager, pack);
        // With no material name, or none found under it, the renderers keep the template's own
        // materials. Inactive children are included, so parts that appear later match the rest.
        if (pack.ObjectMaterial != "" && World.Assets.Find<Material>(pack.ObjectMaterial) is { } material)
            foreach (var renderer in Object.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
                renderer.Material = material;
        // The object may have been enabled before it got its pack, in which case OnEnabled found
        // null and played nothing. Calling it again here starts the opening clip.
        if (IsOn)
            OnEnabled();
    }

    /// <summary>Plays the next of the pack's animations, unless one is running.</summary>
    public void Animate()
    {
        if (pack is not { Animations.Count: > 0 } || Animation.IsPlaying)
            return;
        // Animations is keyed by position written as text, so its keys must run from "0" without
        // gaps. With three entries, successive calls play "0", "1", "2" and then "0" again.
        var animation = pack.Animations[$"{played++ % pack.Animations.Count}"];
        Animation.Play(animation.AnimationTriggerId);
        if (animation.Sound != "")
            manager.PlaySound(animation.Sound);
    }

    protected override void OnEnabled()
    {
        if (pack is { StartPackAnimationTrigger: not "" })
            Animation.Play(pack.StartPackAnimationTrigger);
    }
}

/// <summary>One of several alternatives. A click selects it instead of opening its dialog.</summary>
public sealed class ShopPackSelectableController : ShopPackController
{
    public event Action<ShopPackSelectableController>? OnSelected;

    public Image SelectionImage { get; set; } = null!;

    public void SetSelectionStatus(bool isSelected) => SelectionImage.Enabled = isSelected;

    protected override void OnInit() => SetSelectionStatus(false);

    /// <summary>
    /// The base method is not called, so neither the availability check nor the pack dialog applies
    /// here. The image is not lit here either: that takes a call to SetSelectionStatus.
    /// </summary>
    protected override void OnClick()
    {
        Manager.PlaySound(UiSounds.Click);
        OnSelected?.Invoke(this);
    }
}

/// <summary>A banner for the first of its links whose requirement passes. With none, it announces what is coming.</summary>
public sealed class ShopPackMultiBannerController : ShopPackController
{
    /// <summary>
    /// The link on display, or null while no requirement passes. ShownPack depends on it, so a
    /// change must be followed by Redraw.
    /// </summary>
    ShopItemReferenceViewDescription? item;

    public Image Background { get; set; } = null!;

    /// <summary>The state is the banner's "mode".</summary>
    public StateElementBase? ModeSelectionStateGroup { get; set; }

    /// <summary>
    /// Falls back to the banner's own description when there is no link, or when the link leads to
    /// no pack.
    /// </summary>
    protected override ShopPackViewDescription ShownPack =>
        item?.GetPackViewDescription(Shop.ViewDescription) ?? Description;

    ShopPackMultiBannerViewDescription Banner => (ShopPackMultiBannerViewDescription)Description;

    public void BannerClick()
    {
        // The link was chosen at the last update and may have stopped qualifying since, so it is
        // checked again before it opens.
        if (item?.Requirement.Check(Player) != true)
            return;
        Manager.PlaySound(UiSounds.Click);
        item.Open(Shop);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        // Redraw disposes and rebuilds the payment and the logics, so it is kept for a real change
        // of link.
        if (FindItem() is var current && current == item)
            return;
        item = current;
        Redraw();
    }

    protected override void OnInit()
    {
        // Must be set before the first Redraw, which already builds the payment from ShownPack.
        item = FindItem();
        ModeSelectionStateGroup?.State = Banner.Mode;
    }

    protected override void InitContent()
    {
        if (item is null)
            Container.ChangeName(Banner.SoonName, "");
        else
            Container.Name!.Text = item.GetName(Shop.ViewDescription);
        Container.ShowDescription(item is null ? Banner.SoonDescription : Banner.BannerDescription, "");
        Container.SecondDescription?.ShowTerm(item is null ? "" : Banner.SecondBannerDescription);
        // DrawPrice leaves the price alone when there is no payment, so without this the price of
        // an earlier link would stay on the card.
        Container.Price?.Object.Active = Payment is not null;
        // HideRibbon wins over everything, then the banner's own ribbon, then that of the linked
        // pack.
        ShopRibbon.Draw(Container, Banner.HideRibbon ? null : Banner.Ribbon ?? ShownPack.Ribbon);
    }

    protected override void DrawGoods()
    {
        base.DrawGoods();
        Background.ShowSprite(Banner.Background);
    }

    ShopItemReferenceViewDescription? FindItem() =>
        Banner.ItemsReferences.Values.FirstOrDefault(link => link.Requirement.Check(Player));
}

/// <summary>Shows the purchase streak and pays out its reward.</summary>
public sealed class ShopPackDailyPurchasesController : ShopPackController
{
    PurchaseStreak streak = null!;
    /// <summary>
    /// The reward last drawn by DrawGoods. OnUpdate compares it with the streak's current one to
    /// see whether the goods are out of date.
    /// </summary>
    IReward? drawnReward;

    /// <summary>The state is the number of counted purchases.</summary>
    public StateElementBase ProgressStateElement { get; set; } = null!;
    public CustomText StatusText { get; set; } = null!;
    public ButtonContainer RewardButton { get; set; } = null!;

    public override bool IsCountedByCategory => streak.CanClaim;

    public override void OnUpdate()
    {
        base.OnUpdate();
        // The streak is brought up to date before anything reads it, so the goods, button and text
        // below agree with each other.
        streak.Update();
        if (IsOn && drawnReward != streak.Reward)
            DrawGoods();
        ProgressStateElement.State = streak.Progress;
        RewardButton.ChangeInteractable(streak.CanClaim);
        // The first match wins. A claimable reward hides the timers. With Progress 0 the rotation
        // time shows, with Progress 2 and 30 seconds to wait the next purchase time shows, and
        // with no wait left the streak's remaining life shows.
        var (term, seconds) = streak switch
        {
            { CanClaim: true } => ("ui_store_streak_complete", 0),
            { Progress: < 1 } => ("ui_store_streak_rotates", streak.SecondsToRotation),
            { SecondsToNextPurchase: >= 1 } => ("ui_store_streak_next", streak.SecondsToNextPurchase),
            _ => ("ui_store_streak_life", streak.SecondsToLive),
        };
        StatusText.ShowTerm(term, TextHelper.ParsTime(seconds));
    }

    protected override void OnInit()
    {
        streak = new(Player, ((DailyPurchasesViewDescription)Description).Rewards);
        UntilDisposed.OnClick(RewardButton.Button, OnAwardClick);
    }

    /// <summary>
    /// Records the reward in the same step as drawing it, so the two cannot drift apart.
    /// </summary>
    protected override void DrawGoods() =>
        Container.ShowGoods(Description, RewardInfo.GetInfo(Player, drawnReward = streak.Reward));

    void OnAwardClick()
    {
        if (!streak.TryClaim())
            return;
        Manager.PlaySound(ShopUtility.BuySound);
        if (Manager.Overlays()?.ShowMessageNotifyDialog is { CanBeUsed: true } message)
        {
            message.Setup("acceptance_award_message", pauseGame: false);
            message.Show();
        }
        // Refreshes at once, so the button, text and progress do not lag behind the claim until
        // the next regular update.
        OnUpdate();
    }
}
