using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Art.Tests.Play;
using Emberhold.Art.Vault;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Traps;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Vault;

public sealed class VaultTests : IDisposable
{
    static readonly Vector3 Plate = new(5.4f, 0, -10);
    static readonly Vector3 Spores = new(13.4f, 0, 6);

    PlayFixture play = null!;

    CharacterModel Hero => play.Battle.Character;

    LocationModel Floor => play.Battle.Location;

    Player Player => play.Game.Player!;

    double Health => Hero.Health();

    public void Dispose() => play.Dispose();

    [Fact]
    public void MaskWearsInPlaceOfThePlayerAndTheStepThatBreaksItHurts()
    {
        Enter(2);
        Hero.TaggedEquip["head"]
            .Add(Player.References.InventoryStacks["spore_mask"].CreateStack(new DataNode { ["durability"] = 3 }));
        play.Teleport(Spores);

        play.Run(2);
        Assert.Equal((100, 1), (Health, ((IDurabilityInventoryStack)Hero.TaggedEquip["head"].Stack!).Durability));
        play.Run(1);
        Assert.Equal((94, true), (Health, Hero.TaggedEquip["head"].IsEmpty));
        play.Teleport(Plate);
        play.Run(2);
        Assert.Equal(94, Health);
    }

    [Fact]
    public void PickedRimeCapsLeaveOnlyTheirStalks()
    {
        Enter(1);
        var caps = Floor.ResourceObjects["rime_caps"].First();
        var view = Find<LocationResourceController>().Single(view => view.ResourceModel == caps);
        play.Teleport(caps.Position + Vector3.UnitX);
        Assert.InRange(GetHeight(), 0.7f, 1);
        play.Battle.BattleContext.AddAction("gather", Hero, caps);
        play.RunUntil(() => Hero.Inventories.StackAmount("rime_cap") == 2);
        play.Run(1);
        Assert.InRange(GetHeight(), 0.1f, 0.3f);

        float GetHeight() =>
            view.Object.GetComponentsInChildren<MeshRenderer>().Max(static part => part.Mesh!.Bounds.Max.Y);
    }

    [Fact]
    public void SteamHurtsInBurstsUntilTheLeverShutsItOffWithTheAlarm()
    {
        Enter(2);
        play.Teleport(new Vector3(4.5f, 0, 0));
        Assert.True(Floor.CheckTrigger("alarm"));
        var jet = Find<PeriodTrapDamageController>().Single(static trap => trap.Transform.Position.X == -5);
        WaitForJet(working: true);
        WaitForJet(working: false);
        play.Teleport(jet.Transform.Position);
        play.Run(0.8);
        Assert.Equal(100, Health);
        WaitForJet(working: true);
        play.Run(0.4);
        Assert.Equal(100, Health);
        play.Run(0.8);
        Assert.Equal(88, Health);

        play.Teleport(new Vector3(-6.6f, 0, 0));
        play.Battle.BattleContext.AddAction("pull_vault_lever", Hero);
        play.Run(1);
        play.Teleport(jet.Transform.Position);
        play.Run(4);
        play.Teleport(new Vector3(4.5f, 0, 0));
        Assert.Equal((88, false), (Health, Floor.CheckTrigger("alarm")));

        void WaitForJet(bool working)
        {
            for (var i = 0; i < 100 && jet.IsWorking != working; i++)
                play.Run(0.05);
            Assert.Equal(working, jet.IsWorking);
        }
    }

    [Fact]
    public void StepOutOfTheSteamWakesOnlyTheNearestMushrooms()
    {
        play = new PlayFixture(static game => VaultStages.Arrive(game, 2));
        play.Teleport(new Vector3(5, 0, 0));
        play.Run(1);
        Assert.Equal(2, Floor.Characters.Count(static npc => npc.States["fighting"].Activated));
    }

    [Fact]
    public void NoSnowIsDrawnOverTheFloorOfTheGatehouseWhileItsRoofIsHidden()
    {
        Enter(0);
        var eye = new Vector3(-12, 20, -5);
        play.Teleport(new Vector3(0, 0, 7));
        Assert.Equal((true, false), (IsSheltered(new Vector3(0, 0, 7)), IsSheltered(new Vector3(0, 0, -4))));
        play.Teleport(new Vector3(0, 0, -8));
        Assert.False(IsSheltered(new Vector3(0, 0, 7)));

        // A flake in the air, halfway to the spot on the ground.
        bool IsSheltered(Vector3 spot) => play.World.Graphics.IsSheltered(eye, (eye + spot) / 2);
    }

    [Fact]
    public void MushroomsStayWhereTheyGrowUntilTheyNoticeThePlayer()
    {
        play = new PlayFixture(static game => VaultStages.Arrive(game, 2));
        var places = Floor.Characters.Select(static npc => (npc, npc.Position)).ToList();
        play.Run(60);
        Assert.InRange(places.Average(static start => start.npc.Position.GroundDistance(start.Position)), 0.1, 2.5);
    }

    [Theory]
    [InlineData(""" "time": 2.4, "warning": 0, "max_hits": 0 """, 6)]
    [InlineData(""" "time": 3.2, "warning": 0, "max_hits": 0 """, 8)]
    [InlineData(""" "time": 3.2, "warning": 0, "max_hits": 3 """, 3)]
    [InlineData(""" "time": 3.2, "warning": 1, "max_hits": 0 """, 6)]
    public void PeriodTrapHurtsOncePerStepWithinItsLimits(string limits, int expected)
    {
        var record = $$"""{"type": "period", "damage": 10, "delay": 0.4, "cooldown": 1, {{limits}} }""";
        Enter(2, data: $$"""{"traps": {"steam": {{record}} } }""");
        var jet = Find<PeriodTrapDamageController>().First(static trap => trap.TrapId == "steam");
        play.RunUntil(() => jet.IsWorking);
        play.RunUntil(() => !jet.IsWorking);
        play.Teleport(jet.Transform.Position);
        Assert.Equal(10 * expected, GetDamageOfOneJet(jet));
    }

    [Theory]
    [InlineData(0.55f, 12)]
    [InlineData(0.65f, 0)]
    public void SteamHurtsOnlyOnTheBarsOfItsGrate(float distance, int expected)
    {
        Enter(2);
        var jet = Find<PeriodTrapDamageController>().Single(static trap => trap.Transform.Position.X == -5);
        play.RunUntil(() => jet.IsWorking);
        play.RunUntil(() => !jet.IsWorking);
        play.Teleport(jet.Transform.Position - new Vector3(distance, 0, 0));
        Assert.Equal(expected, GetDamageOfOneJet(jet));
    }

    [Fact]
    public void RunningThroughTheSteamCostsLittleAndWaitingForItToStopNothing()
    {
        Enter(2);
        play.Teleport(new Vector3(4.5f, 0, 0));
        var jet = Find<PeriodTrapDamageController>().First(static trap => trap.TrapId == "steam");

        var damage = new List<double>();
        for (var run = 0; run < 20; run++)
        {
            play.Teleport(new Vector3(-6.6f, 0, 0));
            play.Run(0.37 * run);
            damage.Add(Cross());
        }

        Assert.InRange(damage.Average(), 5, 20);
        Assert.True(damage.Max() <= 36, $"{damage.Max()}");

        foreach (var reaction in (ReadOnlySpan<double>)[0, 1, 2])
        {
            play.Teleport(new Vector3(-6.6f, 0, 0));
            play.RunUntil(() => jet.IsWorking);
            play.RunUntil(() => !jet.IsWorking);
            play.Run(reaction);
            Assert.Equal(0, Cross());
        }

        // The camera looks north-east, so these two keys walk east.
        double Cross()
        {
            play.World.Input.Press(Key.W);
            play.World.Input.Press(Key.D);
            for (var i = 0; i < 900 && Hero.Position.X < 2.4f; i++)
                play.Tick(1 / 30.0);
            play.World.Input.Release(Key.W);
            play.World.Input.Release(Key.D);
            Assert.True(Hero.Position.X >= 2.4f);
            var lost = 100 - Health;
            Hero.Stats["health"].SetAmount(100);
            return lost;
        }
    }

    [Fact]
    public void UnreadableTrapCostsOnlyItself()
    {
        Enter(2, data: """{"traps": {"spores": {"type": "unknown"}}}""");
        Assert.NotEmpty(play.Errors);
        play.Errors.Clear();
        play.Teleport(Spores);
        play.Run(3);
        Assert.Equal(100, Health);

        // The alarm turns on the steam.
        play.Teleport(new Vector3(4.5f, 0, 0));
        play.Teleport(new Vector3(-5, 0, 0));
        play.Run(5);
        Assert.True(Health < 100);
    }

    [Fact]
    public void PlateHoldsItsDoorOnlyWhileStoodOnAndRoofsLiftRoomByRoom()
    {
        Enter(2);
        var roofs = Find<BunkerSceneRoofController>().Single().Roofs;
        Assert.Equal([true, true, true], Shown());

        Floor.SetTrigger("nursery_open", true);
        WaitForRoofs([false, false, true]);
        play.Teleport(Plate);
        var door = Find<BunkerOpenCloseDoorTriggerController>().Single(door => door.ListenTriggerId == "on_plate");
        Assert.False(door.Blocker.Active);
        play.Teleport(Plate with { X = 0 });
        Assert.True(door.Blocker.Active);
        WaitForRoofs([false, false, false]);

        bool[] Shown() => [.. roofs.Select(roof => roof.CombinedObject.Active)];

        void WaitForRoofs(bool[] expected) =>
            Assert.True(
                SpinWait.SpinUntil(
                    () =>
                    {
                        play.Run(0.05);
                        return Shown().SequenceEqual(expected);
                    },
                    TimeSpan.FromMinutes(1)
                )
            );
    }

    [Theory]
    [InlineData("on_plate", true)]
    [InlineData("nursery_open", false)]
    public void PathsLeadThroughAClosedDoorOnlyIfItOpensOnApproach(string trigger, bool expected)
    {
        Enter(2);
        var door = Find<BunkerOpenCloseDoorTriggerController>().Single(door => door.ListenTriggerId == trigger);
        var (position, ahead) = (door.Transform.Position, door.Transform.Forward * 1.5f);
        var path = new NavigationPath();
        play.World.Navigation.FindPath(position - ahead, position + ahead, path);
        Assert.Equal(expected, path.Corners[^1].GroundDistance(position + ahead) < 0.5f);
    }

    [Fact]
    public void PlateThatWasSavedPressedIsReleasedAtLoad()
    {
        Enter(2, static game => game.LocationsManager.GetPlayerLocation().SetTrigger("on_plate", true));

        Assert.False(Floor.CheckTrigger("on_plate"));
    }

    [Fact]
    public void GraspingRimeSlowsAndReachesForThePlayerOnlyWhileInside()
    {
        Enter(2);
        var patch = Find<FungusHandsController>()[0];
        var (speed, hand) = (Hero.GetSpeed(), patch.Hands[0]);

        play.Teleport(patch.Transform.Position);
        play.Run(1.5);
        Assert.Equal(speed * 0.4, Hero.GetSpeed(), 0.01);
        Assert.InRange(Vector3.Distance(hand.Target.Position, Hero.Position with { Y = 1.25f }), 0, 0.5f);

        play.Teleport(Plate);
        play.Run(2);
        Assert.Equal(speed, Hero.GetSpeed());
        Assert.InRange(Vector3.Distance(hand.Target.Position, hand.DefaultTarget.Position), 0, 0.05f);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 2)]
    [InlineData(3, 2)]
    public void ExpiredCardLeavesOnlyTheWayUp(int button, int expectedLevel)
    {
        Enter(2);
        Player.Resources["vault_root_hall_open"].SetAmount(1);
        Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(Player.TsNow.Now - 2701);
        var lift = new PlayScreens(play.Battle).Overlays.LiftDialog!;
        var hero = Hero;
        play.Battle.BattleContext.AddAction("use_vault_lift", hero);
        play.Run(0.7);

        lift.FloorButtons[button].Button.Click();

        Assert.Equal((expectedLevel, false), (Player.GlobalMapMovement.CurrentLevel, lift.IsShow));
        if (expectedLevel == 0)
            return;
        play.Run(0.1);
        Assert.False(hero.States[StateIds.Busy].Activated);
    }

    [Theory]
    [InlineData(2701, 2, "notify_lift_needs_card", "No valid card")]
    [InlineData(2701, 3, "notify_lift_needs_card", "No valid card")]
    [InlineData(630, 2, "notify_lift_needs_generator", "34m 2")]
    [InlineData(630, 3, "notify_lift_needs_lever", "34m 2")]
    [InlineData(-604800, 2, "notify_lift_needs_generator", "accepted your card")]
    public void LiftNamesWhatIsMissingAndCountsTheCardDown(int cardAge, int button, string term, string status)
    {
        Enter(0);
        Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(Player.TsNow.Now - cardAge);
        var dialog = new PlayScreens(play.Battle).Overlays.LiftDialog!;
        var lift = Find<UseObject>().Single(static part => part.ControllerTag == "vault_lift").Transform.Position;
        play.Teleport(lift - Vector3.UnitZ * 1.5f);
        play.Run(0.5);
        play.Press(Key.E);
        play.Run(3);
        Assert.True(dialog.IsShow);
        Assert.Contains(status, dialog.CardLabel.Text);

        var notices = new List<string>();
        Player.ShowNotification += (_, notice) => notices.Add(notice);
        dialog.FloorButtons[button].Button.Click();

        Assert.Equal([term], notices);
    }

    [Fact]
    public void CardThatRunsOutWhileThePanelIsOpenLocksItsFloors()
    {
        Enter(0);
        Player.Resources["vault_stores_lit"].SetAmount(1);
        Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(Player.TsNow.Now - 2698);
        var dialog = new PlayScreens(play.Battle).Overlays.LiftDialog!;
        play.Battle.BattleContext.AddAction("use_vault_lift", Hero);
        play.Run(0.7);
        Assert.Equal([false, false, false, true], Locked());

        play.Run(3);

        Assert.Equal([false, true, true, true], Locked());
        var notices = new List<string>();
        Player.ShowNotification += (_, notice) => notices.Add(notice);
        dialog.FloorButtons[2].Button.Click();
        Assert.Equal(["notify_lift_needs_card"], notices);

        bool[] Locked() => [.. dialog.FloorButtons.Select(static floor => floor.DisableObject.Active)];
    }

    /// <summary>Resource "vault_card_running": 2 until the seed chest is opened.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void ReaderTakesANewCardWhileTheLiftStillRunsOnASpentOne(int card, bool takesCard)
    {
        Enter(
            0,
            static game =>
            {
                var ending = game.Player!.Quests["quest_19_hearth"];
                ending.Activate();
                ending.IncCounter(game.Player, 1);
            }
        );
        Player.References.Rewards["run_vault_card"].Award(Player);
        Player.Resources["vault_card_running"].SetAmount(card);
        play.Run(1);
        Assert.False(Find<BunkerComputerController>().Single().CheckUse);

        Hero.Inventories.Give("punched_card", 1);
        play.Run(1);

        Assert.Equal(takesCard, Find<BunkerComputerController>().Single().CheckUse);
    }

    [Fact]
    public void NewCardRefillsEveryFloorAndKeepsThePlayersBag()
    {
        Enter(0);
        var store = play.Game.LocationsManager;
        var (stores, nursery) = (store.GetLocation("seed_vault", 1), store.GetLocation("seed_vault", 2));
        nursery.SpawnNpcModel("player", default, 0, Player)!.Inventories.Give("steel", 3);
        Hero.Inventories.Give("punched_card", 1);

        Assert.True(
            Player
                .References.Actions["feed_vault_computer"]
                .TryMake(Player, play.Battle.BattleContext.CreateArguments())
        );

        Assert.NotSame(stores, store.GetLocation("seed_vault", 1));
        var refilled = store.GetLocation("seed_vault", 2);
        Assert.NotSame(nursery, refilled);
        Assert.Equal(3, Assert.Single(refilled.PlayerBags).Inventories.StackAmount("steel"));
        Assert.False(Find<BunkerComputerController>().Single().CheckUse);
    }

    [Fact]
    public void KeeperGreetsThePlayerBesideIt()
    {
        play = new PlayFixture(static game => VaultStages.Arrive(game, 1));
        play.Teleport(
            Floor.Characters.Single(static npc => npc.AvatarDescription.Id == "keeper").Position + Vector3.UnitZ * 3
        );
        play.Run(1);
        var greeting = play.Game.World.Texts.Translate("speech_keeper_greets");
        Assert.Contains(
            play.Battle.Object.GetComponentsInChildren<SpeechHudController>(),
            remark => remark.Label.Text.EndsWith(greeting)
        );
    }

    [Fact]
    public void KeeperMakesOneOfferAtATimeAndStaysOpen()
    {
        Enter(1);
        Hero.Inventories.Give("rime_cap", 11);
        var dialog = new PlayScreens(play.Battle).Overlays.LaboratoryChestNpcDialog!;
        play.Battle.BattleContext.AddAction("trade_with_keeper", Hero);
        play.Run(0.7);

        dialog.ConfirmButton!.Click();
        Assert.Equal((7, 1, 0), Owned());
        dialog.ConfirmButton!.Click();
        Assert.Equal((1, 1, 1), Owned());
        Assert.Equal((true, false), (dialog.IsShow, dialog.ConfirmButton.Interactable));

        (int, int, int) Owned() =>
            (
                Hero.OwnedAmount("rime_cap"),
                Hero.OwnedAmount("masterwork_bow"),
                Hero.OwnedAmount("masterwork_scattergun")
            );
    }

    [Fact]
    public void WorkingTrapsRepeatTheirSoundsUntilDisposed()
    {
        Enter(2);
        var played = SoundRecorder.Attach(play.Game).Sounds;

        // Two clouds every 3.1 s and two patches of rime every 4.3 s.
        play.Run(9.5);
        Assert.Equal((6, 4), Counts());
        Find<PeriodTrapDamageController>().ForEach(trap => trap.Dispose());
        play.Run(4);
        Assert.Equal((6, 6), Counts());

        (int, int) Counts() =>
            (played.Count(id => id == "sounds_vault_spores"), played.Count(id => id == "sounds_vault_rime"));
    }

    [Fact]
    public void RinseWashesThePlayerAndLetsGo()
    {
        Enter(2);
        var (rinse, cleanliness) = (Find<CleanlinessShowerController>().Single(), Hero.Stats["cleanliness"]);
        cleanliness.SetAmount(50);
        Hero.Inventories.ClearCells();
        Hero.Inventories.Give("full_waterskin", 1);
        play.Teleport(rinse.WashTarget.Position - Vector3.UnitZ * 0.4f);

        play.Press(Key.E);
        play.Run(0.7);
        new PlayScreens(play.Battle).Overlays.CompleteCleanliness!.ConfirmButton!.Click();
        play.Run(1);
        Assert.True(rinse.WorkEffect!.IsPlaying);
        play.Run(9);

        Assert.Equal(
            (0, 0, 1),
            (cleanliness.GetAmount(), Hero.OwnedAmount("full_waterskin"), Hero.OwnedAmount("waterskin"))
        );
        Assert.Equal((false, false), (rinse.WorkEffect.IsPlaying, Hero.States[StateIds.Busy].Activated));
    }

    [Theory]
    [InlineData(1.15f, 2.2f)]
    [InlineData(-1.15f, 2.8f)]
    [InlineData(0, -2.5f)]
    public void SupplyCrateIsReachedFromBesideTheBelt(float x, float z)
    {
        Enter(1);
        _ = new PlayScreens(play.Battle);
        Floor.SetTrigger("generator_repair", true);
        play.Run(5);
        play.Teleport(new Vector3(2.6f + x, 0, 3.4f + z));
        Assert.IsType<LootObjectModel>(Hero.UseTarget.Item);

        play.Press(Key.E);
        play.Run(4);

        Assert.NotNull(play.Game.ModelView.DialogsModel.Dialogs!.CurrentDialog);
    }

    [Fact]
    public void MotherStumpsBroodIsCappedAndDiesWithHer()
    {
        play = new PlayFixture(static game => VaultStages.Arrive(game, 3));
        var stump = Floor.Characters.Single(npc => npc.AvatarDescription.Id == "mother_stump");
        var arguments = new Arguments
        {
            ["player"] = Player,
            ["location"] = Floor,
            ["character"] = stump,
        };

        Breed();
        Assert.Equal(6, Brood().Count);
        Brood().ForEach(static pod => pod.Stats["health"].SetAmount(0));
        Breed();
        Assert.Equal((6, 0), (Brood().Count, Brood().Count(static pod => pod.IsDead)));

        var music = SoundRecorder.Attach(play.Game).Music;
        Floor.SetTrigger("boss_fight", true);
        stump.Stats["health"].SetAmount(0);
        play.Run(1.5);
        Assert.Empty(Brood());
        Assert.Equal(["music_boss", "music_wild"], music);

        List<CharacterModel> Brood() => [.. Floor.Characters.Where(npc => npc.AvatarDescription.Id == "puffball")];

        void Breed()
        {
            for (var i = 0; i < 10; i++)
                Player.References.Rewards["breed_puffballs"].Award(Floor, arguments);
        }
    }

    [Theory]
    [InlineData(Key.Tab)]
    [InlineData(Key.V)]
    public void HudKeysOpenNothingBeneathADialog(Key key)
    {
        Enter(1);
        var screens = new PlayScreens(play.Battle);
        play.Battle.BattleContext.AddAction("use_vault_lift", Hero);
        play.Run(0.7);

        play.Press(key);
        play.Run(0.5);

        Assert.True(screens.Overlays.LiftDialog!.IsShow);
        Assert.Null(play.Game.ModelView.DialogsModel.Dialogs!.CurrentDialog);
    }

    /// <summary>Starts on a floor without its creatures.</summary>
    void Enter(int level, Action<GameManager>? prepare = null, string? data = null)
    {
        play = new PlayFixture(
            game =>
            {
                VaultStages.Arrive(game, level);
                prepare?.Invoke(game);
            },
            data
        );
        play.RemoveCharacters();
    }

    double GetDamageOfOneJet(PeriodTrapDamageController jet)
    {
        var lost = 0.0;
        play.RunUntil(() => jet.IsWorking);
        play.RunUntil(() =>
        {
            lost += 100 - Health;
            Hero.Stats["health"].SetAmount(100);
            return !jet.IsWorking;
        });
        return lost;
    }

    List<T> Find<T>()
        where T : Component => play.Battle.LocationController.Object.GetComponentsInChildren<T>();
}
