using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Emberhold.Art.Vault;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Vault;

/// <summary>The story from the death of Mother Stump to the ending, and what follows it.</summary>
public sealed class HomecomingTests : IDisposable
{
    static readonly Vector3 Fire = new(-4.5f, 0, -4.5f);
    static readonly Vector3 Far = new(20, 0, 20);

    PlayFixture play = null!;

    CharacterModel Hero => play.Battle.Character;

    LocationModel Place => play.Battle.Location;

    Player Player => play.Game.Player!;

    List<CharacterModel> Guests =>
        [.. Place.Characters.Where(static npc => npc.AvatarDescription.DescriptionId.StartsWith("guest_"))];

    public void Dispose() => play.Dispose();

    [Theory]
    [InlineData(3, 4, false, false)]
    [InlineData(3, 0, true, false)] // The bag is full.
    [InlineData(3, 6, true, true)]
    [InlineData(1, 4, false, true)]
    [InlineData(1, 0, false, false)]
    public void SeedTaskNeedsTheChestsBarleyUnlessSomeIsAlreadyOnItsWay(
        int floor,
        int carried,
        bool isOpened,
        bool isCompleted
    )
    {
        play = new PlayFixture(
            game =>
            {
                VaultStages.Arrive(game, floor);
                game.StartQuests();
            },
            Starting("quest_19_seed")
        );
        play.RemoveCharacters();
        if (carried > 0)
            Hero.Inventories.Give("barley", carried);
        if (isOpened)
        {
            Player.Resources["mother_stump_burnt"].SetAmount(1);
            var chest = Place.LootObjects["vault_seed_chest"][0];
            chest.UnlockModel.Unlock(Place, play.Battle.BattleContext.CreateArguments());
            if (carried > 0)
                chest.Inventories.ClearCells();
        }

        play.Run(0.5);

        Assert.Equal(isCompleted, Player.Quests["quest_19_seed"].Completed);
    }

    [Theory]
    [InlineData(false, false, 0, 1)]
    [InlineData(true, false, 1, 0)]
    [InlineData(false, true, 0, 1)]
    public void HerbBedIsDugForPlayersWhoHaveNone(bool carriesOne, bool hasBuiltOne, int carried, int built)
    {
        play = new PlayFixture(
            game =>
            {
                if (carriesOne)
                    game.Player!.Character.Inventories.Give("furniture_herb_bed", 1);
                game.StartQuests();
            },
            Starting("quest_19_bed")
        );
        if (hasBuiltOne)
            BuildHerbBed();

        play.Run(2);

        Assert.Equal(
            (carried, built, built > 0),
            (
                Hero.OwnedAmount("furniture_herb_bed"),
                Place.Builder.Furnitures.Count(static item => item.Id == "furniture_herb_bed"),
                Player.Quests["quest_19_bed"].Completed
            )
        );
    }

    [Fact]
    public void HerbBedIsHandedOverIfThereIsNoRoomByTheFire()
    {
        play = new PlayFixture(
            static game =>
            {
                var (home, player) = (game.LocationsManager.GetPlayerLocation(), game.Player!);
                foreach (var (x, y) in ((int, int)[])[(18, 17), (18, 15), (17, 18), (19, 18), (14, 18)])
                    home.AddFurniture(player, "furniture_stool", x, y);
                game.StartQuests();
            },
            Starting("quest_19_bed")
        );

        play.Run(2);

        Assert.Equal(1, Hero.OwnedAmount("furniture_herb_bed"));
    }

    [Theory]
    [InlineData("quest_19", "", 1)]
    [InlineData("quest_19", "bag", 0)]
    [InlineData("quest_19", "sown", 0)]
    [InlineData("long_table", "", 1)]
    [InlineData("long_table", "bag", 0)]
    [InlineData("long_table", "basket", 0)]
    [InlineData("long_table", "strongbox", 0)]
    [InlineData("long_table", "bed", 0)]
    public void KeeperSendsSeedToPlayersWhoHaveNoneLeft(string quest, string place, int expected)
    {
        play = new PlayFixture(static game => game.StartQuests());
        Player.Quests[quest].Activate();
        var store =
            place is "" or "bag" ? Hero.Inventories
            : place == "sown" ? BuildHerbBed().Workbench.InputInventories
            : place == "bed" ? BuildHerbBed().Workbench.OutputInventories
            : ((ContainerFurnitureBuilding)Place.AddFurniture(Player, $"furniture_{place}", 10, 10)).Inventories;
        if (place != "")
            store.Give("barley", 1);

        for (var meal = 0; meal < 2; meal++)
        {
            play.Run(31);
            Assert.Equal(expected, Player.ShopInbox.CountAvailable("barley"));
            Player.ShopInbox.Items.ToList().ForEach(Player.ShopInbox.RemoveItem);
        }
    }

    [Fact]
    public void GuestsComeWhileTheBarleyRipensAndTheirTalkAtTheFireLeadsToTheEnding()
    {
        play = new PlayFixture(static game => game.StartQuests(), Starting("quest_19"));
        var message = new PlayScreens(play.Battle).Overlays.ShowMessageNotifyDialog!;
        Player.GlobalMapMovement.Events["horde"].SetTs(60);
        play.Teleport(new Vector3(8, 0, 0));
        var bed = BuildHerbBed();
        bed.Workbench.InputInventories.Give("barley", 1);

        for (var second = 0; second < 35; second++)
        {
            play.Run(1);
            bed.Workbench.Update(Player);
        }
        Assert.True(Player.Quests["quest_19"].Completed);
        Assert.Null(Stampede.GetSecondsLeft(Player));
        Assert.All(Guests, static guest => Assert.InRange(Vector3.Distance(guest.Position, Fire), 1, 3));
        Assert.Equal(4, Guests.Count);

        // They light the fire and wait until the player joins them.
        play.Run(10);
        var spoken = new List<string>();
        foreach (var guest in Guests)
            guest.Talk += (phrase, _, _) => spoken.Add(phrase);
        Hero.States["manual_move"].Activate(Hero);
        play.Teleport(Fire + new Vector3(1.6f, 0, 1.6f));
        play.Run(3);
        Assert.Equal((true, 0), (Hero.States["warming"].Activated, spoken.Count));
        Hero.Stats["thirst"].SetAmount(95);
        play.Run(1);
        Assert.False(Player.Quests["quest_thirst"].IsInProgress);
        Hero.States["manual_move"].Deactivate(Hero);
        play.Run(1);
        Assert.InRange(Hero.Stats["thirst"].GetAmount(), 0, 1);
        for (var second = 0; second < 50 && !message.IsShow; second++)
            play.Run(1);

        Assert.Equal(
            [
                "speech_guest_miller_1",
                "speech_guest_pedlar_1",
                "speech_guest_tinker_1",
                "speech_guest_herbwife_1",
                "speech_guest_miller_2",
                "speech_guest_tinker_2",
                "speech_guest_pedlar_2",
                "speech_guest_herbwife_2",
            ],
            spoken
        );
        Assert.Equal(
            (true, "The Ember Holds", "Stay by the fire"),
            (message.IsShow, message.Header.Text, message.ConfirmLabel!.Text)
        );
        // The player stays seated while the message is open, and looks at the fire.
        Assert.True(Hero.States["emoting"].Activated);
        Assert.InRange(Angles.YawOf(Fire - Hero.Position) - Hero.Rotation.Y, -15, 15);
        play.Run(2);
        play.World.Input.Press(Key.W);
        play.Run(0.1);
        Assert.True(message.IsShow);

        // The Miller has brought bread, as the next task says.
        var loaves = Hero.OwnedAmount("bread");
        message.Hide();
        play.Run(8);
        Assert.Equal(("speech_visitor_miller_2", loaves + 3), (spoken[^1], Hero.OwnedAmount("bread")));
    }

    [Fact]
    public void ShopAndItsOfferAreHiddenAtTheFireUntilTheEnding()
    {
        play = new PlayFixture(
            static game =>
            {
                game.Player!.Offers.GrantOffer("half_price_kit");
                game.StartQuests();
            },
            Starting("quest_19_hearth")
        );
        var widgets = play.Battle.BattleUiController.Container.MainUiController.Container;

        play.Teleport(new Vector3(8, 0, 0));
        play.Run(1);
        Assert.Equal((true, true), Shown());
        Place.Campfires.First().Light();
        play.Teleport(Fire + new Vector3(1.6f, 0, 1.6f));
        play.Run(1);
        Assert.Equal((false, false), Shown());
        Complete(Player, "quest_19_hearth");
        play.Run(0.1);
        Assert.Equal((true, true), Shown());

        (bool, bool) Shown() =>
            (widgets.StoreButtonController.Container.Root.Active, widgets.OffersPanelController.Root.Active);
    }

    [Fact]
    public void StampedeThatWaitedForThePlayerTurnsAwayBeforeTheEndingAndSaysSo()
    {
        play = new PlayFixture(
            static game =>
            {
                game.Player!.GlobalMapMovement.Events["horde"].SetTs(1);
                game.StartQuests();
            },
            Starting("quest_19")
        );
        var notices = new List<string>();
        Player.ShowNotification += (_, term) => notices.Add(term);

        play.Run(12);

        Assert.Equal(["notify_stampede_turned"], notices);
        Assert.Equal((null, false), (Stampede.GetSecondsLeft(Player), Player.Quests["stampede_clock"].IsInProgress));
    }

    [Fact]
    public void GuestsOfAnInterruptedVisitComeAnew()
    {
        play = new PlayFixture(
            static game =>
            {
                var home = game.LocationsManager.GetPlayerLocation();
                home.SpawnNpcModel("guest_miller", Fire, 0, game.Player!, initPosition: true);
                home.SetTrigger("guests", true);
                home.SetTrigger("guests_talk", true);
                game.StartQuests();
            },
            Starting("quest_19_hearth")
        );
        Assert.Empty(Guests);
        Assert.False(Place.CheckTrigger("guests_talk"));

        play.Run(4);

        Assert.Equal(4, Guests.Count);
    }

    [Fact]
    public void NoDeadWolfLiesAmongTheGuests()
    {
        play = new PlayFixture(static game => game.StartQuests(), Starting("quest_19"));
        play.Run(0.2);
        foreach (var kind in (string[])["wolf", "lone_wolf"])
            Place.SpawnNpcModel(kind, Fire, 0, Player, initPosition: true)!.Stats["health"].SetAmount(0);
        Assert.Equal(2, Place.Characters.Count(static npc => npc.IsDead));

        Place.Description.LoadLocationReward.Award(Player, play.Battle.BattleContext.CreateArguments());

        Assert.DoesNotContain(Place.Characters, static npc => npc.IsDead);
    }

    [Fact]
    public void GuestsLeaveTogetherAndDoNotStandInAHeapAtTheTrailsEnd()
    {
        play = new PlayFixture();
        Player.References.LocationEventActions["guests_come"].Make(Player, Place, Arguments.None);
        play.Run(35);
        Place.SetTrigger("guests_talk", true);
        var (secondsAtEnd, secondsInHeap) = (0f, 0f);

        for (var second = 0f; second < 200 && Guests.Count > 0; second += 0.5f)
        {
            play.Run(0.5);
            var waiting = Guests.Where(static guest => guest.Position.Z < -27).ToList();
            secondsAtEnd += waiting.Count > 0 ? 0.5f : 0;
            secondsInHeap += waiting.Any(one =>
                waiting.Any(other => other != one && Vector3.Distance(one.Position, other.Position) < 0.8f)
            )
                ? 0.5f
                : 0;
        }

        Assert.Empty(Guests);
        Assert.InRange(secondsAtEnd, 0, 10);
        Assert.Equal(0, secondsInHeap);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(600, 0)]
    public void VisitorsComeAfterTheEndingUnlessAStampedeIsOnItsWay(int secondsToStampede, int expected)
    {
        play = new PlayFixture(static game =>
        {
            game.StartQuests();
            Complete(game.Player!, "quest_19_hearth");
            game.Player!.Resources["visitor_rest_until"].SetAmount(0);
        });
        if (secondsToStampede > 0)
            Player.GlobalMapMovement.Events["horde"].SetTs(secondsToStampede);
        Hero.SetPosition(Far, sendEvent: true, strictConfirm: true);

        play.Run(50);

        Assert.Equal(expected, Place.Characters.Count(npc => Vector3.Distance(npc.Position, Fire) < 3));
        // An arrow leads there until they have met.
        Assert.Equal(expected == 1, IsPointedAtFrom(Far));
        IsPointedAtFrom(Fire);
        Assert.False(IsPointedAtFrom(Far));
        Assert.DoesNotContain(Place.Characters, static npc => npc.States["npc_notify"].Activated);

        bool IsPointedAtFrom(Vector3 position)
        {
            Hero.SetPosition(position, sendEvent: true, strictConfirm: true);
            play.Run(1);
            return play.Battle.BattleUiController.Container.HealerFollowPointer.PointerIcon.Enabled;
        }
    }

    [Fact]
    public void MillerIsNotStrandedWhileHeIsAGuest()
    {
        play = new PlayFixture();
        var (map, actions) = (Player.GlobalMapMovement, Player.References.LocationEventActions);
        var stranded = map.Events["stranded_miller"];
        map.SpawnEventBehaviour(
            new PossibleEvent(
                stranded.Description,
                map.GlobalMapDescription.Locations["stranded_miller"],
                300,
                Point: 8
            )
        );
        for (var i = 0; i < 40; i++)
            actions["visitor_comes"].Make(Player, Place, Arguments.None);
        Assert.DoesNotContain(Guests, static guest => guest.AvatarDescription.DescriptionId == "guest_miller");

        Player.Resources["miller_rest_until"].SetAmount(0);
        actions["guests_come"].Make(Player, Place, Arguments.None);
        play.Run(0.1);
        Assert.False(stranded.IsVisible);
        Assert.True(Player.Resources["miller_rest_until"].GetAmount() > Player.TsNow.Now);
    }

    [Theory]
    [InlineData(-2.4f, -5.3f)]
    [InlineData(-5.1f, -2.8f)]
    [InlineData(-6, -3.5f)]
    [InlineData(-6.4f, -4.7f)]
    public void GuestsLeaveRoomForAPlayerOnTheirSeats(float x, float z)
    {
        play = new PlayFixture();
        play.Teleport(new Vector3(x, 0, z));
        Player.References.LocationEventActions["guests_come"].Make(Player, Place, Arguments.None);

        play.RunUntil(() => Place.CheckTrigger("guests_at_fire"), 60);
        play.Run(8);

        CharacterModel[] sitting = [Hero, .. Guests];
        foreach (var (index, guest) in sitting.Index())
        foreach (var neighbour in sitting[..index])
            Assert.InRange(Vector3.Distance(guest.Position, neighbour.Position), 0.85f, 6);
    }

    [Theory]
    [InlineData(0, 1.2f)]
    [InlineData(45, 1.2f)]
    [InlineData(90, 1.2f)]
    [InlineData(135, 1.2f)]
    [InlineData(180, 1.2f)]
    [InlineData(225, 1.2f)] // Between the fire and the benches, like the next two.
    [InlineData(270, 1.2f)]
    [InlineData(315, 1.2f)]
    [InlineData(225, 2.4f)] // At the end of a bench.
    public void GuestsReachTheirSeatsAndTheEndingFollowsWhereverThePlayerStands(float yaw, float distance)
    {
        play = new PlayFixture(static game => game.StartQuests(), Starting("quest_19_hearth"));
        var message = new PlayScreens(play.Battle).Overlays.ShowMessageNotifyDialog!;
        play.Teleport(Fire + Vector3.Transform(new Vector3(0, 0, distance), Angles.FromYaw(yaw)));

        play.RunUntil(() => message.IsShow, 90);

        Assert.Equal("The Ember Holds", message.Header.Text);
        Assert.Equal(4, Guests.Count);
        Assert.All(Guests, guest => Assert.InRange(Vector3.Distance(guest.Position, Hero.Position), 0.85f, 6));
    }

    /// <summary>The ending's message would vanish with the scene.</summary>
    [Fact]
    public void TalkThatEndsAsThePlayerLeavesIsHeldAgain()
    {
        play = new PlayFixture(static game => game.StartQuests(), Starting("quest_19_hearth"));
        play.Run(0.5);
        Place.SetTrigger("guests_told", true);
        Place.Leave();
        play.Run(0.5);
        play.Revisit();
        play.Teleport(Fire + 1.2f * Vector3.UnitX);
        var message = new PlayScreens(play.Battle).Overlays.ShowMessageNotifyDialog!;
        play.RunUntil(() => message.IsShow, 90);
    }

    [Fact]
    public void VisitorGreetsAPlayerInItsPlace()
    {
        play = new PlayFixture(static game =>
        {
            game.StartQuests();
            Complete(game.Player!, "quest_19_hearth");
            game.Player!.Resources["visitor_rest_until"].SetAmount(0);
        });
        Hero.SetPosition(new Vector3(-2.4f, 0, -5.3f), sendEvent: true, strictConfirm: true);

        play.Run(50);

        var visitor = Assert.Single(Place.Characters, npc => npc != Hero && Vector3.Distance(npc.Position, Fire) < 4);
        Assert.False(visitor.States["npc_notify"].Activated);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CardLastsOvernightUntilTheSeedIsHome(bool isAfterEnding)
    {
        play = new PlayFixture(static game => VaultStages.Arrive(game, 0));
        var (lift, home) = (
            Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"],
            Player.GlobalMapMovement.GlobalMapDescription.Locations["home"]
        );
        if (isAfterEnding)
            foreach (var quest in (string[])["quest_19_seed", "quest_19"])
                Complete(Player, quest);
        Hero.Inventories.Give("punched_card", 1);
        Player.References.Actions["feed_vault_computer"].Make(Player, play.Battle.BattleContext.CreateArguments());

        home.EnterReward.Award(Player);
        Assert.InRange(HoursLeft(), 24 * 7, 24 * 60);

        var rootHall = play.Game.LocationsManager.GetLocation("seed_vault", 3);
        rootHall
            .LootObjects["vault_seed_chest"]
            .Single()
            .UnlockModel.Description.UnlockLocationReward.Award(rootHall, play.Battle.BattleContext.CreateArguments());
        if (!isAfterEnding)
            Complete(Player, "quest_19_seed");
        home.EnterReward.Award(Player);
        Assert.InRange(HoursLeft(), 0.2, 0.3);

        double HoursLeft() => lift.SecondsLeft / 3600;
    }

    [Fact]
    public void CardAfterTheEndingDeepensTheVaultAndItsChestHoldsSomethingNew()
    {
        play = new PlayFixture(static game => VaultStages.Arrive(game, 0));
        Complete(Player, "quest_19");
        Hero.Inventories.Give("punched_card", 1);

        Assert.True(
            Player
                .References.Actions["feed_vault_computer"]
                .TryMake(Player, play.Battle.BattleContext.CreateArguments())
        );

        var chest = play.Game.LocationsManager.GetLocation("seed_vault", 3).LootObjects["vault_seed_chest"].Single();
        Assert.Equal(
            (1, 1),
            (Player.Resources["vault_depth"].GetAmount(), chest.Inventories.StackAmount("furniture_rime_lantern"))
        );
    }

    [Fact]
    public void CreaturesOfTheVaultGrowWithEachCardAfterTheEnding()
    {
        play = new PlayFixture(static game =>
        {
            game.Player!.Resources["vault_depth"].SetAmount(2);
            VaultStages.Arrive(game, 1);
        });

        var spitcap = Place.Characters.First(static npc => npc.AvatarDescription.Id == "spitcap");

        Assert.Equal((117, 2), (spitcap.Stats["health"].GetAmount(), spitcap.Stats["armor"].GetAmount()));
    }

    static void Complete(Player player, string quest)
    {
        player.Quests[quest].Activate();
        player.Quests[quest].IncCounter(player, 1);
    }

    static string Starting(string quest) =>
        """{"quests": {"ID": {"start_requirement": {"type": "true"}}}}""".Replace(
            "ID",
            quest,
            StringComparison.Ordinal
        );

    WorkbenchFurnitureBuilding BuildHerbBed() =>
        (WorkbenchFurnitureBuilding)Place.AddFurniture(Player, "furniture_herb_bed", 18, 14);
}
