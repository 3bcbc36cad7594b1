using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Nature;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>One stage per modal dialog, in front of a forest backdrop.</summary>
static class DialogStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        Of("quit", dialogs => dialogs.CloseAppDialog.Show()),
        Of("agreement", dialogs => dialogs.LicenseDialogController.Show()),
        Of(
            "news",
            dialogs =>
            {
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
        new PlayStage("dialog_rate_us", static battle => battle.Manager.OverlayDialogs!.RateUsDialog!.Show()),
        new PlayStage(
            "dialog_research_reward",
            static battle =>
            {
                var notice = battle.Manager.OverlayDialogs!.RewardNotifyDialog!;
                notice.SetResearchId("sledging");
                notice.Show();
            }
        ),
        OfScene(
            "question",
            dialogs =>
            {
                dialogs.YesNoDialog!.SetupByText(
                    "Leave the bunker?",
                    "What you have not taken with you stays here until it opens again.",
                    "Leave"
                );
                dialogs.YesNoDialog.Show();
            }
        ),
        OfScene(
            "warning",
            dialogs =>
            {
                var dialog = dialogs.CustomNotifyWarningDialog!;
                dialog.Image.Sprite = PictureOf("fur_coat");
                dialog.Caption.Text = "The frost is coming";
                dialog.Description.Text = "By the morning no fire will keep you warm in the shirt that you wear.";
                dialog.Warning.Text = "Whoever stays outside freezes to death.";
                dialog.Show();
            }
        ),
        OfScene(
            "to_shop",
            dialogs =>
            {
                var dialog = dialogs.GoToShopHungerDialog!;
                dialog.Icon.Sprite = PictureOf("dried_meat");
                dialog.Title.Text = "You are starving";
                dialog.Description.Text = "The trader has dried meat and bread.";
                dialog.ButtonTitle.Text = "To the trader";
                dialog.Show();
            }
        ),
    ];

    static DialogStage Of(string name, Action<ModalDialogsManager> show) =>
        new(
            name,
            game =>
            {
                var dialogs = game.ModalDialogsManager = Make<ModalDialogsManager>(ModalDialogsManager.TemplatePath);
                dialogs.Init(game);
                show(dialogs);
            }
        );

    static DialogStage OfScene(string name, Action<OverlayDialogsController> show) =>
        new(
            name,
            game =>
            {
                var dialogs = Make<OverlayDialogsController>(OverlayDialogsController.TemplatePath);
                dialogs.Init(game);
                show(dialogs);
            }
        );

    static Sprite PictureOf(string itemId) => World.Current.Assets.FindOrPlaceholder<Sprite>($"Icons/Items/{itemId}");

    static T Make<T>(string template)
        where T : class => World.Current.Assets.FindOrPlaceholder<Template>(template).Create<T>();

    sealed class DialogStage(string name, Action<GameManager> show) : Stage
    {
        public override string Name => $"dialog_{name}";

        public override void Build(World world)
        {
            BuildWoods(world);
            var game = new GameManager { BaseRawData = JsonReader.ReadNode(Content.ReadText("base", ".json")!) };
            world.Permanent.Create("game").AddComponent(game);
            show(game);
        }

        /// <summary>Builds a cheap campfire backdrop.</summary>
        static void BuildWoods(World world)
        {
            Daylight.At(18.5f).Apply(world.Graphics, world.Scene.Create("sun").AddComponent<SunLight>());
            (world.Graphics.Fog.Start, world.Graphics.Fog.End) = (14, 60);
            var camera = world.Scene.Create("eye");
            camera.Transform.Position = new Vector3(0, 2.6f, -11);
            camera.Transform.LookAt(new Vector3(0, 1.2f, 0));
            camera.AddComponent<Camera>();
            Campfire.Build().MoveTo(world.Scene);

            var lit = new Material("lit");
            Add(Ground.Meadow(80, 3, static at => Math.Clamp(1.1f - at.Length() / 5, 0, 0.85f)), Vector3.Zero);
            Mesh[] trees = [Trees.Spruce(1), Trees.Spruce(2), Trees.Birch(6)];
            var random = new RandomSource(5);
            for (var i = 0; i < 90; i++)
                Add(trees[i * 7 % 10 / 4], Angles.Direction(random.Range(-75f, 75f)) * random.Range(7f, 30f));

            void Add(Mesh mesh, Vector3 at)
            {
                var prop = world.Scene.Create(mesh.Name);
                prop.Transform.Position = at;
                prop.AddComponent(new MeshRenderer(mesh, lit));
            }
        }
    }
}
