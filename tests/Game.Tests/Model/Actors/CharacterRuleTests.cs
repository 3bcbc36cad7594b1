using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class CharacterRuleTests : CharacterFixture
{
    static T Rule<T>(string json)
        where T : class => Description.BuildTypedDescription<T>(JsonReader.ReadNode(json));

    CharacterModel Wolf() => Others.CreateAvatar("wolf", new Vector3(3, 0, 4), Game.Player)!;

    [Fact]
    public void RewardsApplyDamageVariablesAndNeedModes()
    {
        var wolf = Wolf();
        Rule<IReward>("""{"type": "damage", "amount": 12.7}""").Award(wolf);
        Assert.Equal((28, default), (wolf.Stat("health").GetAmount(), wolf.LastDamageAttribution));
        Rule<IReward>("""{"type": "self_hit", "amount": 3}""").Award(Hero);
        Assert.Equal(
            new DamageAttribution(
                "character_-1",
                DamageCreditSide.Player,
                DamageActorKind.Player,
                DamageDeliveryKind.Ability,
                "self_hit"
            ),
            Hero.LastDamageAttribution
        );
        var rage = Rule<IReward>("""{"type": "set_behaviour_var", "key": "rage", "value": 2}""");
        rage.Award(wolf);
        rage.Award(wolf);
        Assert.Equal(4, wolf.GetVar("rage"));

        var harm = Rule<IReward>("""{"type": "damage", "amount": 100}""");
        harm.Award(wolf);
        harm.Award(wolf);
        Assert.Equal("paid", Game.Player.TakeNotes());

        Hero.SwitchConsumable(true);
        Rule<IReward>("""{"type": "set_consumables_mode", "mode": " Forced_Off "}""").Award(Game.Player);
        Rule<IReward>("""{"type": "set_consumable_override", "resource": "thirst", "mode": "on"}""").Award(Hero);
        Game.Clock.Update(50);
        Assert.Equal((0, 10), (Hero.Stat("hunger").GetAmount(), Hero.Stat("thirst").GetAmount()));
    }

    [Theory]
    [InlineData("""{"type": "character_avatar", "avatar": "hunter"}""", false)]
    [InlineData("""{"type": "character_avatar", "avatar": "wolf"}""", true)]
    [InlineData("""{"type": "last_hit_avatar", "avatar": "hunter"}""", true)]
    [InlineData("""{"type": "last_hit_avatar", "avatar": "wolf"}""", false)]
    [InlineData("""{"type": "last_hit_weapon", "weapon_id": "spear", "weapon_tag": "none"}""", true)]
    [InlineData("""{"type": "last_hit_weapon", "weapon_tag": "weapon"}""", true)]
    [InlineData("""{"type": "last_hit_weapon", "weapon_tag": "bow"}""", false)]
    [InlineData("""{"type": "is_enemy_target_selected"}""", true)]
    [InlineData("""{"type": "character_state", "avatar_id": "wolf", "state": "busy"}""", true)]
    [InlineData("""{"type": "character_state", "avatar_id": "hunter", "state": "busy"}""", false)]
    [InlineData(
        """{"type": "location_entity", "requirement": {"type": "character_avatar_contain", "avatar": "wolf"}}""",
        true
    )]
    [InlineData(
        """
            {"type": "location_entity", "requirement": {"type": "choosen_avatar_contain", "avatar": "wolf",
                "requirement": {"type": "state", "state": "stun"}}}
            """,
        false
    )]
    // The wolf is five metres away, 37 degrees right of the hunter's facing.
    [InlineData("""{"type": "cone_detector", "radius": 5, "angle": 74}""", true)]
    [InlineData("""{"type": "cone_detector", "radius": 5, "angle": 73}""", false)]
    [InlineData("""{"type": "cone_detector", "radius": 4.9, "angle": 360}""", false)]
    [InlineData("""{"type": "bounds_detector", "bounds": [0, 0, 3, 4]}""", true)]
    [InlineData("""{"type": "bounds_detector", "bounds": [0, 0, 2.9, 4]}""", false)]
    [InlineData(
        """
            {"type": "player_entity",
                "requirement": {"type": "avatar_radius_detector_with_player", "avatar_id": "wolf", "radius": 5}}
            """,
        true
    )]
    public void RequirementsCheckPositionsAndLastHit(string rule, bool expected)
    {
        var wolf = Wolf();
        var spear = Game.References.Weapons["spear"];
        wolf.Hit(
            1,
            CharacterDamageHit.FromCharacter(Hero, Hero, DamageDeliveryKind.Weapon, "spear", default, spear, 0)
        );
        wolf.EnemyTarget.Item = Hero;
        wolf.States.Activate("busy");
        var arguments = new Arguments
        {
            ["location"] = Location,
            ["source"] = Hero,
            ["target"] = wolf,
            ["player"] = Game.Player,
        };
        Assert.Equal(expected, Rule<IRequirement>(rule).Check(wolf, arguments));
    }
}
