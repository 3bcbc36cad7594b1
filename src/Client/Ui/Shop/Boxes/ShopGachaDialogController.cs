/*
 * Opens boxes from the inbox with a 3D model whose animation clips set the pace. The base screen's
 * opening calls Award, which keeps the result in "won", and then runs Reveal, which starts the box
 * clip, waits for the lid and shows the kept rewards. The model signals the lid by setting IsOpen
 * from a clip event, so the cells appear in step with the animation. The box lives from OnOpen to
 * OnClose.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Boxes;

/// <summary>A box's model. Its clips "boxOpen" and "boxFall" call the two event methods.</summary>
public sealed class ShopGachaBoxController : Component
{
    GameManager manager = null!;
    /// <summary>
    /// Belongs to the model instance, so the first opening after the screen is shown again plays
    /// without the drop.
    /// </summary>
    bool wasOpened;

    public ClipPlayer Animation { get; set; } = null!;
    public Particles Particles { get; set; } = null!;

    /// <summary>True once the current opening has lifted the lid.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>From the second time on, a new box drops in first.</summary>
    public void OpenBox(GameManager manager)
    {
        (this.manager, IsOpen) = (manager, false);
        manager.PlaySound(UiSounds.Click);
        Animation.Play(wasOpened ? "boxFall" : "boxOpen");
        wasOpened = true;
    }

    public void OnBoxFallen() => manager.PlaySound("sounds_gacha_chest_drop");

    public void OnBoxOpening()
    {
        // Releases the wait in Reveal, which holds the rewards back until the lid lifts.
        IsOpen = true;
        manager.PlaySound("sounds_gacha_chest_open");
        Particles.Play();
    }
}

/// <summary>Opens boxes from the inbox. Parameters: "gacha_id", and "inbox_item" if the item has another id.</summary>
public sealed class ShopGachaDialogController : GachaScreen
{
    public const string Id = "gacha";

    ShopGachaBoxController? box;
    (IRewardResult Main, IRewardResult Other) won;

    public override string DialogId => Id;

    public CustomText RewardsDescription { get; set; } = null!;

    /// <summary>The possible rewards.</summary>
    public RewardCells Items { get; set; } = null!;

    /// <summary>The rewards of the last opening.</summary>
    public RewardCells RewardItems { get; set; } = null!;
    public SceneObject BoxPlacer { get; set; } = null!;

    protected override bool UsesUiLight => true;

    ShopGachaDescription Gacha => Manager.References.ShopGachasDescriptions[GachaId];

    ShopGachaViewDescription View => Manager.References.ShopGachasViewDescriptions[GachaId];

    protected override void OnOpen()
    {
        Name.ShowTerm(View.Name);
        Description.ShowTerm(View.Title);
        RewardsDescription.ShowTerm(View.RewardsDescription);
        // The view may name a reward for display; otherwise the main reward of the box is listed.
        Items.Show(RewardInfo.GetInfo(Player, View.ViewReward ?? Gacha.MainReward), View.FramedItemsIds);
        RewardItems.Show([]);
        box = BoxPlacer.Instantiate<ShopGachaBoxController>(View.Template);
        // The inbox item's own id takes precedence, and without that parameter the gacha id serves
        // as the item id.
        Bind(GetParam<IShopInboxItem?>("inbox_item", null)?.Description.Id ?? GachaId, View.BuyDialogShopPackId);
    }

    protected override void OnClose()
    {
        box?.Object.Destroy();
        box = null;
    }

    /// <summary>
    /// The rewards are granted here, and the result is kept only so that Reveal can show it.
    /// </summary>
    protected override void Award() => won = Gacha.Award(Player);

    protected override void OpenBuyDialog(ShopPackViewDescription pack) =>
        ShopPackDialogOpener.OpenDialog(Manager, pack, "inbox");

    protected override IEnumerator Reveal()
    {
        RewardItems.Show([]);
        box!.OpenBox(Manager);
        // The second condition ends the wait if the clip stops without having called the event, so
        // the rewards still appear.
        yield return Wait.Until(() => box.IsOpen || !box.Animation.IsPlaying);
        var (main, other) = (
            RewardInfo.GetInfo(Manager.References, won.Main),
            RewardInfo.GetInfo(Manager.References, won.Other)
        );
        // Main and other rewards are mixed in random order, and rows with an empty id are left
        // out. The framed ids are narrowed to those among the main rewards, so an id won only as
        // an extra gets no frame.
        RewardItems.Show(
            main.Concat(other).Where(static row => row.Id != "").ToList().Shuffle(),
            View.FramedItemsIds.FindAll(id => main.Exists(row => row.Id == id))
        );
        yield return StartRoutine(RewardItems.Reveal(Manager, 0.1, 0.2));
        ItemsSendText.Active = true;
    }
}
