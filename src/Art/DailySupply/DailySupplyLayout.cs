/*
 * Builds the view of the daily supply dialog and registers it, with two icons, in the asset
 * library. Stage prepares the player's progress and lets the game show the dialog itself.
 * PreviewStage instead creates the view from the registered template and drives it with sample
 * data, so Register must have run on that library first.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Stages;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.CellGrid;
using Emberhold.Client.Ui.DailySupply;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.DailySupply;

static class DailySupplyLayout
{
    public static Stage Stage { get; } =
        new ScreenStage(
            "daily_supply",
            static scene =>
            {
                // Needs a game with a player loaded. The tier, three claimed days and the tutorial
                // flag are set first, because TryShowOnce comes last and has to find them in
                // place.
                var player = scene.Game.Player!;
                player.Resources["tier"].SetAmount(1);
                for (var day = 0; day < 3; day++)
                    player.DailyLoginRewardTrack.ClaimNext(nowTs: 0);
                player.BoolFlags[DailyLoginSupplyDialogStartup.TutorialCompleteFlagId].SetActive(true);
                scene.Game.DailySupply.TryShowOnce();
            }
        );

    /// <summary>A three-week calendar of sample days.</summary>
    public static Stage PreviewStage { get; } =
        new ScreenStage(
            "daily_supply_preview",
            static scene =>
            {
                // The five samples cover the three day states as well as a plain count, a
                // multiplier count, a durability and items with neither.
                var fixture = new DailyLoginSupplyPreviewFixture(
                    [
                        new("", DailyLoginSupplyDayState.Claimed, new(ItemIcons.Of("wood"), Count: 20)),
                        new("", DailyLoginSupplyDayState.Claimed, new(ItemIcons.Of("scythe"), Durability01: 0.6f)),
                        new(
                            scene.Game.World.Texts.Translate("ui_daily_login_supply_today_label"),
                            DailyLoginSupplyDayState.Today,
                            new(ItemIcons.Of("salve"), Count: 3) { CountFormat = CellCountFormat.Multiplier }
                        ),
                        new("", DailyLoginSupplyDayState.Future, new(ItemIcons.Of("leather"))),
                        new("", DailyLoginSupplyDayState.Future, new(KitIcons.Bag)),
                    ],
                    "ui_daily_supply_first_days"
                );
                // Looks up the path used in Register; if nothing is registered there, the lookup's
                // null makes Create fail.
                var view = scene
                    .Game.World.Assets.Find<Template>(DailyLoginSupplyDialogView.TemplatePath)!
                    .Create<DailyLoginSupplyDialogView>(scene.Overlays.DialogsCanvas!);
                // Works on the fixture's data, not on the player's reward track: every claim
                // reports success. The 21 days fill three rows of the seven-column grid. Closing
                // destroys the view, so each run of the stage creates a new one.
                new DailyLoginSupplyDialogController(
                    view,
                    fixture.BuildData(dayCount: 21),
                    tryClaim: static () => true,
                    closed: view.Object.Destroy,
                    scene.Game.PauseService
                ).Show();
            }
        );

    /// <summary>
    /// The path and ids are constants of the classes that use them, so registration and lookup
    /// cannot drift apart.
    /// </summary>
    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(DailyLoginSupplyDialogView.TemplatePath, Build);
        assets.Add(DailyLoginSupplyDialogDataBuilder.BundleIconId, static () => KitIcons.Bag);
        assets.Add(DailyLoginSupplyDialogDataBuilder.FallbackIconId, static () => DialogIcons.Question);
    }

    static SceneObject Build()
    {
        var root = SceneObject.Rectangle("daily supply");
        root.Rect.Stretch();
        var dimming = root.AddArea("dimming").AddComponent(new Image { Color = Color.FromHex("#0B0E12") });
        var panel = Widgets.Panel(root, "window").AsColumn(20, padding: 44);
        // Only the width is fixed. The height starts at zero and the ContentFitter added next sets
        // it from the content.
        panel.Rect.Size = new Vector2(DialogWindow.Wide, 0);
        panel.AddComponent<ContentFitter>();
        panel.AddRow(align: 0.5f).AddAssetIcon("Places/doorstep", 384).Object.Sized(384, 216);
        panel.AddText(TextStyle.Caption.Centered with { Size = 20 }, "ui_daily_login_supply_title");
        // Starts with the same text as the small caption above, but only this label's TermText
        // goes to the view, so the controller can change the title while the caption stays.
        var title = panel.AddText(TextStyle.Title.Centered, "ui_daily_login_supply_title");
        var grid = panel.AddCellGrid(columns: 7);
        panel.AddText(TextStyle.Paragraph.Centered, "ui_daily_supply_hint");
        var take = panel
            .AddRow(align: 0.5f)
            .AddButton("ui_daily_supply_take", isPrimary: true, binding: "submit_button");
        take.Root.Sized(width: 320);
        // The title's TermText is looked up, not created, so this relies on AddText having put one
        // on the label.
        root.AddComponent(
            new DailyLoginSupplyDialogView
            {
                DimmedBackground = dimming,
                ModalCanvasGroup = panel.AddComponent<Group>(),
                TakeButton = take.Button,
                CellGrid = grid,
                TitleLocalize = title.GetComponent<TermText>()!,
            }
        );
        return root;
    }
}
