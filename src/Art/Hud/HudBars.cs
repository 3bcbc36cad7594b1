using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using static Emberhold.Art.Kit.Anchors;
using static Emberhold.Art.Kit.KitColors;

namespace Emberhold.Art.Hud;

/// <summary>Layouts of the health, need, experience and durability displays.</summary>
static class HudBars
{
    const int EffectSlots = 6;
    const float EffectSize = 44;

    /// <summary>The bars start to the right of the level badge.</summary>
    const float BarsLeft = 96;

    const float BarsWidth = 256;
    const float NeedWidth = 88;

    /// <summary>The panel in the top left corner that holds the player's bars.</summary>
    public static SceneObject VitalsPanel(SceneObject parent)
    {
        var panel = parent.AddPinned("vitals", TopLeft, 24, -24, BarsLeft + BarsWidth + 16, 104);
        panel.Backing(16);
        return panel;
    }

    public static HealthController PlayerHealth(SceneObject panel)
    {
        var host = panel.AddArea("health").Isolated();
        var root = host.AddArea("root");
        var bar = BloodBar(root.AddPinned("bar", TopLeft, BarsLeft, -40, BarsWidth, 24));
        var name = root.AddPinned("name", TopLeft, BarsLeft, -10, BarsWidth - 72, 26)
            .Write(TextStyle.Hud(20, TextAlignment.MiddleLeft));
        name.Overflow = TextOverflow.Ellipsis;
        return Health(host, root, bar, name, Effects(root.AddPinned("effects", TopLeft, 0, -112), TopLeft));
    }

    /// <summary>One line that fits above the header of a screen.</summary>
    public static WindowVitals WindowVitals(SceneObject canvas)
    {
        const float healthWidth = 200;
        var panel = canvas.AddPinned("vitals", TopLeft, 24, -16, healthWidth + 3 * NeedWidth + 28, 40).Hidden();
        panel.Backing(12);
        var host = panel.AddPinned("health", Left, 12, 0, healthWidth, 24);
        var root = host.AddArea("root");
        return canvas.AddComponent(
            new WindowVitals
            {
                Root = panel,
                Health = Health(host, root, BloodBar(root.AddArea("bar"))),
                Needs = Needs(panel, healthWidth + 28, -11),
            }
        );
    }

    public static HealthController EnemyHealth(SceneObject parent)
    {
        var host = parent.AddPinned("enemy health", Top, 0, -24, 352, 72).Isolated();
        var root = host.AddArea("root");
        root.Paint(Shapes.Panel(16), Plate);
        var frame = root.AddArea("frame").Paint(Shapes.Frame(16, 1.5f), Edge);
        var bar = root.AddPinned("bar", Bottom, 0, 12, 320, 22).AsAnimatedBar(Blood, 6);
        var name = root.AddPinned("name", Top, 0, -8, 272, 26).Write(TextStyle.Hud(20));
        name.Overflow = TextOverflow.Ellipsis;
        var health = Health(host, root, bar, name, Effects(root.AddPinned("effects", Top, 0, -80), Top));
        health.Container.BarLabel = frame;
        health.Container.BotAutoGo = root.AddPinned("bot", TopRight, -16, -11, 20, 20);
        health.Container.BotAutoGo.Paint(HudIcons.Get("Auto"), Palette.Stone);
        health.Container.AttitudeColors = new()
        {
            [Attitude.Aggressive] = (Blood, Blood),
            [Attitude.Neutral] = (Color.FromHex("#B98A3C"), Edge),
            [Attitude.Friendly] = (Palette.Moss * 1.15f, Palette.Moss),
        };
        return health;
    }

    public static List<NeedMeter> Needs(SceneObject panel, float left = BarsLeft, float top = -74)
    {
        (string Stat, Sprite Icon, Color Color)[] needs =
        [
            ("hunger", ScreenIcons.Meat, Food),
            ("thirst", ScreenIcons.Drop, Water),
            ("cold", HudIcons.Thermometer, Palette.Snow),
        ];
        return
        [
            .. needs.Select(
                (need, i) =>
                {
                    var meter = panel.AddPinned(need.Stat, TopLeft, left + i * NeedWidth, top, 80, 18);
                    meter.AddPinned("icon", Left, 0, 0, 18, 18).Paint(need.Icon, need.Color);
                    var track = meter.AddPinned("track", Left, 22, 0, 58, 8);
                    track.Paint(Shapes.Panel(3), Trough);
                    return meter.AddComponent(
                        new NeedMeter
                        {
                            Stat = need.Stat,
                            Fill = track.AddArea("fill").Paint(Shapes.Panel(3), need.Color),
                            NormalColor = need.Color,
                            CriticalColor = Danger,
                        }
                    );
                }
            ),
        ];
    }

    /// <summary>The level badge, ringed by the progress towards the next level.</summary>
    public static ExperienceController Experience(SceneObject panel)
    {
        const float size = 72;
        var host = panel.AddArea("experience").Isolated();
        var badge = host.AddPinned("level", Left, 12, 0, size, size);
        badge.Paint(Shapes.Disc, Trough);
        badge.AddRing(size, 6, Palette.Stone.WithAlpha(0.3f));
        var gain = host.AddPinned("gain", TopRight, -16, -10, 96, 26);
        var boost = host.AddPinned("boost", Left, 48, -38, 0, 22).Hidden();
        boost.Rect.Pivot = Center;
        var container = new ExperienceContainer
        {
            BarAnimation = badge.AddComponent(
                new BarAnimation
                {
                    BarBack = badge.AddRing(size, 6, Color.Clear),
                    Bar = badge.AddRing(size, 6, Palette.Amber),
                    DecColor = Blood,
                    IncColor = Palette.Bone,
                }
            ),
            LevelLabel = badge.AddArea("number").Write(TextStyle.Hud(30)),
            ExpLabel = gain.Write(TextStyle.Hud(20, TextAlignment.MiddleRight).Outlined),
            ExpAnimation = gain.Flash(1.6f),
            ExpBoostGo = boost,
            BoostAmountLabel = boost.AsPill(15, 8),
            DelayAnimation = boost.AddComponent(
                new ScaleAnimation
                {
                    From = Vector3.One,
                    To = new Vector3(1.25f),
                    Duration = 0.2f,
                    PinPong = true,
                }
            ),
            LevelUpSfx = host.AddComponent(
                new SfxInstanceController
                {
                    TemplateId = "rising_embers",
                    AutoDestruction = true,
                    DestructionDelay = 4,
                }
            ),
        };
        return host.AddComponent(new ExperienceController { Container = host.AddComponent(container) });
    }

    /// <summary>A row of equipment silhouettes beside the vitals.</summary>
    public static DurabilityController Durability(SceneObject panel)
    {
        var host = panel.AddPinned("durability", TopLeft, panel.Rect.Size.X + 8, 0, 176, 48);
        var root = host.AddArea("root").Hidden();
        root.Backing(12);
        (string Tag, string Icon)[] parts =
        [
            ("weapon", "Blade"),
            ("head", "Head"),
            ("chest", "Shirt"),
            ("legs", "Legs"),
            ("boots", "Boots"),
        ];
        var container = new DurabilityContainer
        {
            RootGo = root,
            SteelarmWeapon = HudIcons.Get("Blade"),
            FirearmWeapon = HudIcons.Get("Bolt"),
            NormalColor = Palette.Stone,
            BrokenColor = Danger,
        };
        foreach (var (i, (tag, icon)) in parts.Index())
            container.Parts[tag] = root.AddPinned(tag, Left, 10 + i * 32, 0, 28, 28)
                .Paint(HudIcons.Get(icon), Palette.Stone);
        return host.AddComponent(new DurabilityController { Container = host.AddComponent(container) });
    }

    static BarAnimation BloodBar(SceneObject widget)
    {
        var bar = widget.AsAnimatedBar(Blood, 6);
        widget.AddPinned("heart", Left, 4, 0, 18, 18).Paint(ScreenIcons.Heart, Palette.Bone);
        return bar;
    }

    static HealthController Health(
        SceneObject host,
        SceneObject root,
        BarAnimation bar,
        CustomText? name = null,
        EffectStatusRowView? effects = null
    )
    {
        var container = new HealthContainer
        {
            RootGo = root.Hidden(),
            BarAnimation = bar,
            CharacterNameLabel = name,
            HealthAmountLabel = bar.Object.AddArea("amount").Write(TextStyle.Hud(17).Outlined),
            EffectStatusRow = effects,
        };
        return host.AddComponent(new HealthController { Container = host.AddComponent(container) });
    }

    static EffectStatusRowView Effects(SceneObject host, Vector2 alignment)
    {
        var row = host.Isolated().AddPinned("row", alignment, 0, 0, 0, EffectSize).Hidden();
        row.AddComponent(new Row { Spacing = 8 });
        row.AddComponent(new ContentFitter { FitsWidth = true, FitsHeight = false });
        return host.AddComponent(
            new EffectStatusRowView
            {
                Root = row,
                Slots = [.. Enumerable.Range(0, EffectSlots).Select(_ => EffectSlot(row))],
            }
        );
    }

    static EffectStatusIconView EffectSlot(SceneObject row)
    {
        var slot = SceneObject.Rectangle("effect", row).Hidden();
        slot.AddComponent(new LayoutElement { PreferredWidth = EffectSize, PreferredHeight = EffectSize });
        var view = new EffectStatusIconView
        {
            Root = slot,
            Plate = slot.Paint(Shapes.Disc, Plate),
            Track = slot.AddRing(EffectSize, 3, Color.White),
            Arc = slot.AddRing(EffectSize, 3, Palette.Bone),
            Icon = slot.AddIcon(null, 26, Palette.Bone),
            CountRoot = slot.AddPinned("count", BottomRight, 4, -4, 20, 20),
        };
        view.CountRoot.Paint(Shapes.Disc, Palette.Slate);
        view.CountLabel = view.CountRoot.AddArea("number").Write(TextStyle.Hud(14));
        return slot.AddComponent(view);
    }
}
