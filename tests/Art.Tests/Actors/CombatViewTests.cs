using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Npcs;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Props;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public sealed class CombatViewTests
{
    [Theory]
    [InlineData("knife", 1.2f)]
    [InlineData("barbed_spear", 1.5f)]
    [InlineData("scythe", 1.5f)]
    [InlineData("bow", 6)]
    [InlineData("masterwork_bow", 6)]
    [InlineData("arbalest", 6)]
    [InlineData("scattergun", 4)]
    [InlineData("signal_pistol", 6)]
    [InlineData("mortar", 7)]
    [InlineData("crank_gun", 6)]
    public void WeaponIsSeenInUseAndLeavesNothingInTheScene(string weapon, float distance)
    {
        using var play = new PlayFixture();
        var player = play.Battle.PlayerView;
        player.Model.Wear(weapon);
        var bear = play.Spawn("bear", distance).Model;
        var health = bear.Stats["health"].GetAmount();

        player.Model.States.Activate(StateIds.AttackPressed);
        Attack(play, bear);
        play.Run(0.2);
        Assert.Equal((weapon, true), (player.Holding(), player.IsInAction()));
        play.Run(1.3);
        player.Model.States.Deactivate(StateIds.AttackPressed);
        play.Run(9);

        Assert.True(bear.Stats["health"].GetAmount() < health);
        Assert.False(player.IsWorking());
        Assert.Empty(Shown<ArrowController>(play));
        Assert.Empty(Shown<AttachedArrowFx>(play));
        Assert.Empty(Shown<CircleAreaFieldController>(play));
    }

    [Fact]
    public void LeavingWithAnArrowInABodyIsNoError()
    {
        using var play = new PlayFixture();
        var player = play.Battle.Character;
        player.Wear("bow");
        player.States.Activate(StateIds.AttackPressed);
        Attack(play, play.Spawn("bear", 6).Model);
        play.Run(1.5);
        player.States.Deactivate(StateIds.AttackPressed);
        play.RunUntil(() => Shown<AttachedArrowFx>(play).Any());
        play.Battle.Location.Leave();
        play.Run(4);
    }

    [Fact]
    public void DangerZoneGoesWhenTheAttackerDiesDuringTheWindUp()
    {
        using var play = new PlayFixture();
        var bear = play.Spawn("bear", 6).Model;
        play.Battle.BattleContext.AddAction("mother_stump_attack", bear, play.Battle.Character);
        play.Run(0.2);
        Assert.Equal(
            [false, false, false],
            Shown<CircleAreaFieldController>(play).Select(static zone => zone.IsHarmless)
        );

        Kill(bear);

        Assert.Empty(Shown<CircleAreaFieldController>(play));
    }

    /// <summary>The land of a swamp rises to 0.15 m above its water.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(-0.4f, 0.15f)]
    [InlineData(0.05f, 0.15f)]
    public void MarkersOfWadersShowAboveWaterAndShore(float ground, float expected) =>
        Assert.Equal(expected, GroundMarker.AboveSwamp(new Vector3(3, ground, 5)).Y);

    [Fact]
    public void WeaponMakesWayForTheZither()
    {
        using var play = new PlayFixture();
        var player = play.Battle.PlayerView;
        player.Model.Wear("bow");

        play.Battle.BattleContext.AddAction("play_guitar", player.Model);
        play.Run(0.5);
        Assert.Equal("zither", player.Holding());
        player.CancelActions();
        play.Run(0.5);
        Assert.Equal("bow", player.Holding());
    }

    [Fact]
    public void PushCarriesTheTargetTheWholeWay()
    {
        using var play = new PlayFixture();
        var bear = play.Spawn("bear").Model;
        var start = play.Battle.Character.Position;

        play.Battle.BattleContext.AddAction("knock_back", bear, play.Battle.Character);
        play.Run(1.5);

        Assert.Equal(2, Vector3.Distance(start, play.Battle.Character.Position), 0.2);
        Assert.False(play.Battle.PlayerView.IsInAction());
    }

    [Theory]
    [InlineData("knife", "knife")]
    [InlineData("berries", "")]
    public void BrokenWeaponIsReplacedOnlyByAWeaponFromTheQuickSlot(string spare, string heldAfterwards)
    {
        using var play = new PlayFixture();
        var player = play.Battle.PlayerView;
        var club = (IDurabilityInventoryStack)player.Model.Wear("club");
        club.AddDurability(1 - club.Durability);
        player.Model.TaggedEquip["quick"].Add(play.Game.References.InventoryStacks[spare].CreateStack());

        Attack(play, play.Spawn("bear", 1.5f).Model);
        play.Run(2);

        Assert.Equal(heldAfterwards, player.Holding());
    }

    [Theory]
    [InlineData("boar", "simple_attack")]
    [InlineData("puffball", "puffball_attack")]
    [InlineData("spitcap", "spitcap_attack")]
    [InlineData("mother_stump", "mother_stump_attack")]
    [InlineData("thief", "simple_attack")]
    public void CreatureAttacksAndDiesWithoutErrors(string template, string attack)
    {
        using var play = new PlayFixture(data: BearLookingLike(template));
        var creature = play.Spawn("bear", 4);

        play.Battle.BattleContext.AddAction(attack, creature.Model, play.Battle.Character);
        play.Run(0.4);
        Assert.True(creature.IsWorking());
        play.Run(2);
        Kill(creature.Model);
        play.Run(0.5);

        Assert.True(creature.IsDead);
    }

    [Fact]
    public void PowderKegBurnsAtTheFirstHitAndExplodesAtTheLast()
    {
        using var play = new PlayFixture(data: BearLookingLike("powder_keg"));
        var view = play.Spawn("bear", 4);
        var keg = (BarrelExplosiveContainer)view.CharacterContainer;

        view.Model.Stats["health"].SetAmount(5);
        Assert.Equal((true, false), (keg.BurnSfx!.IsPlaying, keg.DestructionSfx!.IsPlaying));
        Kill(view.Model);
        play.Run(0.3);
        Assert.Equal((false, true), (keg.BurnSfx.IsPlaying, keg.DestructionSfx.IsPlaying));
    }

    [Fact]
    public void MotherStumpLosesTheBoughWhoseTriggerFires()
    {
        using var play = new PlayFixture(data: BearLookingLike("mother_stump"));
        var boughs = ((WitchCharacterContainer)play.Spawn("bear", 5).CharacterContainer).WitchAnimatorController;

        play.Battle.Location.SetTrigger("cut", true);
        play.Run(3);

        Assert.Equal((false, true), (boughs.Left.SelfRenderer.Enabled, boughs.Right.SelfRenderer.Enabled));
        Assert.InRange(boughs.Left.CutObject.Transform.Position.Y, -0.5f, 1.3f);
    }

    [Fact]
    public void MotherStumpBurnsWhenKilledAndTheFireGoesOut()
    {
        using var play = new PlayFixture(data: BearLookingLike("mother_stump"));
        var view = play.Spawn("bear", 5);
        var pyre = view.CharacterContainer.DeathSplashSfx!;
        Assert.False(pyre.IsPlaying);

        Kill(view.Model);
        play.Run(6);
        Assert.True(pyre.IsPlaying);
        play.Run(9);
        Assert.False(pyre.IsPlaying);
    }

    [Fact]
    public void MotherStumpIsNotHurtByShellsThatLandOnHer()
    {
        using var play = new PlayFixture(
            data: """
            {
              "location_actions": {"mother_stump_attack": {"distance_range": [0, 0], "amount": 1, "shell_radius": 4} }
            }
            """
        );
        var (stump, hero) = (play.Spawn("mother_stump", 3).Model, play.Battle.Character);
        Assert.True(Vector3.Distance(stump.Position, hero.Position) < 4);

        play.Battle.BattleContext.AddAction("mother_stump_attack", stump, hero);
        play.Run(2);

        Assert.True(hero.Stats["health"].GetAmount() < 100);
        Assert.Equal(1200, stump.Stats["health"].GetAmount());
    }

    static string BearLookingLike(string template) =>
        $$"""
            {
              "avatars": {"bear": {"behaviour": {"type": "null"} } },
              "avatars_view": {"bear": {
                "prefabs_location": [{"man": "{{AllCharacters.ViewFolder}}{{template}}"}],
                "params": {"left_hand_trigger": "cut"}
              } }
            }
            """;

    static void Kill(CharacterModel character) =>
        character.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Environment, null, default));

    static void Attack(PlayFixture play, CharacterModel target) =>
        play.Battle.BattleContext.AddAction(
            play.Battle.Character.Weapon.AttackActionDescriptionId,
            play.Battle.Character,
            target
        );

    static List<T> Shown<T>(PlayFixture play)
        where T : Component => [.. play.Battle.Object.GetComponentsInChildren<T>()];
}
