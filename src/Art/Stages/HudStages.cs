using System.Collections;
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Unused;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>The play HUD in states that are slow to reach by playing.</summary>
static class HudStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        new PlayStage("hud", ShowFight),
        new PlayStage("hud_markers", ShowMarkers),
        new PlayStage("hud_attacked", ShowAttackBehindWindow),
        new PlayStage("hud_level_up", ShowLevelUp),
        new PlayStage("hud_warning", ShowWarningAtLevelUp),
        new PlayStage("hud_builder", ShowWallUpgrade),
        new PlayStage("hud_builder_furniture", ShowFurniture),
    ];

    /// <summary>A hungry, bleeding survivor with worn gear faces a wolf.</summary>
    static void ShowFight(BattleController battle)
    {
        var (player, character, hud) = (battle.Manager.Player!, battle.Character, battle.BattleUiController);
        var speaker = battle.PlayerView.Transform;
        character.Stats["health"].SetAmount(62);
        character.Stats["hunger"].SetAmount(88);
        character.Stats["cold"].SetAmount(100);
        player.Resources["experience"].SetAmount(25);
        player.Resources["research_points"].SetAmount(2);
        var boots = (IDurabilityInventoryStack)character.TaggedEquip["boots"].Stack!;
        boots.AddDurability(1 - boots.Durability);
        foreach (var id in (string[])["bleeding", "bleeding", "warmed"])
        {
            var effect = player.References.Effects[id];
            character.Effects.Add(FactoryManager.Factory.Build<IEffect>(effect.Type, character, effect), default);
        }

        var wolf = battle.Location.Characters.CreateAvatar(
            "wolf",
            character.Position + new Vector3(3, 0, -1),
            player,
            270
        )!;
        wolf.Stats["health"].SetAmount(30);
        battle.PlayerView.SetTarget(battle.Characters[wolf]);
        new UiHpHudManager(battle.Manager).ShowHud(
            "25",
            HpHudType.Damage,
            battle.Characters[wolf].Transform,
            hud.MainCamera,
            new(32, 0.7f, 1)
        );
        hud.Speech(speaker, NotifyHudType.Neutral, NotifyHudPriority.Low, "player_condition_hungry", 9, 2, true);
        hud.FollowNotify("+ 3 Wood", NotifyHudType.Neutral, isLimited: false);
        hud.FollowNotify(TextHelper.Translate("inventory_is_full"), NotifyHudType.Bad, isLimited: false);
        hud.Notify(TextHelper.Translate("notify_stampede_coming"), NotifyHudType.Bad, isLimited: false);
    }

    /// <summary>The banner above an open window that warns of a wolf's bite.</summary>
    static void ShowAttackBehindWindow(BattleController battle)
    {
        var character = battle.Character;
        var wolf = FightStages.Spawn(battle, "wolf", character.Position + new Vector3(2, 0, 0));
        battle.OpenDialog("stats");
        battle.StartRoutine(Bite());

        IEnumerator Bite()
        {
            yield return Wait.Seconds(1);
            new WeaponStrike(battle.BattleContext, wolf, wolf.Weapon, character).Hit(
                character,
                20,
                wolf.Position,
                0,
                isDirect: true
            );
        }
    }

    /// <summary>A finished task takes the player to the next level.</summary>
    static void ShowLevelUp(BattleController battle)
    {
        var player = battle.Manager.Player!;
        player.Resources["experience"].SetAmount(25);
        var task = player.Quests["quest_09"];
        task.Activate();
        battle.StartRoutine(FinishTask());

        IEnumerator FinishTask()
        {
            yield return Wait.Seconds(1);
            task.IncCounter(player, 1);
        }
    }

    /// <summary>A finished task, a new level and a warning at the same moment.</summary>
    static void ShowWarningAtLevelUp(BattleController battle)
    {
        ShowLevelUp(battle);
        battle.StartRoutine(Warn());

        IEnumerator Warn()
        {
            yield return Wait.Seconds(1);
            battle.Manager.Player!.ShowNotificationMessage(NotifyHudType.Bad, "notify_hunters_return");
        }
    }

    /// <summary>The palette, with a wall of the hut selected.</summary>
    static void ShowWallUpgrade(BattleController battle)
    {
        var walls = battle.BuilderController.BuilderGridWall;
        battle.Character.Inventories.Give("wood", 2);
        battle.BattleUiController.Container.BuilderUiController.Open();
        battle
            .Location.Builder.GetWallModel(35, 40)!
            .DamageBuilding(battle.Manager.Player!, battle.Location, 20, awardSiegeReward: false);
        battle.BuilderController.Tool.SelectStructure(walls.FromModel(35, 40), walls);
    }

    /// <summary>More furniture than the list can show at once, with a draft of the first piece.</summary>
    static void ShowFurniture(BattleController battle)
    {
        var (bag, builderUi) = (battle.Character.Inventories, battle.BattleUiController.Container.BuilderUiController);
        foreach (var cell in bag.Cells.Where(static cell => !cell.IsEmpty))
            cell.Clear();
        var references = battle.Manager.References;
        var furniture = references.BuilderFurnitures.Keys.Where(references.InventoryStacks.ContainsKey);
        foreach (var id in furniture.TakeLast(19).Prepend("furniture_bed"))
            bag.Give(id, 1);
        builderUi.Open();
        builderUi.SetEnableInventory(bag.Cells.First(static cell => cell.Stack?.Id == "furniture_bed"));
    }

    /// <summary>The edge pointers, the damage vignette, the area indicators and the open emotions wheel.</summary>
    static void ShowMarkers(BattleController battle)
    {
        var (hud, origin) = (battle.BattleUiController.Container, battle.Character.Position);
        var goal = new SceneObject("goal", battle.Object).Transform;
        goal.Position = origin + new Vector3(30, 0, -10);
        hud.FollowPointer.Follow(goal, hideIfVisible: true);
        var enemy = new SceneObject("enemy", battle.Object).Transform;
        enemy.Position = origin - new Vector3(30, 0, 5);
        hud.EnemyFollowPointer.Follow(enemy, hideIfVisible: true);
        hud.DamageVignetController.Show();
        hud.ConnectionController.Root.Active = true;
        hud.EmotionsController.Container.Button.EmotionButtonsRoot.Active = true;
        AddIndicator(
            new SplashAttackShaderController
            {
                OuterRadius = 1,
                InnerRadius = 0.2f,
                BorderWidth = 0.08f,
                AlphaMultiply = 0.3f,
            }
        );
        AddIndicator(new SplashAttackRectShaderController { Length = 0.4f, BorderAlpha = 1 });

        void AddIndicator(SplashIndicatorController indicator)
        {
            var material = new Material("splash") { Blend = Blend.Transparent, TestsDepth = false };
            material.SetKeyword("RECTANGLE", indicator is SplashAttackRectShaderController);
            var quad = new SceneObject("indicator", battle.Object);
            quad.Transform.SetWorldPose(origin with { Y = 0.1f }, Angles.ToRotation(90, 0, 0), new Vector3(8));
            quad.AddComponent(new MeshRenderer(Mesh.Square, material) { CastsShadow = false });
            indicator.Color = KitColors.Danger;
            quad.AddComponent(indicator);
        }
    }
}
