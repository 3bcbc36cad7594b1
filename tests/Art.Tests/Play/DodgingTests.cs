/*
 * Plays whole fights with a simple scripted player and checks how much health is left. For each
 * seed the test builds a new PlayFixture, and Fight equips the hero, spawns the foes and ticks
 * until one side is dead or time is up. The script holds the attack key and, if it dodges, swaps
 * it for direction keys once IsInDanger has held for long enough, with FindWayOut choosing the
 * direction. The helpers share the current fixture through a field, so they work only while a
 * fight is set up.
 */
using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Client.Scene.Play;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>
/// Balance: a player who stays in the danger zones dies against three enemies in spite of five bandages and a hound, and loses at
/// least half of the health against two without any. A player who leaves the zones wins.
/// </summary>
public sealed class DodgingTests
{
    /// <summary>The median counts, because single fights vary.</summary>
    const int Fights = 3;

    /// <summary>
    /// The danger has to last longer than this without a break. At 5 frames per second the sum goes
    /// 0.2, 0.4, 0.6, so the player reacts in the third frame.
    /// </summary>
    const float ReactionSeconds = 0.5f;

    /// <summary>The keys of each 45 degrees, clockwise from the top of the screen.</summary>
    static readonly Key[][] DirectionKeys =
    [
        [Key.W],
        [Key.W, Key.D],
        [Key.D],
        [Key.D, Key.S],
        [Key.S],
        [Key.S, Key.A],
        [Key.A],
        [Key.A, Key.W],
    ];

    /// <summary>
    /// Replaced for each seed and disposed after its fight, so nothing taken from it may be kept
    /// for the next one.
    /// </summary>
    PlayFixture play = null!;

    CharacterModel Hero => play.Battle.Character;

    /// <summary>
    /// Rows that differ in dodges show the effect of leaving the zones: 0 to 0 means that the
    /// player has to die, 40 to 100 that enough health has to remain. The row with 1 to 50 demands
    /// a survivor who has lost at least half.
    /// </summary>
    [Theory]
    [InlineData("wolf", 3, "spear", false, 0, 0)]
    [InlineData("wolf", 3, "spear", true, 40, 100)]
    [InlineData("raider", 3, "barbed_spear", false, 0, 0)]
    [InlineData("raider", 3, "barbed_spear", true, 40, 100)]
    [InlineData("raider", 3, "scattergun", false, 0, 0)]
    [InlineData("raider", 3, "scattergun", true, 60, 100)]
    [InlineData("raider", 2, "barbed_spear", false, 1, 50, 30, 0)]
    [InlineData("raider_hunter", 3, "barbed_spear", false, 0, 0)]
    [InlineData("raider_hunter", 3, "barbed_spear", true, 40, 100)]
    [InlineData("raider_captain", 1, "barbed_spear", false, 0, 0)]
    [InlineData("raider_captain", 1, "barbed_spear", false, 0, 0, 5)]
    [InlineData("raider_captain", 1, "barbed_spear", true, 40, 100)]
    [InlineData("raider_captain", 1, "scattergun", false, 0, 0, 30, 0)]
    [InlineData("raider_captain", 1, "scattergun", false, 0, 0, 30, 5, true)]
    [InlineData("raider_captain", 1, "scattergun", true, 40, 100, 30, 5, true)]
    [InlineData("wolf", 3, "spear", false, 0, 0, 30, 5, true)]
    [InlineData("wolf", 3, "spear", true, 40, 100, 30, 5, true)]
    [InlineData("raider", 3, "barbed_spear", false, 0, 0, 30, 5, true)]
    [InlineData("raider", 3, "barbed_spear", true, 40, 100, 30, 5, true)]
    [InlineData("raider_captain", 1, "barbed_spear", false, 0, 0, 30, 5, true)]
    [InlineData("raider_captain", 1, "barbed_spear", true, 40, 100, 30, 5, true)]
    public void LeavingTheRedZonesDecidesFights(
        string avatar,
        int count,
        string weapon,
        bool dodges,
        int leastHealth,
        int mostHealth,
        int framesPerSecond = 30,
        int bandages = 5,
        bool hasHound = false
    )
    {
        List<double> results = [];
        for (var seed = 1; seed <= Fights; seed++)
            using (play = new PlayFixture())
            {
                // Seeded after the fixture is built, so that random numbers drawn during its setup
                // do not shift the fight.
                RandomSource.World.Seed(seed);
                results.Add(Fight(avatar, count, weapon, dodges, framesPerSecond, bandages, hasHound));
            }
        // Index 3 / 2 = 1 is the middle of three sorted results: 0, 45 and 80 give 45. Fights
        // should stay odd, because an even count has no single middle.
        Assert.InRange(results.Order().ElementAt(Fights / 2), leastHealth, mostHealth);
    }

    /// <summary>Returns the player's health after the fight.</summary>
    double Fight(string avatar, int count, string weapon, bool dodges, int framesPerSecond, int bandages, bool hasHound)
    {
        play.RemoveCharacters();
        Hero.SwitchConsumable(false);
        Hero.Equip.ClearCells();
        FightStages.Equip(play.Battle, weapon, "cloth_cap", "fur_coat", "fur_trousers", "bark_shoes");
        if (bandages > 0)
            Hero.TaggedEquip["quick"].Add(RaidStages.CreateStack(play.Battle, "bandage", bandages));
        if (hasHound)
            FightStages.Spawn(play.Battle, "hound", Hero.Position + Vector3.UnitX * 1.5f);
        // Three foes stand 9 units away at 135, 175 and 215 degrees, so they come from one side,
        // 40 degrees apart.
        for (var i = 0; i < count; i++)
            FightStages.Spawn(play.Battle, avatar, Hero.Position + Angles.Direction(135 + 40 * i) * 9);

        Key[] held = [Key.Space];
        play.World.Input.Press(Key.Space);
        var seconds = 0f;
        var frame = 1f / framesPerSecond;
        // A fight still undecided after 90 seconds counts with the health left at that moment.
        for (var time = 0f; time < 90 && !Hero.IsDead && play.Battle.Location.Characters.Any(IsFoe); time += frame)
        {
            play.Tick(frame);
            if (Hero.Health() <= 75)
                play.Press(Key.Q, frame);
            // A single frame outside the zones starts the reaction time again.
            seconds = IsInDanger(0) ? seconds + frame : 0;
            // The way is chosen once and kept until the player is clear by a margin of 0.6.
            // Stopping at the edge, where the margin is 0, could make the player flip between
            // fleeing and attacking.
            if (dodges && held is [Key.Space] && seconds > ReactionSeconds)
                Hold(FindWayOut());
            else if (held is not [Key.Space] && !IsInDanger(0.6f))
                Hold([Key.Space]);
        }

        return Hero.Health();

        // Keeps held equal to the keys that are down, which the loop reads to tell attacking from
        // fleeing. Keys pressed past this method would not be released by the next call.
        void Hold(Key[] keys)
        {
            Array.ForEach(held, play.World.Input.Release);
            Array.ForEach(held = keys, play.World.Input.Press);
        }
    }

    static bool IsFoe(CharacterModel character) => character is { IsDead: false, Attitude: Attitude.Aggressive };

    /// <summary>
    /// Tries eight directions at 0.5 units, then at 1, and so on up to 4, so the first match is the
    /// shortest way out. If none fits, the player runs up the screen.
    /// </summary>
    Key[] FindWayOut() =>
        Enumerable
            .Range(0, 64)
            .Where(i =>
            {
                // For i = 19 the direction is 19 % 8 = 3, or 135 degrees with D and S, and the
                // distance (19 / 8 + 1) * 0.5 = 1.5.
                var offset = Angles.Direction(CameraSystemController.Yaw + 45 * (i % 8)) * (i / 8 + 1) * 0.5f;
                // Obstacles are looked for up to twice the distance, since the player runs on past
                // the point found.
                return !IsInDanger(0.3f, offset) && !WeaponStrike.IsBlocked(Hero.Position, Hero.Position + offset * 2);
            })
            .Select(static i => DirectionKeys[i % 8])
            .FirstOrDefault(DirectionKeys[0]);

    /// <summary>
    /// Skips the hero's own attacks and those whose cast is completed. The offset lets FindWayOut
    /// ask about places where the hero does not stand yet.
    /// </summary>
    bool IsInDanger(float margin, Vector3 offset = default) =>
        play
            .Battle.Location.Actions.Current.OfType<IWeaponAttackLocationAction>()
            .Any(attack =>
                !attack.CastCompleted && attack.Character != Hero && attack.Endangers(Hero.Position + offset, margin)
            );
}
