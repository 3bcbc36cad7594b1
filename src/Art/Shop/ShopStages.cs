/*
 * Lists staged views of the shop, from single tabs and packs to result dialogs. Most entries go
 * through Show, which prepares payments, resources and inbox and then runs the entry's own action,
 * so those actions can count on a stocked player. The "before_ferry" stages skip that preparation,
 * and the selectable shop runs as a PlayStage on its own JSON data. The private Show... helpers
 * fill a dialog with chosen values before displaying it.
 */
using Emberhold.Art.Stages;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Client.Ui.Shop.Offers;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Payments;

namespace Emberhold.Art.Shop;

/// <summary>Every tab, dialog and screen of the shop, for a player with Amber to spend and a full inbox.</summary>
static class ShopStages
{
    /// <summary>
    /// Shop data for the "shop_selectable" stage. Ids must agree within it: the category lists keys
    /// of "packs", and a pack's "section" is a key of "sections". The rows are filled exactly: four
    /// selectable packs meet the limit of 4 in "row", and two notes of size 2 add up to the limit
    /// of 4 in "notes".
    /// </summary>
    const string SelectableShop = """
        {"shop_view": {"0": {
            "requirement": {}, "open_reward": {},
            "categories": {"food": {
                "prefab": "Shop/Tab", "sections_prefab": "Shop/Page", "text_id": "ui_store_tab_food",
                "packs": ["a", "b", "c", "d", "e", "f"]
            }},
            "inbox_category": {"prefab": "Shop/Tab", "sections_prefab": "Shop/InboxPage", "text_id": "ui_store_tab_inbox"},
            "sections": {
                "row": {"type": "packs", "prefab": "Shop/Sections/selectable", "max_packs_size": 4},
                "notes": {"type": "packs", "prefab": "Shop/Sections/packs", "max_packs_size": 4}
            },
            "packs": {
                "a": {"type": "selectable", "section": "row", "prefab": "Shop/Cards/selectable",
                    "name": "ui_pack_bandages", "payment": {"type": "action", "action_id": "buy_bandages"}},
                "b": {"type": "selectable", "section": "row", "prefab": "Shop/Cards/selectable",
                    "name": "ui_pack_salves", "payment": {"type": "action", "action_id": "buy_salve"}},
                "c": {"type": "selectable", "section": "row", "prefab": "Shop/Cards/selectable",
                    "name": "ui_pack_food_bundle", "payment": {"type": "action", "action_id": "buy_food_bundle"}},
                "d": {"type": "selectable", "section": "row", "prefab": "Shop/Cards/selectable",
                    "name": "ui_pack_old_map", "payment": {"type": "action", "action_id": "buy_old_map"}},
                "e": {"type": "empty", "section": "notes", "prefab": "Shop/Cards/description", "size": 2,
                    "image_sprite": "Icons/Shop/letter",
                    "name": "ui_pack_about_inbox", "description": "ui_pack_about_inbox_description"},
                "f": {"type": "empty", "section": "notes", "prefab": "Shop/Cards/description", "size": 2,
                    "image_sprite": "Icons/Items/amber",
                    "name": "ui_pack_about_amber", "description": "ui_pack_about_amber_description"}
            }
        }}}
        """;

    /// <summary>
    /// Tabs and packs are projected from id arrays, so a new id there yields a new stage, named for
    /// example "shop_food" or "shop_pack_scythe". The suffix in "shop_food_before_ferry" keeps its
    /// name apart from the prepared "shop_food". "shop_offer_button" opens no dialog: it grants an
    /// offer and leaves the screen as it is.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        .. ((string[])["featured", "food", "equipment", "luck", "money", "inbox"]).Select(static tab =>
            Show($"shop_{tab}", scene => scene.Open(ShopDialogController.Id, ("category", tab)))
        ),
        .. (
            (string[])
                [
                    "salves",
                    "builder_bundle",
                    "old_map",
                    "flotsam_crate",
                    "savings_jar",
                    "three_knots",
                    "burner_kit",
                    "bandages",
                    "standing_order",
                    "scythe",
                    "amber_pouch",
                    "ferryman_gift",
                ]
        ).Select(static pack =>
            Show($"shop_pack_{pack}", scene => scene.Open(ShopDialogController.Id, ("pack_id", pack)))
        ),
        .. ((string[])["food", "equipment", "money"]).Select(static tab => new ScreenStage(
            $"shop_{tab}_before_ferry",
            scene => scene.Open(ShopDialogController.Id, ("category", tab))
        )),
        Show("shop_box", static scene => OpenOne(scene, ShopGachaDialogController.Id, "flotsam_crate")),
        Show("shop_bone_dice", static scene => OpenOne(scene, "shop_dota_gacha", "bone_dice")),
        Show("shop_rune_dice", static scene => OpenOne(scene, "new_shop_dota_gacha", "rune_dice")),
        Show("shop_offer_button", static scene => scene.Game.Player!.Offers.GrantOffer("half_price_kit")),
        Show("shop_offer", ShowOffer),
        Show("shop_special_pack", ShowSpecialPack),
        Show("shop_result", static scene => ShopUtility.ShowResult(scene.Game, "")),
        Show("shop_experience_result", ShowExperience),
        Show("shop_box_contents", ShowContents),
        Show("shop_level_rewards", ShowLevelRewards),
        new PlayStage(
            "shop_selectable",
            static battle => new PlayScreens(battle).Open(ShopDialogController.Id),
            data: SelectableShop
        ),
        new WeaponPreviewStage(),
    ];

    /// <summary>
    /// Wraps an action in a ScreenStage that stocks the player first. The work sits inside the
    /// lambda, so nothing touches a game until the stage runs.
    /// </summary>
    static ScreenStage Show(string name, Action<PlayScreens> open) =>
        new(
            name,
            scene =>
            {
                var (game, player) = (scene.Game, scene.Game.Player!);
                // The store must be in place before a shop screen opens, so this comes ahead of
                // the action.
                game.PaymentsManager.Init(new LocalStore(game, game.TransactionManager, game.World.Preferences));
                player.Resource("donut").SetAmount(140);
                player.Resource("tier").SetAmount(1);
                player.Resource("almanac_seen").SetAmount(1);
                // The last three ids are the ones OpenOne is used with, so the box and dice stages
                // have 3, 2 and 1 of them to open.
                foreach (
                    var (id, count) in new[]
                    {
                        ("bow", 1),
                        ("dried_meat", 6),
                        ("bone_dice", 2),
                        ("rune_dice", 1),
                        ("flotsam_crate", 3),
                    }
                )
                    player.ShopInbox.Add(id, count);
                open(scene);
            }
        );

    /// <summary>
    /// Opens a box or dice screen and presses its open button, so that the stage shows an opening
    /// under way.
    /// </summary>
    static void OpenOne(PlayScreens scene, string dialogId, string gachaId)
    {
        // Open has to make the new dialog current before it returns, since the next statement
        // reads CurrentDialog. A dialog that is not a GachaScreen fails the cast, and a missing
        // one fails on OpenButton.
        scene.Open(dialogId, ("gacha_id", gachaId));
        ((GachaScreen)scene.Dialogs.CurrentDialog!).OpenButton.Button.Click();
    }

    static void ShowOffer(PlayScreens scene)
    {
        // Granted first, because Show below is not told which offer to display.
        scene.Game.Player!.Offers.GrantOffer("half_price_kit");
        scene.Overlays.Shop!.SpecialOfferBuyDialogController.Show();
    }

    /// <summary>
    /// Looks the pack's view up in the active shop view and offers it together with its purchase
    /// action; the pack id and the action id have to belong to the same pack.
    /// </summary>
    static void ShowSpecialPack(PlayScreens scene) =>
        ShopSpecialPackActivator.TryOffer(
            scene.Game,
            ShopUtility.GetActiveShopViewDescription(scene.Game).PacksViewDescriptions["burner_kit"],
            "buy_burner_kit"
        );

    static void ShowExperience(PlayScreens scene)
    {
        // The player ends up with 175 experience, 25 more than the 150 the dialog is set up with.
        scene.Game.Player!.Resource("experience").SetAmount(175);
        var dialog = scene.Overlays.Shop!.ShopExperienceResultDialogController;
        dialog.Setup("ui_pack_old_map_result", 150);
        dialog.Show();
    }

    static void ShowContents(PlayScreens scene)
    {
        // The box is looked up twice: its view supplies name and sprite, and the view's Id then
        // leads to the description that holds the main reward.
        var (references, dialog) = (scene.Game.References, scene.Overlays.Shop!.SpecialBoxDialog);
        var view = references.ShopGachasViewDescriptions["welcome_gift"];
        dialog.Setup(
            RewardInfo.GetInfo(scene.Game.Player!, references.ShopGachasDescriptions[view.Id].MainReward),
            view.Name,
            view.BigSprite
        );
        dialog.Show();
    }

    static void ShowLevelRewards(PlayScreens scene)
    {
        var (boxes, dialog) = (
            scene.Game.References.ShopGachasDescriptions,
            scene.Overlays.Shop!.ShopAbonementGetRewardsDialogController
        );
        // Two groups with one reward apiece, borrowed from the main rewards of two boxes, are
        // enough to fill the dialog without an actual subscription.
        dialog.Setup(
            new([
                [boxes["welcome_gift"].MainReward],
                [boxes["tinker_box"].MainReward],
            ]),
            4
        );
        dialog.Show();
    }
}
