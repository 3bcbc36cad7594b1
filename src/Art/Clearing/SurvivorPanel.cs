using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Resources;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Clearing;

/// <summary>Who the player is and how he fares, as long as he lives: name, level and needs.</summary>
public sealed class SurvivorPanel : Component
{
    static readonly (string Stat, string Term, Color Color)[] Needs =
    [
        ("health", "ui_need_health", Palette.Rust),
        ("hunger", "ui_need_hunger", Palette.Amber),
        ("thirst", "ui_need_thirst", Palette.Stone),
        ("cold", "ui_need_cold", Palette.Snow),
    ];

    readonly List<Action> unsubscribe = [];

    public static SceneObject Build(GameManager manager)
    {
        var screen = SceneObject.Rectangle("survivor panel");
        screen.AddComponent<Canvas>();
        var panel = Widgets.Panel(screen, "survivor");
        panel.Rect.Pin(new Vector2(0, 1), new Vector2(24, -24), new Vector2(320, 0));
        panel.AddComponent(
            new Column
            {
                Padding = new Edges(24),
                Spacing = 8,
                StretchesWidth = true,
            }
        );
        panel.AddComponent<ContentFitter>();
        panel.AddComponent<SurvivorPanel>().Fill(manager);

        var quit = Widgets.Button(screen, manager.World.Texts.Translate("ui_button_quit"));
        quit.Object.Rect.Pin(Vector2.One, new Vector2(-24, -24), new Vector2(160, 56));
        quit.Clicked += manager.ModalDialogsManager!.CloseAppDialog.Show;
        return screen;
    }

    protected override void OnDestroyed() => unsubscribe.ForEach(static action => action());

    void Fill(GameManager manager)
    {
        var (player, texts) = (manager.Player!, manager.World.Texts);
        var name = Widgets.Title(Object, player.Name);
        player.OnSetPlayerName += ShowName;
        unsubscribe.Add(() => player.OnSetPlayerName -= ShowName);

        var level = Widgets.Text(Object, "");
        var experience = (ExperienceResource)player.Resources["experience"];
        experience.LevelChanged += OnLevelChanged;
        unsubscribe.Add(() => experience.LevelChanged -= OnLevelChanged);
        ShowLevel();

        foreach (var (stat, term, color) in Needs)
            AddNeed(player.Character.Stats[stat], texts.Translate(term), color);

        void ShowName(string text) => name.Text = text;

        void OnLevelChanged(IResource resource, int oldValue, int newValue) => ShowLevel();

        void ShowLevel() => level.Text = texts.Translate("ui_survivor_level", experience.CurrentLevelIndex + 1);
    }

    void AddNeed(IResource need, string title, Color color)
    {
        var text = Widgets.Text(Object, "", 18);
        var bar = SceneObject.Rectangle(need.Id, Object);
        bar.AddComponent(new LayoutElement { PreferredHeight = 8 });
        bar.AddComponent(new Image { Color = Widgets.Sunken });
        var rest = SceneObject.Rectangle("amount", bar);
        rest.Rect.Stretch();
        rest.AddComponent(new Image { Color = color });
        need.AmountChanged += OnChanged;
        unsubscribe.Add(() => need.AmountChanged -= OnChanged);
        Show();

        void OnChanged(IResource resource, double oldValue, double newValue) => Show();

        void Show()
        {
            var maximum = need is ConsumableResource consumable ? consumable.Maximum : ((LimitedResource)need).Maximum;
            text.Text = $"{title}  {need.GetAmount().ToInt()}";
            rest.Rect.AnchorMax = new Vector2((float)Math.Clamp(need.GetAmount() / maximum, 0, 1), 1);
        }
    }
}
