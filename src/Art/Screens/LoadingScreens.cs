using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.App.Loading;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Screens;

/// <summary>
/// Loading screens: a full-screen painting with a tip and a progress bar. Drawn above every scene and below the system
/// dialogs.
/// </summary>
static class LoadingScreens
{
    const int Order = 90;
    const float Margin = 64;

    /// <summary>Gradient that darkens the bottom of a painting behind the text.</summary>
    static readonly Texture Shade = MakeShade();

    public static void Register(AssetLibrary assets) =>
        assets.AddTemplate(LoadManager.TemplatePath, () => Build(assets));

    static SceneObject Build(AssetLibrary assets)
    {
        var canvas = SceneObject.Rectangle("loading screens");
        canvas.AddComponent(
            new Canvas
            {
                Kind = CanvasKind.Overlay,
                Order = Order,
                MinWidth = ScreenFrame.MinCanvasWidth,
            }
        );
        var screens = canvas.AddComponent(
            new LoadManager
            {
                DefaultScreen = BuildTitleScreen(canvas, "fire", Palette.Bone),
                TutorialScreen = BuildTitleScreen(canvas, "morning", Palette.Slate),
                LocationScreen = BuildTravelScreen(canvas, assets),
            }
        );
        // Visible from the first frame.
        (screens.DefaultScreen.Root.Active, screens.DefaultScreen.CanvasGroup.Alpha) = (true, 1);
        return canvas;
    }

    static Texture MakeShade()
    {
        const int height = 64;
        var pixels = new byte[height * 4];
        for (var y = 0; y < height; y++)
        {
            var progress = 1 - (float)y / (height - 1);
            ReadOnlySpan<byte> row = [8, 10, 16, (byte)(235 * progress * progress * (3 - 2 * progress))];
            row.CopyTo(pixels.AsSpan(y * 4));
        }
        return new Texture("shade", 1, height, pixels) { Repeats = false, Mipmaps = false };
    }

    /// <summary>The start-up screen with the game's title.</summary>
    static LoadingScreenController BuildTitleScreen(SceneObject canvas, string painting, Color title)
    {
        var screen = BuildCommon(canvas, new LoadingScreenController(), painting);
        var name = Widgets.Title(screen.Root, "EMBERHOLD");
        (name.FontSize, name.CharacterSpacing, name.Color) = (112, 24, title);
        name.Alignment = TextAlignment.Centered;
        name.Rect.Pin(new Vector2(0.5f, 1), new Vector2(0, -120), new Vector2(1400, 140));
        var tip = Widgets.Text(screen.Root, "", 24);
        tip.Alignment = TextAlignment.Centered;
        tip.Rect.Pin(new Vector2(0.5f, 0), new Vector2(0, Margin + 40), new Vector2(1100, 72));
        tip.Object.AddComponent<TermText>();
        tip.Object.AddComponent<ChangingTip>();
        return screen;
    }

    /// <summary>The travel screen with a card describing the destination.</summary>
    static LocationScreenController BuildTravelScreen(SceneObject canvas, AssetLibrary assets)
    {
        var screen = BuildCommon(canvas, new LocationScreenController(), "morning");
        screen.DefaultBackground = screen.Root.Find("painting")!;
        var shaft = screen.Backgrounds["seed_vault"] = AddPainting(screen.Root, "shaft").Hidden();
        shaft.MoveToFirst();
        var card = Widgets.Panel(screen.Root, "place");
        card.Rect.Pin(new Vector2(0, 1), new Vector2(Margin, -Margin), new Vector2(528, 0));
        card.AddComponent(
            new Column
            {
                Padding = new Edges(24),
                Spacing = 16,
                StretchesWidth = true,
            }
        );
        card.AddComponent<ContentFitter>();
        screen.LocationImage = Picture(card, new Vector2(480, 270));
        screen.LocationNameLabel = card.AddText(TextStyle.Message with { Size = 36 });
        (screen.LocationNameLabel.Font, screen.LocationNameLabel.Color) = (Font.Heading, Palette.Bone);
        screen.LocationNameLabel.Alignment = TextAlignment.MiddleLeft;

        var hour = screen.LocationParametersGo = Line(card);
        screen.DayNightIcon = Picture(hour, new Vector2(24));
        screen.DayNightIcon.Color = Palette.Amber;
        screen.TimeLabel = Number(hour);
        screen.TemperatureLabel = Number(hour);
        (screen.Day, screen.Night, screen.Twilight) = (ScreenIcons.Sun, ScreenIcons.Moon, ScreenIcons.Horizon);
        screen.MapSprite = assets.Find<Sprite>("Places/land")!;

        var threat = screen.ThreatLevelPanelGo = Line(card);
        for (var i = 0; i < 5; i++)
        {
            var skull = Picture(threat, new Vector2(24));
            (skull.Sprite, skull.Color) = (ScreenIcons.Skull, KitColors.Danger);
            screen.ThreatLevelList.Add(skull);
        }

        var needs = Line(card);
        screen.PlayerParamsController = needs.AddComponent(
            new PlayerParamsController
            {
                GoodColor = Palette.Bone,
                BadColor = KitColors.Warning,
                HealthLabel = Need(needs, ScreenIcons.Heart, Palette.Rust),
                EnergyLabel = Need(needs, ScreenIcons.Bolt, Palette.Amber),
                HungerLabel = Need(needs, ScreenIcons.Meat, Palette.Moss),
                ThirstLabel = Need(needs, ScreenIcons.Drop, Palette.Stone),
            }
        );

        var texts = SceneObject.Rectangle("tip", screen.Root);
        texts.Rect.Pin(Vector2.Zero, new Vector2(Margin, Margin + 8), new Vector2(1200, 112));
        texts.AddComponent(new Column { Spacing = 8, StretchesWidth = true });
        screen.TipImage = Picture(screen.Root, new Vector2(64));
        screen.TipImage.Rect.Pin(Vector2.Zero, new Vector2(Margin, Margin + 128), new Vector2(64));
        screen.TipImageGo = screen.TipImage.Object;
        var caption = texts.AddText(TextStyle.Message with { Size = 28 });
        (caption.Font, caption.Color) = (Font.Heading, Palette.Amber);
        var text = texts.AddText(TextStyle.Message with { Size = 24 });
        caption.Alignment = text.Alignment = TextAlignment.TopLeft;
        screen.TipCaptionLocalize = caption.Object.AddComponent<TermText>();
        screen.TipTextLocalize = text.Object.AddComponent<TermText>();
        return screen;
    }

    /// <summary>Builds the shared parts: painting, progress bar and version label.</summary>
    static T BuildCommon<T>(SceneObject canvas, T screen, string painting)
        where T : LoadingScreenController
    {
        var screenObject = canvas.AddArea(painting);
        var root = screen.Root = SceneObject.Rectangle("root", screenObject);
        root.Rect.Stretch();
        root.Active = false;
        root.AddComponent(new Image { Color = Color.Black });
        screen.CanvasGroup = root.AddComponent(new Group { Alpha = 0 });

        AddPainting(root, painting);
        var shade = root.AddArea("shade");
        shade.Rect.AnchorMax = new Vector2(1, 0.36f);
        shade.AddComponent(new Image { Texture = Shade });

        var track = SceneObject.Rectangle("track", root);
        track.Rect.Stretch(Margin, 0, Margin);
        track.Rect.AnchorMax = new Vector2(1, 0);
        (track.Rect.OffsetMin, track.Rect.OffsetMax) = (new Vector2(Margin, 44), new Vector2(-Margin, 48));
        track.AddComponent(new Image { Color = Palette.Bone.WithAlpha(0.2f) });
        var bar = track.AddArea("bar");
        screen.ProgressImage = bar.AddComponent(new Image { Color = Palette.Bone, FillAmount = 0 });

        var version = screen.VersionLabel = root.AddText(TextStyle.Message with { Size = 14 });
        version.Rect.Pin(new Vector2(1, 0), new Vector2(-Margin, 12), new Vector2(480, 24));
        (version.Alignment, version.Color) = (TextAlignment.MiddleRight, Palette.Bone.WithAlpha(0.3f));
        version.IsPointerTarget = true;
        screen.UidButton = version.Object.AddComponent(new Button { Tints = ControlTints.None });
        return screenObject.AddComponent(screen);
    }

    static SceneObject AddPainting(SceneObject root, string painting)
    {
        var picture = SceneObject.Rectangle("painting", root);
        picture.AddComponent<Image>();
        picture.AddComponent(new CoverImage($"Paintings/{painting}"));
        return picture;
    }

    static SceneObject Line(SceneObject parent)
    {
        var line = SceneObject.Rectangle("line", parent);
        line.AddComponent(new Row { Spacing = 12, Alignment = new Vector2(0, 0.5f) });
        return line;
    }

    static Image Picture(SceneObject parent, Vector2 size)
    {
        var picture = SceneObject.Rectangle("picture", parent);
        picture.AddComponent(new LayoutElement { PreferredWidth = size.X, PreferredHeight = size.Y });
        return picture.Paint(null, Color.White);
    }

    static CustomText Number(SceneObject line)
    {
        var number = line.AddText(TextStyle.Message);
        number.Alignment = TextAlignment.MiddleLeft;
        number.Object.AddComponent(new LayoutElement { PreferredWidth = 76 });
        return number;
    }

    static CustomText Need(SceneObject line, Sprite icon, Color color)
    {
        var picture = Picture(line, new Vector2(24));
        (picture.Sprite, picture.Color) = (icon, color);
        return Number(line);
    }

    /// <summary>Cycles through built-in tips, which need no static data.</summary>
    sealed class ChangingTip : Component, IUpdate
    {
        const int Tips = 6;
        const float Seconds = 9;
        int shown;
        float left;

        protected override void OnEnabled() => left = 0;

        public void Update()
        {
            left -= World.Time.Delta;
            if (left > 0)
                return;
            left = Seconds;
            // Never the same tip twice in a row.
            shown = (shown + RandomSource.Cosmetic.Range(1, Tips)) % Tips;
            GetComponent<TermText>()!.Term = $"tip_start_{shown}";
        }
    }
}
