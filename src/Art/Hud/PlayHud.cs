/*
 * Assembles the play HUD as one object tree and returns the controller that runs it. Build creates
 * a host, a root under it and the areas for vitals, minimap, actions and menu, then passes these
 * areas to helper builders whose results fill a single MainUiContainer. The container and its
 * controller both sit on the host, so RootGo can be switched without touching the object they live
 * on.
 */
using Emberhold.Art.BattlePass;
using Emberhold.Art.Kit;
using Emberhold.Art.Shop;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using static Emberhold.Art.Kit.Anchors;

namespace Emberhold.Art.Hud;

/// <summary>
/// The main panel of the play HUD. Vitals are top left, the target top centre and the minimap top right; actions are
/// bottom centre and screens bottom right.
/// </summary>
static class PlayHud
{
    /// <summary>
    /// The initializer runs from top to bottom, so the order of the menu entries is the order in
    /// which their buttons are added to the row. The numbers given to the action buttons are
    /// offsets: the quick buttons stand 80 apart at -312, -232 and -152, and use and attack mirror
    /// each other at -56 and 56.
    /// </summary>
    public static MainUiController Build(SceneObject canvas)
    {
        var host = canvas.AddArea("main panel");
        var root = host.AddArea("root");
        var vitals = HudBars.VitalsPanel(root);
        var minimap = root.AddPinned("minimap", TopRight, -24, -24, HudMinimap.Size, HudMinimap.Size);
        var actions = root.AddArea("actions");
        var menu = HudButtons.MenuRow(root);
        var container = new MainUiContainer
        {
            RootGo = root,
            NormalModeRootGo = actions,
            HealthController = HudBars.PlayerHealth(vitals),
            NeedMeters = HudBars.Needs(vitals),
            ExperienceController = HudBars.Experience(vitals),
            DurabilityController = HudBars.Durability(vitals),
            EnemyHealthController = HudBars.EnemyHealth(root),
            QuestScoreController = Score(root),
            Minimap = minimap,
            RadarRenderer = HudMinimap.Radar(minimap),
            CrossbowArrowButtonController = HudButtons.Quick(actions, -312, "crossbow"),
            SecondQuickButtonController = HudButtons.Quick(actions, -232, "second_quick"),
            QuickButtonController = HudButtons.Quick(actions, -152, "quick"),
            UseController = HudButtons.Use(actions, -56),
            AttackController = HudButtons.Attack(actions, 56),
            SneakController = HudButtons.Perk(actions, 152, new SneakController()),
            AutoUseContoller = HudButtons.Perk(actions, 232, new AutoUseController()),
            BuilderButtonController = HudButtons.Menu(menu, new BuilderButtonController(), "Build"),
            InventoryButtonContoller = HudButtons.Menu(menu, new InventoryButtonController(), "Bag"),
            CraftButtonContoller = HudButtons.Craft(menu),
            DiaryButtonController = BattlePassLayouts.Button(menu),
            StoreButtonController = HudButtons.Counted(menu, new StoreButtonController(), "Shop"),
            OffersPanelController = ShopLayout.OfferButton(menu),
            SettingsController = HudButtons.Settings(menu),
        };
        HudButtons.AddTooltips(root);
        return host.AddComponent(new MainUiController { Container = host.AddComponent(container) });
    }

    /// <summary>
    /// Puts the score panel under the minimap. The minimap starts 24 below the top and is Size
    /// high, so an offset of 32 plus Size leaves a gap of 8. The panel starts hidden, and its
    /// controller is therefore added to the parent.
    /// </summary>
    static QuestScoreController Score(SceneObject parent)
    {
        var panel = parent.AddPinned("score", TopRight, -24, -32 - HudMinimap.Size, HudMinimap.Size, 72).Hidden();
        panel.Backing(12);
        return parent.AddComponent(
            new QuestScoreController
            {
                Root = panel,
                YourName = Cell(-8, TextAlignment.MiddleLeft),
                YourScore = Cell(-8, TextAlignment.MiddleRight),
                OpponentName = Cell(-36, TextAlignment.MiddleLeft),
                OpponentScore = Cell(-36, TextAlignment.MiddleRight),
            }
        );

        // Name and score of one player share a rectangle and differ in alignment. Rows of 28 at -8
        // and -36 cover 8 to 64 of the panel's 72, and the width leaves 16 free at either side.
        CustomText Cell(float y, TextAlignment alignment) =>
            panel.AddPinned("text", Top, 0, y, HudMinimap.Size - 32, 28).Write(TextStyle.Hud(19, alignment));
    }
}
