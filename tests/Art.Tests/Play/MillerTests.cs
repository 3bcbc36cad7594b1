using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>The attacks on the Stranded Miller.</summary>
[Collection(nameof(StageRun))]
public sealed class MillerTests : RaidFixture
{
    const string Miller = "wave_event_2_main_npc";

    [Theory]
    [InlineData(0, "club")] // Beside the reaver
    [InlineData(-20, "mortar")]
    public void MillerFiresNoBlastWeaponWhileThePlayerIsNearItsTarget(float playerOffset, string expected)
    {
        Enter("stranded_miller", keepCharacters: true);
        var miller = Living(Miller).Single();
        miller.Wear("mortar");
        Hero.States.Activate("block_hits");
        Location.SetTrigger("miller_ready", true);
        foreach (var wave in (int[])[1, 2, 3])
            Location.SetTrigger($"wave_{wave}", true);
        Location.SetTrigger("miller_saved", true);
        Play.Run(1);

        var goal = miller.Position + Vector3.UnitX * 9;
        var reaver = FightStages.Spawn(Battle, "raider", goal);
        reaver.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        Play.Teleport(goal + new Vector3(playerOffset, 0, 1.5f));

        Play.RunUntil(() => miller.Weapon.Id == "club" || reaver.Health() < 95, 12);
        Assert.Equal(expected, miller.Weapon.Id);
        reaver.Stats["health"].SetAmount(0);
        Play.RunUntil(() => miller.Weapon.Id == "mortar", 5);
    }

    [Fact]
    public void MillerDoesNotTurnHisBackBetweenTwoBlows()
    {
        Enter("stranded_miller", keepCharacters: true);
        var miller = Living(Miller).Single();
        Play.Run(0.3);
        miller.SetPosition(miller.Position + 4 * Vector3.UnitX, sendEvent: true, strictConfirm: true);
        var reaver = FightStages.Spawn(Battle, "raider", miller.Position + Vector3.UnitX);
        reaver.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        Location.SetTrigger("miller_ready", true);
        Play.RunUntil(() => reaver.Health() < 95, 5);
        for (var time = 0.0; time < 5; time += 0.05)
        {
            Play.Run(0.05);
            Assert.True(reaver.IsDead || miller.GetAngleTo(reaver.Position - miller.Position) < 90);
        }
    }

    [Fact]
    public void MillerCanBeEquippedWithABodyAtHisFeet()
    {
        Enter("stranded_miller", keepCharacters: true);
        var miller = Living(Miller).Single();
        CreateBody(miller.Position + new Vector3(0.7f, 0, -0.5f));
        Play.Teleport(miller.Position - Vector3.UnitZ * 1.2f);
        Hero.Face(miller.Position);
        Play.Run(0.5);

        Assert.Same(miller, Hero.UseTarget.Item);
    }

    [Fact]
    public void WhatTheMillerWasGivenCanBeTakenFromHisBody()
    {
        Enter("stranded_miller", keepCharacters: true);
        var miller = Living(Miller).Single();
        miller.Wear("arbalest");
        Play.Teleport(miller.Position - Vector3.UnitZ);
        Hero.Face(miller.Position);
        Play.Run(0.5);
        var icon = Battle.BattleUiController.Container.MainUiController.Container.UseController.Container.Icon;
        Assert.Equal("Talk", icon.Sprite!.Name);

        miller.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, null, default));
        Play.Run(3);
        Assert.Equal("Chest", icon.Sprite!.Name);

        Press(Key.E);
        Play.RunUntil(() => Battle.DialogsController.CurrentDialog is not null, 3);
        Press(Key.F);
        Assert.Equal(1, Hero.OwnedAmount("arbalest"));
    }

    /// <summary>The guided miller stands a step further on.</summary>
    [Theory]
    [InlineData(0.2f)]
    [InlineData(0.75f)]
    public void BodyAtThePlayersFeetComesBeforeTheGuidedMiller(float distance)
    {
        Enter("stranded_miller", keepCharacters: true);
        var miller = Living(Miller).Single();
        var reaver = CreateBody(miller.Position - Vector3.UnitZ * 3);
        Play.Teleport(reaver.Position - Vector3.UnitZ * distance);
        Hero.SetRotation(Vector3.Zero, sendEvent: true);
        miller.SetPosition(Hero.Position + new Vector3(0.4f, 0, 1.1f), sendEvent: true, strictConfirm: true);
        Battle.QuestAssistView.SetMarkerPosition(miller.Position, isVisible: true);
        Play.Run(0.1);
        Assert.Same(reaver, Hero.UseTarget.Item);

        Press(Key.E);
        Play.RunUntil(() => Battle.DialogsController.CurrentDialog is not null, 3);
        Press(Key.Escape);
        Play.Run(0.5);
        Assert.Same(miller, Hero.UseTarget.Item);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.8f, 0)]
    [InlineData(0.6f, 0.6f)]
    public void ChestThatThePlayerStandsAtAndFacesComesBeforeABodyBesideIt(float x, float z)
    {
        Enter("stranded_miller", keepCharacters: true);
        Location.SetTrigger("miller_saved", true);
        var chest = Location.LootObjects["miller_chest"].Single();
        var reaver = CreateBody(chest.Position - Vector3.UnitZ * 2);
        Play.Teleport(chest.Position - Vector3.UnitZ * 0.9f);
        var body = Battle.Characters[reaver].CharacterContainer.UseMarckController;
        body.Transform.Position = Hero.Position + new Vector3(x, 0, z);
        Hero.Face(chest.Position);
        Play.Run(0.5);
        Assert.Same(chest, Hero.UseTarget.Item);
    }

    /// <summary>The chest stands askew, so that the player is inside its bounds. The miller is at the other side.</summary>
    [Theory]
    [InlineData(45, true)]
    [InlineData(190, false)]
    public void ChestThatThePlayerTouchesComesBeforeTheGuidedMillerOnlyIfFaced(float heading, bool isTarget)
    {
        Enter("stranded_miller", keepCharacters: true);
        Location.SetTrigger("miller_saved", true);
        var (miller, chest) = (Living(Miller).Single(), Location.LootObjects["miller_chest"].Single());
        Battle.LocationController.ObjectsCollection.LocationLoots[chest].Transform.Rotation = Angles.FromYaw(45);
        var toChest = Angles.Direction(45);
        Play.Teleport(chest.Position - toChest * 0.62f);
        miller.SetPosition(Hero.Position - toChest * 1.1f, sendEvent: true, strictConfirm: true);
        Battle.QuestAssistView.SetMarkerPosition(miller.Position, isVisible: true);
        Hero.SetRotation(new Vector3(0, heading, 0), sendEvent: true);
        Play.Run(0.5);
        Assert.Same(isTarget ? chest : miller, Hero.UseTarget.Item);
    }

    [Fact]
    public void ReaversAreGoneWhenThePlayerComesBackToTheMiller()
    {
        Enter("stranded_miller", keepCharacters: true);
        Location.SetTrigger("miller_ready", true);
        Play.RunUntil(() => Living("raider").Count == 2, 6);
        Assert.All(Living("raider"), static reaver => Assert.True(reaver.Position.Z > 5, "Far from the way in."));
        Hero.States.Activate("block_hits");

        RestartEvents();
        Play.Run(6);
        Assert.Empty(Living("raider"));

        Play.Teleport(Living(Miller).Single().Position - Vector3.UnitZ * 4);
        Play.RunUntil(() => Living("raider").Count == 2, 40);
    }

    [Fact]
    public void EachOfTheThreeAttacksHasItsReaversAndItsNotice()
    {
        Enter("stranded_miller", keepCharacters: true);
        Hero.States.Activate("block_hits");
        var notices = new List<string>();
        Play.Game.Player!.ShowNotification += (_, term) => notices.Add(term);
        Location.SetTrigger("miller_ready", true);
        foreach (var (attack, total, hunters) in ((int, int, int)[])[(1, 2, 0), (2, 2, 1), (3, 3, 1)])
        {
            Play.RunUntil(() => Living("raider").Any(), 6);
            var reavers = Living("raider");
            Assert.Equal(
                (total, hunters),
                (
                    reavers.Count,
                    reavers.Count(static reaver => reaver.AvatarDescription.DescriptionId == "raider_hunter")
                )
            );
            Assert.Equal($"notify_wave_{attack}", notices[^1]);
            reavers.ForEach(static reaver => reaver.Stats["health"].SetAmount(0));
            Play.Run(0.2);
        }
    }

    [Theory]
    [InlineData(5, "player", true)]
    [InlineData(5, "hound", true)]
    [InlineData(12, "player", false)]
    public void ReaverLeavesTheMillerForAPlayerNearbyWhoOrWhoseHoundStrikesIt(
        float distance,
        string striker,
        bool leaves
    )
    {
        Enter("stranded_miller", keepCharacters: true);
        Hero.States.Activate("block_hits");
        var miller = Living(Miller).Single();
        Play.Teleport(miller.Position - Vector3.UnitZ * distance);
        var reaver = FightStages.Spawn(Battle, "raider", miller.Position + Vector3.UnitZ * 2);
        reaver.SetBehaviour(Play.Game.References.Behaviours["wave_reaver"]);
        var health = miller.Health();
        Play.RunUntil(() => miller.Health() < health, 5);
        Assert.False(reaver.TargetPlayer);

        var attacker = striker == "player" ? Hero : FightStages.Spawn(Battle, striker, Hero.Position);
        reaver.TakeHit(attacker);
        var hasLeft = false;
        for (var i = 0; i < 40; i++)
        {
            Play.Run(0.1);
            hasLeft |= reaver.TargetPlayer;
        }
        Assert.Equal(leaves, hasLeft);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void OnlyTheAttackUnderWayBeginsAnewWhenThePlayerComesBackToTheMiller(bool isUnderWay, bool isKept)
    {
        Enter("stranded_miller", keepCharacters: true);
        foreach (var trigger in (string[])["miller_ready", "wave_1", "wave_2"])
            Location.SetTrigger(trigger, true);
        if (isUnderWay)
            FightStages.Spawn(Battle, "raider", new Vector3(12, 0, 12));

        RestartEvents();

        Assert.Equal((false, true, isKept), (IsSet("miller_ready"), IsSet("wave_1"), IsSet("wave_2")));
        Assert.Empty(Living("raider"));

        bool IsSet(string trigger) => Location.CheckTrigger(trigger);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MillerCallsForHelpOnlyUntilHeIsSaved(bool isSaved)
    {
        Enter("stranded_miller", keepCharacters: true);
        Location.SetTrigger("miller_saved", isSaved);
        var lines = new List<string>();
        var miller = Living(Miller).Single();
        miller.Talk += (phrase, _, _) => lines.Add(phrase);
        Play.Teleport(miller.Position - Vector3.UnitZ * 3);
        Play.Run(1);
        Assert.Equal(isSaved ? [] : ["speech_miller_plead"], lines);
    }

    [Theory]
    [InlineData("equip_npc")]
    [InlineData("stats")]
    public void MillersAttackersWaitUntilTheWindowIsClosed(string window)
    {
        Enter("stranded_miller", keepCharacters: true);
        var miller = Battle.Characters[Living(Miller).Single()];
        Play.Game.ModelView.DialogsModel.Open(
            window,
            new Dictionary<string, object?> { ["character_controller"] = miller }
        );
        Location.SetTrigger("miller_ready", true);
        Play.Run(9);
        Assert.Empty(Living("raider"));
        Battle.DialogsController.HideDialog();
        Play.RunUntil(() => Living("raider").Any(), 6);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void MillersChestOpensOnlyIfMillerSurvivesThreeWaves(bool isGuarded)
    {
        Enter("stranded_miller", keepCharacters: true);
        var (miller, chest) = (Living(Miller).Single(), Location.LootObjects["miller_chest"].Single());
        Play.Teleport(miller.Position - Vector3.UnitZ * 1.2f);
        Press(Key.E);
        Play.RunUntil(() => Play.Game.ModelView.DialogsModel.Dialogs!.CurrentDialog is not null, 3);
        Press(Key.Escape);
        Hero.States.Activate("block_hits");
        Play.Teleport(new Vector3(15, 0, 15));
        var music = SoundRecorder.Attach(Play.Game).Music;

        foreach (var wave in isGuarded ? (int[])[1, 2, 3] : [1])
        {
            Play.RunUntil(() => Location.CheckTrigger($"wave_{wave}"), 35);
            // Moves the player away, because reavers attack the nearest.
            Play.Teleport(-Living("raider")[0].Position with { Y = 0 });
            var health = miller.Health();
            Play.RunUntil(() => miller.Health() < health, 30);
            if (isGuarded)
                Living("raider").ForEach(reaver => reaver.Stats["health"].SetAmount(0));
            else
                miller.Stats["health"].SetAmount(0);
        }
        Play.Run(6);
        Assert.Equal(
            (isGuarded, isGuarded ? 1 : 0),
            (chest.GetUnlock().IsUnlocked, Resource("millers_saved").GetAmount())
        );

        // Danger music plays while a reaver lives, even if the miller is dead.
        Assert.Equal(isGuarded ? "music_wild" : "music_danger", music[^1]);
        Living("raider").ForEach(reaver => reaver.Stats["health"].SetAmount(0));
        Play.RunUntil(() => music[^1] == "music_wild", 3);
    }

    [Theory]
    [InlineData(false, 420)]
    [InlineData(true, 5)]
    public void MillerAppearsForATiredPlayerAndWaitsUntilVisited(bool isVisited, int secondsLeft)
    {
        Enter();
        var (player, locations) = (Play.Game.Player!, Play.Game.LocationsManager);
        var miller = player.GlobalMapMovement.Events["stranded_miller"];
        for (var i = 0; i < 4; i++)
            player.References.Actions["buy_old_map"].Reward.Award(player);
        Resource("energy").SetAmount(0);
        player.Quests["quest_16"].Activate();
        locations.LeaveLocations();
        Assert.True(miller.IsVisible);

        if (isVisited)
            miller.MapLocation!.EnterReward.Award(player);
        miller.SetTs(5);
        locations.LeaveLocations();
        Assert.Equal(secondsLeft, miller.SecondsLeft, tolerance: 1);
    }

    CharacterModel CreateBody(Vector3 position)
    {
        var reaver = FightStages.Spawn(Battle, "raider", position);
        reaver.Inventories.Add(RaidStages.CreateStack(Battle, "stone", 1));
        reaver.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, null, default));
        Play.Run(3);
        return reaver;
    }
}
