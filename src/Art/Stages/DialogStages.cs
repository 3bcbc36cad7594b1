/*
 * Lists stages that each open one dialog with sample content, so that it can be looked at without
 * playing up to it. Entries made by Of become a DialogStage, which builds a backdrop and a
 * GameManager of its own before it shows the dialog. Those made by InPlay, and the PlayStage and
 * MapStage entries, take the dialog from the battle or map passed to their callback. The callbacks
 * run when a stage is used, so creating the list opens nothing.
 */
using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Nature;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Net;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Modal dialogs: the system's in front of a forest backdrop, the others in their scene.</summary>
static class DialogStages
{
    /// <summary>
    /// Filled once, when the class is initialised, so each reader gets the same stages. Of and
    /// InPlay put "dialog_" before the name, as in "dialog_quit"; the stages constructed directly
    /// in the list spell it out.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        Of("quit", dialogs => dialogs.CloseAppDialog.Show()),
        Of("agreement", dialogs => dialogs.LicenseDialogController.Show()),
        Of(
            "news",
            dialogs =>
            {
                // Content is set before Show, here and in the other entries that need some, so
                // that the dialog does not appear without it.
                dialogs.PatchNoteDialogContoller.SetText(
                    "Wolves hunt in packs now. Do not run: climb.\n\nA fire in the rain goes out. Build a roof over it."
                );
                dialogs.PatchNoteDialogContoller.Show();
            }
        ),
        Of("little_memory", dialogs => dialogs.SystemRequirementsDialogController.Show()),
        Of("update", dialogs => dialogs.UpdateGameDialogController.Show()),
        Of("connecting", dialogs => dialogs.ConnectionWaitDialogController.Show()),
        Of(
            "connection_lost",
            dialogs =>
            {
                dialogs.ConnectionLostDialog.SetReason("restarting");
                dialogs.ConnectionLostDialog.Show();
            }
        ),
        Of("fail_code", dialogs => dialogs.ShowConnectionNotFoundDialog("04")),
        Of("servers", dialogs => dialogs.ServerSelectionDialogController.Show()),
        Of(
            "name",
            dialogs =>
            {
                dialogs.RenameDialog.SetName("Ember");
                dialogs.RenameDialog.Show();
            }
        ),
        Of("other_progress", dialogs => dialogs.LoadProgressDialog.Show()),
        Of("connect_account", dialogs => dialogs.ResetGameProgressDialog.Show()),
        Of(
            "restore",
            dialogs =>
            {
                dialogs.RestoreProgressDialog.Setup("Eve", "e4c1-77a0");
                dialogs.RestoreProgressDialog.Show();
            }
        ),
        Of("in_progress", dialogs => dialogs.ActionInProgressDialog.Show()),
        Of(
            "message",
            dialogs =>
                ((IConnectionDialogs)dialogs).ShowMessage(
                    "Account not connected",
                    "This account already belongs to another survivor."
                )
        ),
        Of(
            "notice",
            dialogs =>
                dialogs.SystemNotificationDialog.Show(
                    "The server closes for maintenance in 5 minutes.",
                    0,
                    NotifyType.Warning
                )
        ),
        InPlay("rate_us", static dialogs => dialogs.RateUsDialog, static (_, _) => { }),
        InPlay(
            "research_reward",
            static dialogs => dialogs.RewardNotifyDialog,
            static (dialog, _) => dialog.SetResearchId("sledging")
        ),
        InPlay(
            "question",
            static dialogs => dialogs.YesNoDialog,
            static (dialog, _) =>
                dialog.Setup(
                    "ui_pet_dismiss_title",
                    "ui_pet_dismiss_text",
                    "ui_pet_dismiss",
                    enableCancelButton: true,
                    isIrreversible: true
                )
        ),
        InPlay(
            "notify",
            static dialogs => dialogs.CustomNotifyDialog,
            static (dialog, _) => dialog.Setup("sledge_finished")
        ),
        InPlay(
            "warning",
            static dialogs => dialogs.CustomNotifyWarningDialog,
            static (dialog, _) =>
            {
                dialog.Setup("wolf_fell_warning");
                // Registers a confirm handler that does nothing, so confirming changes nothing in
                // the game. The letter stage uses the same dialog with another id and without a
                // handler.
                dialog.AddOnConfirm(static _ => { });
            }
        ),
        InPlay(
            "letter",
            static dialogs => dialogs.CustomNotifyWarningDialog,
            static (dialog, _) => dialog.Setup("ferry_letter")
        ),
        InPlay(
            "to_shop",
            static dialogs => dialogs.GoToShopGiftFoodDialog,
            static (dialog, _) => dialog.SetContent("gift_food")
        ),
        InPlay(
            "ending",
            static dialogs => dialogs.ShowMessageNotifyDialog,
            static (dialog, _) => dialog.Setup("ending", pauseGame: false)
        ),
        InPlay(
            "hint",
            static dialogs => dialogs.ForceShowMessageNotifyDialog,
            static (dialog, _) => dialog.Setup("pet_inventory_message_box", pauseGame: false)
        ),
        InPlay(
            "pay",
            static dialogs => dialogs.ActionStacksPayDialog,
            static (dialog, player) =>
                dialog.Setup(
                    player.Character,
                    player.References.Actions["pay_tinker"],
                    "tinker_order",
                    requirementCheck: true
                )
        ),
        InPlay(
            "wash",
            static dialogs => dialogs.CompleteCleanliness,
            static (dialog, player) =>
                dialog.SetAmount(player.Character, player.References.Actions["use_cleanliness"], "full_waterskin")
        ),
        InPlay(
            "totem",
            static dialogs => dialogs.UseTotemDialog,
            static (dialog, player) =>
            {
                // The price below asks for 2 fat. Giving 3 first means that the player can pay and
                // has at least one left.
                player.Character.Inventories.Give("fat", 3);
                dialog.SetAmount(
                    player.Character,
                    new InventoryStacksPrice(JsonReader.ReadNode("""{"stacks": {"fat": 2}}"""))
                );
            }
        ),
        InPlay("healer_sleep", static dialogs => dialogs.HealerDialogDarkScreen, static (_, _) => { }),
        new PlayStage(
            "dialog_healer_result",
            static battle => battle.Manager.OverlayDialogs!.HealerItemRewardDialog!.Show(),
            static game =>
            {
                // Generate comes first, because SelectItem refers by index to what the healer has
                // on offer.
                game.Player!.Healer.Generate();
                game.Player.Healer.SelectItem(0);
            }
        ),
        new MapStage("dialog_almanac", static map => map.Overlays.DiaryNotifyDialog.Show()),
        new MapStage(
            "dialog_energy",
            static map =>
            {
                map.Overlays.BuyEnergyDialog.SetText("ui_buy_energy_dialog_question", "10");
                map.Overlays.BuyEnergyDialog.Show();
            }
        ),
    ];

    /// <summary>
    /// Wraps the callback so that it receives a manager that is ready for use. The callback only
    /// has to choose a dialog, fill it and show it.
    /// </summary>
    static DialogStage Of(string name, Action<ModalDialogsManager> show) =>
        new(
            name,
            game =>
            {
                // The manager is stored on the game before Init receives that game, so code that
                // runs in Init can already reach it there.
                var dialogs = game.ModalDialogsManager = Make<ModalDialogsManager>(ModalDialogsManager.TemplatePath);
                dialogs.Init(game);
                show(dialogs);
            }
        );

    /// <summary>
    /// Splits an entry into finding a dialog and filling it, so that Show is called in one place
    /// and T is inferred from find. The battle must have its overlay dialogs and its player by the
    /// time the callback runs. The null-forgiving operators check nothing: a dialog that is null
    /// fails in setUp, or in Show if setUp is empty.
    /// </summary>
    static PlayStage InPlay<T>(string name, Func<OverlayDialogsController, T?> find, Action<T, Player> setUp)
        where T : ModalDialogController =>
        new(
            $"dialog_{name}",
            battle =>
            {
                var dialog = find(battle.Manager.OverlayDialogs!)!;
                setUp(dialog, battle.Manager.Player!);
                dialog.Show();
            }
        );

    /// <summary>
    /// Takes the world from World.Current, since the callback in Of is given only the game. It can
    /// therefore be used only while a world is current, as it is during Build.
    /// </summary>
    static T Make<T>(string template)
        where T : class => World.Current.Assets.FindOrPlaceholder<Template>(template).Create<T>();

    sealed class DialogStage(string name, Action<GameManager> show) : Stage
    {
        public override string Name => $"dialog_{name}";

        public override void Build(World world)
        {
            BuildWoods(world);
            // The base data is assigned before the component joins the world, so it is there for
            // whatever the component does on being added. The "base" content has to exist, as a
            // null text is not handled here.
            var game = new GameManager { BaseRawData = JsonReader.ReadNode(Content.ReadText("base", ".json")!) };
            // The game goes below world.Permanent, apart from the backdrop in world.Scene.
            world.Permanent.Create("game").AddComponent(game);
            // Runs last, because the callback creates the dialogs manager from a game that must
            // already hold its data and be part of the world.
            show(game);
        }

        /// <summary>Builds a cheap campfire backdrop.</summary>
        static void BuildWoods(World world)
        {
            Daylight.At(18.5f).Apply(world.Graphics, world.Scene.Create("sun").AddComponent<SunLight>());
            (world.Graphics.Fog.Start, world.Graphics.Fog.End) = (14, 60);
            var camera = world.Scene.Create("eye");
            camera.Transform.Position = new Vector3(0, 2.6f, -11);
            // The fire burns below the dialog.
            camera.Transform.LookAt(new Vector3(0, 3.1f, 0));
            camera.AddComponent<Camera>();
            Campfire.Build().MoveTo(world.Scene);

            var lit = new Material("lit");
            // Wear falls off with distance from the fire: the cap of 0.85 holds up to 1.25, at 3
            // it is 0.5, and from 5.5 onwards it is 0.
            Add(Ground.Meadow(80, 3, static at => Math.Clamp(1.1f - at.Length() / 5, 0, 0.85f)), Vector3.Zero);
            Mesh[] trees = [Trees.Spruce(1), Trees.Spruce(2), Trees.Birch(6)];
            // The fixed seed puts the trees in the same places each time, so views of different
            // dialogs share one backdrop.
            var random = new RandomSource(5);
            // The expression i * 7 % 10 runs through all ten digits in mixed order, and dividing
            // by 4 maps 0-3, 4-7 and 8-9 to the three meshes. The 90 trees are thus 36 of each
            // spruce and 18 birches. They fill a fan of 150 degrees, none nearer to the fire than
            // 7.
            for (var i = 0; i < 90; i++)
                Add(trees[i * 7 % 10 / 4], Angles.Direction(random.Range(-75f, 75f)) * random.Range(7f, 30f));

            // Adds only a renderer, with the one material shared by all props. Nothing here gets a
            // collider or a walkable surface, as no character moves in this scene.
            void Add(Mesh mesh, Vector3 at)
            {
                var prop = world.Scene.Create(mesh.Name);
                prop.Transform.Position = at;
                prop.AddComponent(new MeshRenderer(mesh, lit));
            }
        }
    }
}
