using System.Globalization;
using System.Numerics;
using Emberhold.Art.Screens;
using Emberhold.Client.App;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Clearing;

/// <summary>HUD panel with the player's name, level and needs.</summary>
public sealed class SurvivorPanel : Component
{
    static readonly (string Stat, Sprite Icon, Color Color)[] Needs =
    [
        ("health", ScreenIcons.Heart, Palette.Rust),
        ("hunger", ScreenIcons.Meat, Palette.Amber),
        ("thirst", ScreenIcons.Drop, Palette.Stone),
        ("cold", ScreenIcons.Flame, Palette.Snow),
    ];

    static readonly Sprite Round = Shapes.Panel(6);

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

        foreach (var (stat, icon, color) in Needs)
            AddNeed(player.Character.Stats[stat], icon, color);

        void ShowName(string text) => name.Text = text;

        void OnLevelChanged(IResource resource, int oldValue, int newValue) => ShowLevel();

        void ShowLevel() => level.Text = texts.Translate("ui_survivor_level", experience.CurrentLevelIndex + 1);
    }

    /// <summary>A full bar is good: for needs that grow, it shows the remaining headroom.</summary>
    void AddNeed(IResource need, Sprite icon, Color color)
    {
        var line = SceneObject.Rectangle(need.Id, Object);
        line.AddComponent(new Row { Spacing = 12, Alignment = new Vector2(0, 0.5f) });
        line.AddComponent(new LayoutElement { PreferredHeight = 24 });
        Part(line, "icon", icon, color).AddComponent(new LayoutElement { PreferredWidth = 24, PreferredHeight = 24 });
        var bar = Part(line, "bar", Round, Widgets.Sunken);
        bar.AddComponent(new LayoutElement { PreferredWidth = 192, PreferredHeight = 12 });
        var rest = Part(bar, "rest", Round, color);
        rest.Rect.Stretch();
        var number = Widgets.Text(line, "", 18);
        number.Alignment = TextAlignment.MiddleRight;
        number.Object.AddComponent(new LayoutElement { PreferredWidth = 32 });
        need.AmountChanged += OnChanged;
        unsubscribe.Add(() => need.AmountChanged -= OnChanged);
        Show();

        void OnChanged(IResource resource, double oldValue, double newValue) => Show();

        void Show()
        {
            var maximum = need is ConsumableResource consumable ? consumable.Maximum : ((LimitedResource)need).Maximum;
            var left = need.Id == "health" ? need.GetAmount() : maximum - need.GetAmount();
            number.Text = left.ToInt().ToString(CultureInfo.InvariantCulture);
            rest.Rect.AnchorMax = new Vector2((float)Math.Clamp(left / maximum, 0, 1), 1);
            rest.Active = left > 0;
        }
    }

    static SceneObject Part(SceneObject parent, string name, Sprite sprite, Color color)
    {
        var part = SceneObject.Rectangle(name, parent);
        part.AddComponent(new Image { Sprite = sprite, Color = color });
        return part;
    }
}
