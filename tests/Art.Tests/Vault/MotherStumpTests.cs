using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Art.Tests.Play;
using Emberhold.Art.Vault;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Throwing;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Vault;

/// <summary>The fight in the Root Hall.</summary>
public sealed class MotherStumpTests : IDisposable
{
    const string Idle = """  {"avatars": {"mother_stump": {"behaviour": {"type": "null"} } } }  """;

    static readonly Vector3 InsideTheGate = new(-5, 0, -9);

    PlayFixture play = null!;

    CharacterModel Hero => play.Battle.Character;

    LocationModel Hall => play.Battle.Location;

    Player Player => play.Game.Player!;

    CharacterModel Stump => Hall.Characters.Single(npc => npc.AvatarDescription.Id == "mother_stump");

    public void Dispose() => play.Dispose();

    [Fact]
    public void HallClosesAndTheViewStaysWideWhileSheFights()
    {
        Enter();
        play.Run(1);
        Assert.Equal((true, false), (Hall.CheckTrigger("hall_gate"), Hall.CheckTrigger("boss_fight")));
        var camera = play.Battle.LocationCamera;
        var bounds = Bounds.Between(
            Stump.Position + new Vector3(-0.5f, 0, -0.5f),
            Stump.Position + new Vector3(0.5f, 3, 0.5f)
        );

        var rig = play.Battle.CameraSystemController;
        Assert.Equal(25, rig.TargetCameraDistance);
        play.Teleport(InsideTheGate);
        play.Run(2);

        Assert.Equal((false, true), (Hall.CheckTrigger("hall_gate"), Hall.CheckTrigger("boss_fight")));
        Assert.True(camera.Sees(bounds));

        // From behind her, where she is nearest to the edge of the screen.
        play.Run(4);
        play.Teleport(Stump.Position + Angles.Direction(45) * 8.5f);
        play.Run(0.5);
        Assert.True(camera.Sees(bounds));
        Hall.SetTrigger("boss_fight", false);
        Assert.Equal(25, rig.TargetCameraDistance);
    }

    [Theory]
    [InlineData("torch")]
    [InlineData("signal_pistol")]
    [InlineData("pitch_pot")]
    public void BlowsGlanceOffUntilFireOpensHerBark(string fire)
    {
        Enter();
        BeginFight();
        Hero.Wear("spear");
        Strike();
        Assert.Equal(1200, Stump.Health());

        if (fire == "pitch_pot")
            Burst(Stump.Position + Vector3.UnitX * 1.5f);
        else
        {
            Hero.WeaponCell!.Clear();
            Hero.Wear(fire);
            Strike();
        }
        play.Run(0.3);
        Assert.False(Stump.States["block_hits"].Activated);
        var before = Stump.Health();
        Hero.WeaponCell!.Clear();
        Hero.Wear("spear");
        Strike();

        Assert.True(Stump.Health() < before);
    }

    [Fact]
    public void OneFireCostsHerASixthOfHerHealthAndHerBroodLivesUntilSheIsDryAgain()
    {
        Enter();
        BeginFight();
        Stump.States.Activate("ablaze");
        play.Run(0.5);
        Harm(5000);
        Assert.InRange(Stump.Health(), 999, 1000);
        play.Run(0.5);
        Harm(5000);
        Burst(Stump.Position + Vector3.UnitX * 1.5f);
        play.Run(0.5);
        Assert.Equal((true, false), (Stump.States["block_hits"].Activated, Stump.States["ablaze"].Activated));

        Breed();
        play.RunUntil(() => !Stump.States["soaked"].Activated, 45);
        Assert.All(Hall.Characters.Where(npc => npc != Stump), static puffball => Assert.True(puffball.IsDead));
        Burst(Stump.Position + Vector3.UnitX * 1.5f);
        play.RunUntil(() => !Stump.States["block_hits"].Activated, 1);
    }

    [Fact]
    public void FarFireOpensHerBarkButNothingHurtsHerFromThere()
    {
        Enter();
        BeginFight();
        play.Teleport(Stump.Position + new Vector3(-7.5f, 0, 0));
        Stump.States.Activate("ablaze");
        play.Run(1);
        Assert.Equal((true, true), (Stump.States["block_hits"].Activated, Hall.CheckTrigger("stump_open")));

        play.Teleport(Stump.Position + new Vector3(-6, 0, 0));
        play.Run(0.5);
        Assert.False(Stump.States["block_hits"].Activated);
        play.Teleport(Stump.Position + new Vector3(-7.5f, 0, 0));
        play.Run(0.5);
        Assert.True(Stump.States["block_hits"].Activated);
        play.Teleport(Stump.Position + new Vector3(-6, 0, 0));
        play.Run(0.5);
        Assert.False(Stump.States["block_hits"].Activated);
    }

    [Fact]
    public void BurningBarkThatIsTooFarAwaySaysSoAlsoAfterAnEarlierHint()
    {
        Enter();
        BeginFight();
        Hero.Wear("spear");
        Strike();
        Assert.True(play.IsShown("Her bark turns every blow. Set it on fire"));

        play.Run(2);
        play.Teleport(Stump.Position + new Vector3(-8, 0, 0));
        Burst(Stump.Position + Vector3.UnitX * 1.5f);
        play.RunUntil(() => play.IsShown("Her bark is open. Go closer and strike"), 2);
    }

    [Fact]
    public void PotThatHitsWetBarkSaysWhyNothingBurns()
    {
        Enter();
        BeginFight();
        Stump.States.Activate("soaked");
        Hall.SetTrigger("stump_hinted", true);
        Burst(Stump.Position + Vector3.UnitX * 1.5f);
        Assert.False(Stump.States["ablaze"].Activated);
        play.RunUntil(() => play.IsShown("Her bark is dripping wet. No fire takes until it dries"), 1);
    }

    [Theory]
    [InlineData("mortar")]
    [InlineData("crank_gun")]
    [InlineData("bow")]
    [InlineData("signal_pistol")]
    public void HeldAttackWalksToWhereItHurtsHer(string weapon)
    {
        Enter();
        BeginFight();
        Hero.Wear(weapon);
        play.Teleport(Stump.Position + new Vector3(-8.5f, 0, 0));
        Stump.States.Activate("ablaze");
        play.Run(1);
        var before = Stump.Health();
        Assert.True(Stump.States["block_hits"].Activated);

        play.Press(Key.Space, 2.2);
        play.RunUntil(() => Stump.Health() < before, 2);
        Assert.False(play.IsShown("Nothing reaches her from here. Go closer"));
    }

    [Fact]
    public void PotThatLightsHerIsNoBlowThatHerBarkTurns()
    {
        Enter();
        BeginFight();
        Hero.Wear("spear");
        Hero.TaggedEquip["quick"].Add(RaidStages.CreateStack(play.Battle, "pitch_pot", 2));
        play.Teleport(Stump.Position + new Vector3(-8, 0, 0));
        Hero.Face(Stump.Position);
        play.Run(1);
        var notices = new List<string>();
        Player.ShowNotification += (_, term) => notices.Add(term);

        play.Press(Key.Q, 0.1);
        play.RunUntil(() => Stump.States["ablaze"].Activated, 4);
        play.Run(1);

        Assert.Equal(["notify_stump_open"], notices);
    }

    [Theory]
    [InlineData(Key.Space, 0.6)]
    [InlineData(Key.Q, 0.1)]
    public void AttackThatFindsNoTargetSaysToGoCloser(Key key, double seconds)
    {
        Enter();
        BeginFight();
        Hero.Wear("spear");
        Hero.TaggedEquip["quick"].Add(RaidStages.CreateStack(play.Battle, "pitch_pot", 2));
        play.Teleport(Stump.Position + new Vector3(-12, 0, 0));
        play.Run(0.5);
        play.Press(key, seconds);
        play.RunUntil(() => play.IsShown("Nothing reaches her from here. Go closer"), 1.5);
    }

    /// <summary>Wherever the player fits, a passage of 1.5 m begins right beside them.</summary>
    [Fact]
    public void NoGapBetweenObstaclesOfTheHallIsADeadEnd()
    {
        Enter(Idle);
        var narrow = new List<Vector3>();
        var wide = new List<Vector3>();
        for (var x = -9.4f; x < 16; x += 0.2f)
        for (var z = -13.4f; z < 12; z += 0.2f)
        {
            var spot = new Vector3(x, 0.9f, z);
            if (IsFree(spot, 0.75f))
                wide.Add(spot);
            else if (IsFree(spot, 0.3f))
                narrow.Add(spot);
        }

        Assert.NotEmpty(narrow);
        Assert.DoesNotContain(narrow, spot => !wide.Exists(other => other.GroundDistance(spot) < 0.9f));

        bool IsFree(Vector3 spot, float radius) =>
            !play.World.Physics.Overlaps(spot, radius, Layers.Mask(Layers.Default, Layers.Obstacle));
    }

    /// <summary>The way out of a ring lies between two of its three pods.</summary>
    [Theory]
    [InlineData("mother_stump_pod", 0, 2.4f)]
    [InlineData("mother_stump_pods", 30, 2.6f)]
    [InlineData("mother_stump_pods", 150, 2.6f)]
    public void VolleyHitsAStandingPlayerAndMissesOneThatStepsAside(string weapon, float direction, float step)
    {
        Enter(Idle);
        var start = new Vector3(-3, 0, 0);
        play.Teleport(start);
        Stump.SwitchDefaultWeapon(weapon, urgent: true);
        Volley();
        play.Run(2.8);
        var left = Hero.Health();
        Assert.InRange(left, 1, 75);

        Volley();
        play.Run(1);
        play.Teleport(start + Angles.Direction(direction) * step);
        play.Run(1.6);
        Assert.Equal(left, Hero.Health());

        void Volley() => play.Battle.BattleContext.AddAction(Stump.Weapon.AttackActionDescriptionId, Stump, Hero);
    }

    /// <summary>On the way from the gate to her, half a second after the zone appears.</summary>
    [Fact]
    public void PlayerWalksOutOfTheZoneOfALobbedPod()
    {
        Enter(Idle);
        play.Teleport(new Vector3(-5, 0, 0));
        Stump.SwitchDefaultWeapon("mother_stump_pod", urgent: true);
        play.Battle.BattleContext.AddAction(Stump.Weapon.AttackActionDescriptionId, Stump, Hero);
        play.Run(0.5);
        play.Press(Key.S, 2.3);
        Assert.Equal(100, Hero.Health());
    }

    /// <summary>In the corner of the seed chest, behind a pillar.</summary>
    [Theory]
    [InlineData("mother_stump_pod", true)]
    [InlineData("mother_stump_pods", false)]
    public void PillarStopsTheRingOfPodsButNotTheLobbedOne(string weapon, bool hits)
    {
        Enter(Idle);
        play.Teleport(new Vector3(14.2f, 0, 10.2f));
        Stump.SwitchDefaultWeapon(weapon, urgent: true);
        play.Battle.BattleContext.AddAction(Stump.Weapon.AttackActionDescriptionId, Stump, Hero);
        var volley = play.Battle.Location.Actions.Current.OfType<IWeaponAttackLocationAction>().Single();
        Assert.Equal(hits, volley.Endangers(Hero.Position));
        play.Run(2.8);
        Assert.Equal(hits, Hero.Health() < 100);
    }

    /// <summary>The best case for a player who never moves: unlimited fire and bandages.</summary>
    [Theory]
    [InlineData(2.8f, -1.6f)]
    [InlineData(-1, -1)]
    [InlineData(4, -10.6f)]
    public void NoSpotWinsByStandingStill(float x, float z)
    {
        Enter();
        Hero.SwitchConsumable(false);
        foreach (
            var item in (string[])["masterwork_bow", "fur_cap", "mail_coat", "fur_trousers", "fur_boots", "fur_mittens"]
        )
            Hero.Wear(item);
        play.Teleport(InsideTheGate);
        play.Run(0.5);
        play.Teleport(new Vector3(x, 0, z));
        for (var second = 0; second < 400 && !Hero.IsDead && !Stump.IsDead; second++)
        {
            if (!Stump.States["soaked"].Activated)
                Stump.States.Activate("ablaze");
            Hero.Stats["health"].Add(2);
            play.Press(Key.Space, 0.9);
            play.Run(0.1);
        }
        Assert.False(Stump.IsDead, $"The player stood at {Hero.Position}.");
    }

    /// <summary>A save from the middle of a fight may lack every state and trigger that a new one has.</summary>
    [Fact]
    public void SheIsWholeAndTheHallOpenWhenThePlayerComesBack()
    {
        Enter(Idle);
        Stump.States.Deactivate("block_hits");
        Stump.Stats["health"].SetAmount(350);
        foreach (var id in (string[])["boss_fight", "stump_arm_1_cut", "stump_arm_2_cut"])
            Hall.SetTrigger(id, true);
        Hall.RemoveTrigger("hall_gate");
        Breed();

        play.Game.LocationsManager.SetAsCurrent(Hall);

        Assert.Equal((1200, true), (Stump.Health(), Stump.States["block_hits"].Activated));
        Assert.Single(Hall.Characters);
        Assert.True(Hall.CheckTrigger("hall_gate"));
        Assert.DoesNotContain(
            (string[])["boss_fight", "stump_arm_1_cut", "stump_arm_2_cut"],
            id => Hall.CheckTrigger(id)
        );
    }

    [Fact]
    public void SheKeepsHerWoundsAndTheHallOpensWhenThePlayerDies()
    {
        Enter();
        BeginFight();
        Wound(500);
        Die();

        play.RunUntil(() => Hall.CheckTrigger("hall_gate"), 9);

        Assert.Equal((700, false), (Stump.Health(), Hall.CheckTrigger("boss_fight")));
    }

    /// <summary>Loads the hall right after the fight, as if the game had been closed before she reacted.</summary>
    [Theory]
    [InlineData(0, 500, false, 1200, 0)]
    [InlineData(500, 300, false, 700, 0)]
    [InlineData(500, 300, true, 400, 8)]
    [InlineData(500, 50, true, 650, 0)]
    [InlineData(500, 0, true, 700, 0)]
    public void OnlyDeathKeepsTheWoundsOfAFightAndRefillsTheChest(
        int earlier,
        int damage,
        bool isLost,
        int health,
        int pots
    )
    {
        Enter(earlierWounds: earlier);
        var chest = Hall.LootObjects.Single(loot => loot.Id == "vault_fire_chest");
        chest.Inventories.ClearCells();
        chest.UnlockModel.Unlock(chest, new Arguments { ["player"] = Player });
        BeginFight();
        Assert.Equal(1200 - earlier, Stump.Health());
        if (damage > 0)
            Wound(damage);
        if (isLost)
            Die();

        play.Game.LocationsManager.SetAsCurrent(Hall);

        Assert.Equal((health, pots), (Stump.Health(), chest.Inventories.StackAmount("pitch_pot")));
        Assert.Equal(health <= 800, Hall.CheckTrigger("stump_arm_1_cut"));
        Assert.Equal(pots == 0, chest.UnlockModel.IsUnlocked);
    }

    [Fact]
    public void ArmLostInAnEarlierFightIsMissing()
    {
        play = new PlayFixture(static game =>
        {
            game.Player!.Resources["stump_wounds"].SetAmount(500);
            VaultStages.Arrive(game, 3);
            game.LocationsManager.GetPlayerLocation().SetTrigger("stump_arm_1_cut", true);
        });

        var arms = play.Battle.Object.GetComponentsInChildren<CharacterAnimatorControllerWitch>().Single();

        Assert.Equal((false, true), (arms.Left.SelfRenderer.Enabled, arms.Right.SelfRenderer.Enabled));
        Assert.False(arms.Left.CutObject.Active);
    }

    [Fact]
    public void BagOfAPlayerWhoDiedBesideHerWaitsOutOfHerReach()
    {
        play = new PlayFixture(static game =>
        {
            VaultStages.Arrive(game, 3);
            game.LocationsManager.GetPlayerLocation()
                .Characters.CreateDeadAvatar("player", new Vector3(7, 0, 1), game.Player!)!
                .Inventories.Give("bandage", 2);
        });
        play.Teleport(Hall.PlayerBags.Single().Position);
        play.Run(2);

        Assert.Equal((true, false), (Hall.CheckTrigger("hall_gate"), Hall.CheckTrigger("boss_fight")));
    }

    [Fact]
    public void WoundsEndWithHerAlsoIfThePlayerDiesRightAfterHer()
    {
        Enter(earlierWounds: 500);
        BeginFight();
        Wound(699);
        Stump.States.Deactivate("block_hits");
        Strike();
        Assert.True(Stump.IsDead);
        Hall.SetTrigger("boss_fight", true);
        Die();

        Assert.Equal(0, Player.Resources["stump_wounds"].GetAmount());
    }

    [Fact]
    public void HerCrownIsGivenForTheFirstVictoryOnly()
    {
        Enter(Idle);
        Hall.SetTrigger("hall_gate", false);
        Kill();
        Assert.Equal((1, true), (Hero.OwnedAmount("furniture_stump_crown"), Hall.CheckTrigger("hall_gate")));

        Hall.SetTrigger("brood_withered", false);
        play.Game.LocationsManager.SetAsCurrent(Hall);
        play.Run(2);
        Assert.Equal(1, Hero.OwnedAmount("furniture_stump_crown"));

        void Kill()
        {
            Stump.States.Deactivate("block_hits");
            Harm(5000);
            play.Run(1.5);
        }
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 0, 1)]
    [InlineData(1, 1, 0)]
    public void CrownIsSentToThoseWhoBeatHerBeforeItExisted(int burnt, int crowned, int sent)
    {
        Enter(Idle);
        Player.Resources["mother_stump_burnt"].SetAmount(burnt);
        Player.Resources["stump_crown"].SetAmount(crowned);

        for (var launch = 0; launch < 2; launch++)
            if (Player.Gifts.Check(Player, Player.References.Gifts["stump_crown"]))
                Player.Gifts.Make(Player, Player.References.Gifts["stump_crown"]);

        Assert.Equal(sent, Player.ShopInbox.GetItemsByIdOrderedByExpiry("furniture_stump_crown").Count());
    }

    void Enter(string? data = null, int earlierWounds = 0) =>
        play = new PlayFixture(
            game =>
            {
                game.Player!.Resources["stump_wounds"].SetAmount(earlierWounds);
                VaultStages.Arrive(game, 3);
            },
            data
        );

    /// <summary>Places an invulnerable player beside her and waits until she has woken.</summary>
    void BeginFight()
    {
        Hero.SwitchConsumable(false);
        Hero.States.Activate("block_hits");
        play.Teleport(Stump.Position + new Vector3(-2.2f, 0, 0));
        play.Run(4);
        Assert.True(Hall.CheckTrigger("boss_fight"));
    }

    void Strike()
    {
        play.Battle.BattleContext.AddAction(Hero.Weapon.AttackActionDescriptionId, Hero, Stump);
        play.Run(1.8);
    }

    void Burst(Vector3 position)
    {
        var pot = new ThrowableItem("pitch_pot", Hero.Context);
        pot.GetProperty<Vector3Property>(PropertyKeys.Position).Value = position;
        play.Battle.BattleContext.AddAction("pitch_pot_burst", Hero, pot);
        play.Run(0.1);
    }

    /// <summary>Takes health from her, followed by a blow that glances off.</summary>
    void Wound(int damage)
    {
        Stump.Stats["health"].SetAmount(Stump.Health() - damage);
        Strike();
    }

    void Die()
    {
        Hero.States.Deactivate("block_hits");
        Hero.HarmSelf(1000);
    }

    void Harm(int damage) =>
        Stump.Harm(damage, CharacterDamageHit.Unowned(DamageDeliveryKind.Environment, null, default));

    void Breed() =>
        Player
            .References.Rewards["breed_puffballs"]
            .Award(
                Hall,
                new Arguments
                {
                    ["player"] = Player,
                    ["location"] = Hall,
                    ["character"] = Stump,
                }
            );
}
