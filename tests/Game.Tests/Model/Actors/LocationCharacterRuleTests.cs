/*
 * Checks the data-driven rules that select, change, count or remove the characters of a location.
 * The constructor places a wolf, a hunter and a dead wolf around the hero and prepares the
 * arguments the rules read. Each test builds a reward, requirement or amount from short JSON
 * through Rule and runs it against that scene. The placement order matters, since expected strings
 * list characters in it and Others.First() has to be the living wolf.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class LocationCharacterRuleTests : CharacterFixture
{
    readonly Arguments arguments;

    public LocationCharacterRuleTests()
    {
        // The distances of 3 and 8 are the limits that the radius cases probe. The corpse gives a
        // second wolf that rules must tell from the living one.
        Others.CreateAvatar("wolf", new Vector3(3, 0, 0), Game.Player);
        Others.CreateAvatar("hunter", new Vector3(0, 0, 8), Game.Player);
        Others.CreateDeadAvatar("wolf", new Vector3(9, 0, 0), Game.Player);
        arguments = new()
        {
            ["player"] = Game.Player,
            ["location"] = Location,
            ["source"] = Hero,
            ["target"] = Others.First(),
            ["x"] = 4.0,
        };
    }

    /// <summary>
    /// The text starts with the type's value, followed by further properties. Single quotes become
    /// double quotes before parsing, so a value cannot contain an apostrophe.
    /// </summary>
    static T Rule<T>(string json)
        where T : class =>
        Description.BuildTypedDescription<T>(JsonReader.ReadNode($"{{'type': {json}}}".Replace('\'', '"')));

    /// <param name="after">Avatar id and health of each remaining character.</param>
    [Theory]
    [InlineData(
        "'location_all_characters', 'reward': {'type': 'stat', 'resource': 'health', 'amount': -30}",
        "wolf 10, hunter 70, wolf 0"
    )]
    [InlineData(
        "'location_characters_requirement', 'requirement': {'type': 'character_stats', 'stat': 'health', 'amount': 50}, "
            + "'reward': {'type': 'set_stat', 'resource': 'health', 'amount': 1}",
        "wolf 40, hunter 1, wolf 0"
    )]
    [InlineData("'location_clear_avatars', 'avatars': ['wolf']", "hunter 100")]
    [InlineData("'location_clear_avatars'", "wolf 40, hunter 100, wolf 0")]
    [InlineData(
        "'location_dead_avatar', 'avatar': 'hunter', 'x_argument': 'x'",
        "wolf 40, hunter 100, wolf 0, hunter 0"
    )]
    // The dead wolf still has its meat.
    [InlineData("'remove_death_avatar', 'avatar_ids': ['wolf', 'hunter']", "wolf 40, hunter 100, wolf 0")]
    public void LocationRewardsApplyToMatchingCharacters(string json, string after)
    {
        // The first rule takes 30 from both living characters and leaves the corpse at 0. The stat
        // requirement of 50 passes the hunter at 100 but not the wolf at 40. Clearing by id
        // removes living and dead wolves alike, while leaving out the list removes nobody.
        Rule<IReward>(json).Award(Location, arguments);
        Assert.Equal(
            after,
            string.Join(", ", Others.Select(one => $"{one.AvatarDescription.Id} {one.Stats["health"].GetAmount()}"))
        );
    }

    /// <summary>
    /// The limit is inclusive: the wolf at distance 3 is found with radius 3 but not with 2.9.
    /// </summary>
    [Theory]
    [InlineData("'radius_detector', 'radius': 3", true)]
    [InlineData("'radius_detector', 'radius': 2.9", false)]
    [InlineData("'radius_detect_avatar_id', 'avatar': 'hunter', 'distance': 8", true)]
    [InlineData("'radius_detect_avatar_id', 'avatar': 'hunter', 'distance': 7", false)]
    public void RadiusRequirementsCompareDistance(string json, bool expected) =>
        Assert.Equal(expected, Rule<IRequirement>(json).Check(Game.Player, arguments));

    [Fact]
    public void CorpsesAreNotCountedAndLootedOnesAreRemoved()
    {
        var count = Rule<IAmount>("'location_alive_avatar_count', 'avatar': 'wolf'");
        Assert.Equal(1, count.Generate(Location));
        // Every character is emptied, so the living wolf's survival shows that being empty is not
        // enough for removal; it must also be dead.
        foreach (var character in Others)
            character.Inventories.ClearCells();
        Rule<IReward>("'remove_death_avatar', 'avatar_ids': ['wolf']").Award(Location, arguments);
        Assert.Equal((2, 1), (Others.Count, count.Generate(Location)));
    }

    [Fact]
    public void InBushChecksTheNamedCharacter()
    {
        // The bush is recorded on the hero, not on the character passed in. That character is also
        // the target, so the second requirement stays false.
        Hero.AppendToBush(Others.First());
        Assert.True(Rule<IRequirement>("'in_bush'").Check(Game.Player, arguments));
        Assert.False(Rule<IRequirement>("'target_in_bush'").Check(Game.Player, arguments));
    }

    [Theory]
    [InlineData("location_object_id")]
    [InlineData("use_target_id")]
    public void ObserverTracksUseTarget(string key)
    {
        var observer = Rule<IRequirement>($"'is_use_target_selected', '{key}': 'beast'").Observe(Game.Player);
        var events = "";
        observer.Completed += _ => events += '+';
        observer.Incompleted += _ => events += '-';
        observer.Attach();
        // Selecting the wolf completes the requirement, selecting it again is silent, and null
        // breaks it. The hero does not match either, so no further event follows.
        foreach (var target in new[] { Others.First(), Others.First(), null, Hero })
            Hero.UseTarget.Item = target;
        observer.Detach();
        // After Detach this change raises no event, yet Check reads the current target and returns
        // true.
        Hero.UseTarget.Item = Others.First();
        Assert.Equal(("+-", true), (events, observer.Check()));
    }
}
