/*
 * Checks against the running game that a player who reacts half a second late can still walk or
 * roll out of a marked zone. Tests call Enter first, then stage a scene in which StartBlow makes a
 * spawned enemy attack the hero, or a keg or charge is set to go off. Several then hand over to
 * AssertEscape, which plays on for three seconds, presses the keys of the way out and watches
 * blood and health. Angles are taken from the camera's yaw, so that Key.W leads up the screen
 * towards the enemy and Key.S away from it. Time passes only through the Play calls, so their
 * order and lengths decide what each test proves.
 */
using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Play;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>A player who holds a direction key half a second after a danger zone has appeared leaves it in time.</summary>
public sealed class DangerZoneTests : RaidFixture
{
    /// <summary>
    /// Counted from the call of AssertEscape, so time that a test runs between the start of the
    /// blow and that call comes on top. AssertEscape ticks in tenths of a second and truncates:
    /// 0.55 would still press the keys in frame 5.
    /// </summary>
    const float ReactionSeconds = 0.5f;

    /// <summary>At the closest, where the way out is longest. Lanes are left sideways, the other zones also straight away.</summary>
    [Theory]
    [InlineData("raider", "reaver_heave", 0.8f, Key.S)]
    [InlineData("raider_hunter", "reaver_spear", 0.8f, Key.S)]
    [InlineData("raider_archer", "reaver_bow", 2, Key.A, Key.W)]
    [InlineData("raider_archer", "reaver_bow", 8, Key.A, Key.W)]
    [InlineData("raider_captain", "captain_sweep", 0.8f, Key.S)]
    [InlineData("raider_captain", "captain_throw", 5, Key.S)]
    [InlineData("wolf", "wolf_pounce", 3, Key.A, Key.W)]
    [InlineData("bear", "bear_slam", 1, Key.S)]
    [InlineData("boar", "boar_rush", 3, Key.A, Key.W)]
    [InlineData("puffball", "puffball_burst", 1, Key.S)]
    [InlineData("spitcap", "spitcap_spores", 4, Key.A, Key.W)]
    [InlineData("mother_stump", "mother_stump_pods", 3, Key.S)]
    [InlineData("mother_stump", "mother_stump_pod", 3, Key.S)]
    public void EveryBlowLeavesTimeToWalkOutOfItsZone(string avatar, string weapon, float distance, params Key[] way)
    {
        Enter();
        Hero.Wear("spear");
        var attack = StartBlow(avatar, weapon, distance);
        // Without this check the test would also pass if the hero had never stood in the zone.
        Assert.True(attack.Endangers(Hero.Position));
        AssertEscape(way);
    }

    /// <summary>
    /// The key starts or continues the activity. With isHeld it stays down during the whole escape,
    /// otherwise it is let go in the frame in which the keys of the way go down. Two keys in the
    /// way, such as S and LeftControl, are pressed in the same frame.
    /// </summary>
    [Theory]
    [InlineData("spear", Key.Space, false, Key.S)]
    [InlineData("spear", Key.Space, true, Key.S)]
    [InlineData("spear", Key.Space, true, Key.D)] // Past the enemy
    [InlineData("spear", Key.Space, true, Key.S, Key.LeftControl)]
    [InlineData("bow", Key.Space, false, Key.S)]
    [InlineData("arbalest", Key.Space, true, Key.S)]
    [InlineData("masterwork_scattergun", Key.Space, false, Key.S)]
    [InlineData("spear", Key.Q, false, Key.S)]
    [InlineData("hatchet", Key.E, false, Key.S)]
    [InlineData("sneaking", Key.Space, false, Key.S)]
    [InlineData("relieving", Key.E, false, Key.S)]
    [InlineData("throwing", Key.Q, false, Key.S)]
    [InlineData("throwing", Key.Q, true, Key.S)]
    public void PlayerLeavesTheZoneFromAnyActivity(string activity, Key key, bool isHeld, params Key[] way)
    {
        Enter();
        BeginInZone(activity, key);
        // Null tells AssertEscape to release nothing, so the key pressed by BeginInZone stays
        // down.
        AssertEscape(way, isHeld ? null : key);
    }

    /// <summary>All keys go down in one frame, and the direction ends the work only after the roll key has been read.</summary>
    [Theory]
    [InlineData("hatchet", Key.E)]
    [InlineData("throwing", Key.Q)]
    [InlineData("spear", Key.Space)]
    [InlineData("bow", Key.Space)]
    public void TappedRollKeyRollsOutOfTheZoneFromAnyActivity(string activity, Key key)
    {
        Enter();
        BeginInZone(activity, key);
        Play.Run(0.6);
        // Taken after the activity has run, so that only the way covered from the roll key on
        // counts.
        var start = Hero.Position;
        Input.Release(key);
        // The direction keys go down before the roll key, all without a tick in between, so the
        // game sees them together.
        Array.ForEach([Key.S, Key.D, Key.LeftControl], Input.Press);
        Play.Tick(0.1);
        Array.ForEach([Key.LeftControl, Key.D, Key.S], Input.Release);
        Play.Run(0.6);
        var way = Hero.Position - start;
        Assert.True(way.Length() > 3, $"Moved {way}");
        // S and D together point down and right, 135 degrees clockwise from the top of the screen.
        // A roll straight down would be off by 45 degrees and fail.
        Assert.InRange(Angles.Between(way, Angles.Direction(CameraSystemController.Yaw + 135)), 0, 10);
    }

    /// <summary>A direction key would end the work too.</summary>
    [Theory]
    [InlineData("hatchet", Key.E)]
    [InlineData("relieving", Key.E)]
    public void RollKeyAloneEndsWorkWhoseKeyIsHeld(string activity, Key key)
    {
        Enter();
        BeginInZone(activity, key);
        Play.Run(0.5);
        // Makes sure that the work has really begun, since otherwise there would be nothing for
        // the roll to end.
        Assert.True(Hero.States[StateIds.Busy].Activated);
        Play.Press(Key.LeftControl);
        Assert.True(Hero.States[StateIds.Rolling].Activated);
    }

    /// <summary>The player taps the item's key before or after starting to run.</summary>
    [Theory]
    [InlineData("throwing_stone", "quick", Key.Q, false)]
    [InlineData("throwing_stone", "second_quick", Key.T, true)]
    [InlineData("bolt", "crossbow", Key.R, false)]
    [InlineData("bolt", "crossbow", Key.R, true)]
    public void TapHitsTheEnemyWhileThePlayerLeavesTheZone(string item, string slot, Key key, bool isRunning)
    {
        Enter();
        Hero.Wear("spear");
        // The stack has to be in its slot before StartBlow, which lets time pass and starts the
        // blow.
        Hero.TaggedEquip[slot].Add(RaidStages.CreateStack(Battle, item, 5));
        var bear = StartBlow("bear", "bear_slam", 1.2f).Character;
        var (start, bearHealth) = (Hero.Position, bear.Health());
        if (isRunning)
        {
            Input.Press(Key.S);
            Play.Run(0.2);
        }
        Play.Press(key);
        // In the running case S is down already. In the other case the run begins only here, after
        // the tap.
        Input.Press(Key.S);
        Play.Run(0.5);
        Assert.True(Hero.Position.GroundDistance(start) > 1.5f);
        Play.Run(1);
        // One of five is gone, so the single tap used exactly one item although the player was
        // running.
        Assert.Equal(4, Hero.TaggedEquip[slot].Stack!.GetAmount());
        Assert.True(bear.Health() < bearHealth);
    }

    /// <summary>The keg is lit just before another stroke begins, which would last 1.6 of the fuse's 2.5 seconds.</summary>
    [Fact]
    public void MinerLeavesTheBlastOfAKeg()
    {
        Enter();
        Hero.Wear("pickaxe");
        GoTo("boulder");
        // The boulder is up the screen from the player, so the keg is put to the right, which
        // leaves S as a way from both.
        var keg = FightStages.Spawn(
            Battle,
            "powder_keg",
            Hero.Position + Angles.Direction(CameraSystemController.Yaw + 90)
        );
        Play.Run(0.5);
        Input.Press(Key.E);
        Play.Run(1.3);
        // The stroke's key has been down for 1.3 seconds by now. AssertEscape holds it for another
        // half second and goes on for three seconds in all, past the end of the fuse.
        keg.Harm(10, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, null, default));
        AssertEscape([Key.S], Key.E);
    }

    /// <summary>The blow of another enemy would stop the player for 0.6 seconds.</summary>
    [Fact]
    public void StaggeredPlayerKeepsRunningOutOfAZone()
    {
        Enter();
        StartBlow("bear", "bear_slam", 1.2f);
        Input.Press(Key.S);
        Play.Run(0.1);
        // Measured from the stagger on, leaving out the first 0.1 seconds of running.
        var start = Hero.Position;
        Battle.BattleContext.AddAction("stagger", Hero, Hero);
        Play.Run(0.4);
        // The 0.4 seconds measured are shorter than the stop would be, so a player who was stopped
        // would hardly have moved and would miss the lower bound.
        Assert.InRange(Hero.Position.GroundDistance(start), 0.8f, 3);
    }

    /// <summary>Sneaking would be too slow.</summary>
    [Fact]
    public void PlanterLeavesTheMarkedBlastOfTheOwnCharge()
    {
        Enter();
        var target = Location.AddFurniture(Play.Game.Player!, "furniture_stakes", 16, 14);
        // Puts the target one unit up the screen from the player, so that S leads away from the
        // blast.
        Play.Teleport(Location.GetWorldPosition(target) - Angles.Direction(CameraSystemController.Yaw));
        Battle.BattleContext.AddAction("siege_c4", Hero, target);
        Play.Run(2.5);
        // The charge needs time before its zone shows. Exactly one circle proves that the player
        // has a warning to react to.
        Assert.Single(Battle.Object.GetComponentsInChildren<CircleAreaFieldController>());
        // Activated only now, so that the escape starts in stealth and has to get faster than
        // that.
        Hero.States.Activate(StateIds.Stealth);
        AssertEscape([Key.S]);
    }

    /// <summary>The stun would last until 0.4 seconds before the blast.</summary>
    [Fact]
    public void StunnedPlayerLeavesTheBlastOfAKeg()
    {
        Enter();
        var keg = FightStages.Spawn(Battle, "powder_keg", Hero.Position + Angles.Direction(CameraSystemController.Yaw));
        Play.Run(0.5);
        keg.Harm(10, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, null, default));
        Play.Run(0.9);
        // With the fuse lit at 0, the stun comes at 0.9 and the keys go down at 1.4 seconds.
        // Waiting for the stun to end at 2.1 would leave only 0.4 seconds of the 2.5.
        Hero.Effects.Add(new StunEffect(Hero, (StunEffectDescription)Play.Game.References.Effects["stun"]), default);
        AssertEscape([Key.S]);
        // AssertEscape also passes if nothing goes off, so the keg itself has to be gone.
        Assert.True(keg.IsDead);
    }

    /// <summary>
    /// One flag is compared with both the colour of the border and the loss of health, so a zone
    /// that warns without hurting fails as much as one that hurts without warning.
    /// </summary>
    [Theory]
    [InlineData("scythe", false)]
    [InlineData("mortar", true)]
    public void OwnZoneHasTheColorOfDangerOnlyIfItHurtsThePlayer(string weapon, bool hurts)
    {
        Enter();
        Hero.Wear(weapon);
        var bear = FightStages.Spawn(Battle, "bear", Hero.Position + Vector3.UnitX * 1.8f);
        bear.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        // Both values are read before the attack starts, as they are the baselines for the checks
        // below.
        var (health, bearHealth) = (Hero.Health(), bear.Health());
        Battle.BattleContext.AddAction(Hero.Weapon.AttackActionDescriptionId, Hero, bear);
        Play.Run(0.2);
        var zone = Battle.Object.GetComponentsInChildren<CircleAreaFieldController>().Single();
        Assert.Equal(hurts, zone.Border.Tint == zone.DangerColor);
        Play.RunUntil(() => bear.Health() < bearHealth, 2);
        // AssertEscape relies on this kind of effect as the sign of a hit, and here it is shown to
        // play after one.
        Assert.True(Battle.Characters[bear].CharacterContainer.BloodSfx!.IsPlaying);
        Assert.Equal(hurts, Hero.Health() < health);
    }

    /// <summary>Starts an activity in the danger zone of a bear, and holds its key.</summary>
    void BeginInZone(string activity, Key key)
    {
        if (activity == "sneaking")
            Hero.States.Activate(StateIds.Stealth);
        else if (activity == "relieving")
        {
            Hero.Stats["defecate"].SetAmount(90);
            // The key would use the campfire.
            Play.Teleport(Hero.Position + Angles.Direction(CameraSystemController.Yaw + 180) * 4);
        }
        else if (activity != "throwing")
            Hero.Wear(activity);
        Hero.TaggedEquip["quick"]
            .Add(RaidStages.CreateStack(Battle, activity == "throwing" ? "throwing_stone" : "bandage", 5));
        // Set before AssertEscape reads its baseline, so this change does not count as a loss.
        Hero.Stats["health"].SetAmount(90);
        if (activity == "hatchet")
            GoTo("spruce");
        // The bear is placed relative to the hero, so all teleports have to be done by now. The
        // key follows without a tick in between, and the activity starts together with the blow.
        StartBlow("bear", "bear_slam", 1.2f);
        Input.Press(key);
    }

    void GoTo(string resourceId)
    {
        // Picks the resource nearest to the origin of the world, not to the player. If none has
        // the id, the result is null and the next line throws.
        var target = Location
            .ResourceObjects.Where(resource => resource.Description.Id == resourceId)
            .MinBy(static resource => resource.Position.Length())!;
        Play.Teleport(target.Position + Angles.Direction(CameraSystemController.Yaw + 180) * 1.2f);
    }

    IWeaponAttackLocationAction StartBlow(string avatar, string weapon, float distance)
    {
        var enemy = FightStages.Spawn(
            Battle,
            avatar,
            Hero.Position + Angles.Direction(CameraSystemController.Yaw) * distance
        );
        enemy.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        // The action started below is read from the current weapon, so the switch has to come
        // first.
        enemy.SwitchDefaultWeapon(weapon, urgent: true);
        enemy.States.Activate(StateIds.Fighting);
        Play.Run(0.2);
        Battle.BattleContext.AddAction(enemy.Weapon.AttackActionDescriptionId, enemy, Hero);
        // Looked up without another tick, while the blow has just begun. Single throws if the
        // enemy has no attack running or more than one.
        return Location
            .Actions.Current.OfType<IWeaponAttackLocationAction>()
            .Single(attack => attack.Character == enemy);
    }

    /// <summary>Runs at a low frame rate, where keys take effect late.</summary>
    void AssertEscape(Key[] way, Key? released = null)
    {
        var (health, blood) = (Hero.Health(), Battle.PlayerView.CharacterContainer.BloodSfx!);
        for (var frame = 0; frame < 30; frame++)
        {
            // 0.5 * 10 gives frame 5, so frames 0 to 4 pass without a reaction and 2.5 seconds
            // remain for the escape.
            if (frame == (int)(ReactionSeconds * 10))
            {
                if (released is { } key)
                    Input.Release(key);
                Array.ForEach(way, Input.Press);
            }
            Play.Tick(0.1);
            // Checked in each frame, because a wound that a bandage heals again would not show in
            // the final health.
            Assert.False(blood.IsPlaying);
        }
        // More health than at the start is fine, as the player may be using a bandage.
        Assert.True(Hero.Health() >= health, $"Lost {health - Hero.Health()}");
    }
}
