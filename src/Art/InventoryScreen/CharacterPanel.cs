/*
 * Builds the stats dialog by adding children to one shared panel and storing references to them in
 * the dialog, its CharacterStatsPanel and the equipment slots controller. Build adds the identity
 * row first, then a middle row holding slots, the figure, more slots and the stats column; the
 * order of the calls is the order on screen. The stat lines go through AddLine, and those with a
 * pulsing label also through AddNumber, which gives them a player for the shared clips. Those
 * clips find the number by its object name.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.InventoryScreen;

/// <summary>Layout of the stats dialog: the live figure between its equipment slots, with needs and combat stats.</summary>
static class CharacterPanel
{
    const float Width = 944;
    /// <summary>
    /// Links the clips to the labels: Pulse uses it as the key of its poses and AddLine gives it to
    /// the number object. Both must use the same name or the pulse moves nothing.
    /// </summary>
    const string NumberName = "number";

    /// <summary>
    /// Built once and shared by the ClipPlayer of every line that AddNumber makes. The clip names
    /// come from the label components, so a label can ask for its own clip.
    /// </summary>
    static readonly AnimationClip[] Pulses =
    [
        Pulse(StatLabelComponent.Clip, 1.3f),
        Pulse(HungryLabelComponent.Clip, 1.4f),
    ];
    static readonly Sprite Mitten = KitIcons.Icon(
        "mitten",
        "M7 16V8A5 5 0 0 1 17 8V10.5L19 8.6A1.7 1.7 0 0 1 21.3 11L17 16Z M8.4 14.6H16.400L20.3 10.1L19.9 9.7L15.6 13.700V8A3.6 3.6 0 0 0 8.4 8Z M6.5 17.2H17.5V21.5H6.5Z M7.9 18.6V20.1H16.1V18.6Z"
    );

    public static StatsDialog Build(InventoryLayout layout)
    {
        var (dialog, stats) = (new StatsDialog(), new CharacterStatsPanel());
        var panel = layout.AddPanel(dialog, Width, null, out _);
        // The tab bar is not part of the panel, so it is hidden and listed in Panels here to be
        // shown and hidden with the dialog.
        dialog.Panels.Add(InventoryScene.AddTabs(layout.Frame, dialog.DialogId).Hidden());
        dialog.Stats = panel.AddComponent(stats);
        AddIdentity(panel, dialog, stats);
        var middle = panel.AddRow(16).FillHeight();
        middle.GetComponent<Row>()!.StretchesHeight = true;
        // The controller must exist before the two AddSlots calls below, because both fill its
        // TaggedCells. It is also stored in Ui, where code outside this dialog can reach the
        // equipment slots.
        var slots = layout.Ui.EquipSlotsController = middle.AddComponent(
            new InventorySlotsController { Root = middle }
        );
        AddSlots(middle, slots, "head", "chest", "hands", "legs", "boots");
        dialog.Figure = AddFigure(middle, out var rotator);
        dialog.Rotator = rotator;
        AddSlots(middle, slots, "weapon", "backpack", "quick", "second_quick", "crossbow");
        AddStats(middle, stats);
        return dialog;
    }

    /// <summary>Adds a column of captioned equipment slots.</summary>
    public static void AddSlots(SceneObject parent, InventorySlotsController slots, params string[] tags)
    {
        // As wide as one cell, so that the captions below cannot widen the column.
        var column = parent.AddStack(8).Sized(width: ItemCells.Size);
        foreach (var tag in tags)
        {
            // Two tags need a cell controller of their own; any other tag gets the plain one. A
            // new tag also needs a ui_equipment_slot_ term and, unless the fallback icon will do,
            // a case in SlotIcon.
            var view = tag switch
            {
                "second_quick" => new SubscriptionInventoryCellController(),
                "crossbow" => new CrossbowArrowInventoryCellController(),
                _ => new InventoryCellController(),
            };
            var entry = column.AddStack(2);
            slots.TaggedCells[tag] = ItemCells.Cell(entry, view, SlotIcon(tag));
            // Points the cell's root at the whole entry, so that hiding the root takes the caption
            // along with the tile. It follows ItemCells.Cell so that this value is the one that
            // stays.
            view.Container.Root = entry;
            var caption = entry.AddText((TextStyle.Caption with { Size = 16 }).Centered, $"ui_equipment_slot_{tag}");
            caption.Shrinking().Object.Sized(ItemCells.Size, 22);
        }
    }

    /// <summary>
    /// Builds the stage in back to front order: glow, shadow, then the model. The figure component
    /// and the rotator receive the same model root, so what is placed under it turns when the
    /// player drags on the stage.
    /// </summary>
    public static CharacterFigure AddFigure(SceneObject parent, out DragRotator rotator)
    {
        var stage = SceneObject.Rectangle("figure", parent).FillWidth();
        stage.AddArea("glow", -24).Paint(Gradients.Glow, Palette.Amber.WithAlpha(0.2f));
        stage
            .AddPinned("shadow", new Vector2(0.5f, 0), 0, 2, 440, 68)
            .Paint(Gradients.Glow, Color.Black.WithAlpha(0.8f));
        var model = Widgets.Model(stage);
        // The negative insets let the picture reach 16 beyond the stage at the sides.
        model.Rect.Stretch(-16, 8, -16);
        model.ShowHeight(2.05f);
        model.ModelRoot.Transform.Yaw = 198;
        rotator = stage.AddComponent(new DragRotator(model.ModelRoot.Transform));
        return stage.AddComponent(new CharacterFigure { CharacterPlacer = model.ModelRoot });
    }

    /// <summary>
    /// Fills the top row: the level badge, the name over the experience bar, and the customize
    /// button. The labels and the bar are handed to the stats panel, but the button goes to the
    /// dialog.
    /// </summary>
    static void AddIdentity(SceneObject panel, StatsDialog dialog, CharacterStatsPanel stats)
    {
        var row = panel.AddRow(16).Sized(height: 80);
        var badge = row.AddIcon(Shapes.Disc, 80, Widgets.Sunken).Object;
        badge.AddRing(80, 3, Palette.Amber);
        stats.LevelNumberLabel = badge.AddText((TextStyle.Title with { Size = 32 }).Centered);
        // The number covers the whole disc, so its centred text lands in the middle of the badge.
        stats.LevelNumberLabel.Rect.Stretch();
        var texts = row.AddColumn(10).FillWidth();
        stats.NameLabel = texts.AddText(TextStyle.Title with { Size = 32 });
        var experience = texts.AddRow(12);
        experience.AddText(TextStyle.Caption, "ui_stats_experience");
        stats.ExpProgressBar = SceneObject
            .Rectangle("experience", experience)
            .FillWidth()
            .Sized(height: 8)
            .AsAnimatedBar(Palette.Amber, 4);
        dialog.CustomizeButton = row.AddIconButton(DialogIcons.Pen);
    }

    /// <summary>
    /// The tags quick and second_quick have no case and take the fallback, as would an unknown tag,
    /// so a misspelt tag shows the Heal icon instead of failing.
    /// </summary>
    static Sprite SlotIcon(string tag) =>
        tag switch
        {
            "head" => HudIcons.Get("Head"),
            "chest" => HudIcons.Get("Shirt"),
            "hands" => Mitten,
            "legs" => HudIcons.Get("Legs"),
            "boots" => HudIcons.Get("Boots"),
            "weapon" => HudIcons.Get("Blade"),
            "backpack" => HudIcons.Get("Bag"),
            "crossbow" => HudIcons.Get("Bolt"),
            _ => HudIcons.Get("Heal"),
        };

    /// <summary>
    /// Adds the conditions, a gap and the combat values from top to bottom. The two local functions
    /// share the column and differ in the label type they make; needs also get a tooltip.
    /// </summary>
    static void AddStats(SceneObject parent, CharacterStatsPanel stats)
    {
        var column = parent.AddColumn(8).Sized(width: 256);
        column.GetComponent<Column>()!.Padding = new Edges(16, 0, 0, 0);
        column.GetComponent<Column>()!.Alignment = new Vector2(0.5f);
        column.AddText(TextStyle.Caption, "ui_stats_condition");
        stats.HealthController = AddHealth(column);
        AddNeed("hunger", ScreenIcons.Meat, KitColors.Food);
        AddNeed("thirst", ScreenIcons.Drop, KitColors.Water);
        AddNeed("cold", HudIcons.Thermometer, Palette.Snow);
        AddNeed("defecate", HudIcons.Get("Toilet"), KitColors.Leaf);
        SceneObject.Rectangle("gap", column).Sized(height: 8);
        column.AddText(TextStyle.Caption, "ui_stats_combat");
        stats.AttackLabel = AddStat("damage", "Blade");
        stats.AttackSpeedLabel = AddStat("attack_speed", "Fist");
        // Shows one decimal, so 2 reads as 2.0 under an English culture.
        stats.AttackSpeedLabel.Format = "F1";
        stats.ArmorLabel = AddStat("armor", "Shirt");
        stats.MoveSpeedLabel = AddStat("move_speed", "speed");

        void AddNeed(string id, Sprite icon, Color color)
        {
            // The id serves three times: as the key in NeedLabels, as the caption term and as the
            // stem of the tooltip terms. For hunger these terms are ui_stats_hunger and
            // ui_stats_hunger_description.
            var label = stats.NeedLabels[id] = AddNumber(
                column,
                new HungryLabelComponent { Colors = [(0, KitColors.Danger), (20, Palette.Amber), (40, Palette.Bone)] },
                id,
                icon,
                color
            );
            // The label sits on the row itself, so this is the row's background, painted in
            // AddLine. It must take pointer events for the tooltip trigger on the same object to
            // notice the pointer.
            label.Object.GetComponent<Image>()!.IsPointerTarget = true;
            label.Object.AddComponent(
                new ItemTooltipTrigger { Terms = ($"ui_stats_{id}", $"ui_stats_{id}_description") }
            );
        }

        // Sets the default and decrease colours; the increase colour comes from AddNumber. The
        // label is returned so that the caller can store it and change its format.
        StatLabelComponent AddStat(string id, string icon) =>
            AddNumber(
                column,
                new StatLabelComponent { DefaultColor = Palette.Bone, DecreaseColor = KitColors.Danger },
                id,
                HudIcons.Get(icon),
                Palette.Bone.WithAlpha(0.7f)
            );
    }

    /// <summary>
    /// Uses AddLine directly, since health has a bar and a controller of its own in place of a
    /// pulsing label.
    /// </summary>
    static HealthController AddHealth(SceneObject column)
    {
        var amount = AddLine(column, "health", ScreenIcons.Heart, KitColors.Blood, out var row);
        // Floating keeps the bar out of the row's layout, so the insets place it. Of the row's
        // height of 56, the insets 6 and 46 leave a strip 4 high, and the radius of 2 rounds its
        // ends.
        var bar = SceneObject.Rectangle("bar", row).Floating();
        bar.Rect.Stretch(14, 6, 14, 46);
        var container = new HealthContainer
        {
            RootGo = bar,
            HealthAmountLabel = amount,
            BarAnimation = bar.AsAnimatedBar(KitColors.Blood, 2),
        };
        // The inner call is evaluated first, so the container is already on the row when its
        // controller is added.
        return row.AddComponent(new HealthController { Container = row.AddComponent(container) });
    }

    /// <summary>
    /// Completes a label that the caller has partly set up, and puts it on the row with its clip
    /// player. The player must sit above the number in the tree to animate it by name. Being
    /// generic, the method returns the caller's own label type.
    /// </summary>
    static T AddNumber<T>(SceneObject column, T label, string id, Sprite icon, Color color)
        where T : PulsingLabel
    {
        label.AmountStat = AddLine(column, id, icon, color, out var row);
        (label.AnimationStat, label.IncreaseColor) = (row.AddComponent(new ClipPlayer(Pulses)), KitColors.Leaf);
        return row.AddComponent(label);
    }

    /// <summary>
    /// Builds the line that health, needs and combat stats share: icon, caption, number. The
    /// caption takes the free width and shrinks its text, so a long translation does not push the
    /// number out. The row is passed out because callers add their components to it.
    /// </summary>
    static CustomText AddLine(SceneObject column, string id, Sprite icon, Color color, out SceneObject row)
    {
        row = column.AddRow(10).Sized(height: 56);
        row.GetComponent<Row>()!.Padding = new Edges(14, 0, 14, 0);
        row.Paint(Widgets.Sunken.WithAlpha(0.6f));
        row.AddIcon(icon, 28, color);
        row.AddText(
                TextStyle.Paragraph with
                {
                    Size = 19,
                    Wraps = false,
                    Alignment = TextAlignment.MiddleLeft,
                },
                $"ui_stats_{id}"
            )
            .Shrinking()
            .Object.FillWidth()
            .Sized(height: 32);
        // The clip sets the number's local position too, so it sits in a slot that the row lays out.
        var number = SceneObject
            .Rectangle("slot", row)
            .Sized(52, 32)
            .AddText(TextStyle.Number with { Alignment = TextAlignment.MiddleRight });
        // Must stay equal to the key used in Pulse.
        number.Object.Name = NumberName;
        number.Rect.Stretch();
        return number;
    }

    /// <summary>
    /// Starts and ends at rest, so a finished pulse leaves the number at its normal size. The peak
    /// is at 0.2 of a range that ends at 1, which makes the growth quick and the return slow.
    /// </summary>
    static AnimationClip Pulse(string name, float scale) =>
        new ClipBuilder(name, 0.9f)
            .Pose(0, new KeyPose { { NumberName, PartPose.Rest } })
            .Pose(0.2f, new KeyPose { { NumberName, PartPose.Rest with { Scale = new Vector3(scale) } } })
            .Pose(1, new KeyPose { { NumberName, PartPose.Rest } })
            .Build();
}
