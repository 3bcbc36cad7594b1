/*
 * Checks how modifiers from different sources combine into a final stat or reward value.
 * CharacterStatModifiers asks a callback for the base value and layers the modifiers of that stat
 * on top, while RewardValueModifiers does the same for a value passed in, filtered by reason. The
 * tests add and remove modifiers by source and compare the results with hand-computed numbers.
 */
using Emberhold.Game.Model.Actors.Modifiers;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class StatModifierTests
{
    /// <summary>
    /// The callback returns this for any stat name and reads it at each query, so a test can change
    /// the base midway.
    /// </summary>
    float strength = 10;
    readonly CharacterStatModifiers modifiers;

    public StatModifierTests() => modifiers = new CharacterStatModifiers(_ => strength);

    [Fact]
    public void ModifiersCombineAndClamp()
    {
        strength = -3;
        Assert.Equal(-3, modifiers.GetModifiedStat("strength"));
        var events = new List<string>();
        modifiers.Changed += events.Add;
        var collection = modifiers.GetOrCreate("strength");
        // The raw -3 passes through while the stat has no collection. Once one exists, even empty,
        // the result is clamped to 0.
        Assert.Equal(0, modifiers.GetModifiedStat("strength"));

        strength = 10;
        collection.Add(new("belt", ModifierOp.Flat, 5));
        collection.Add(new("tea", ModifierOp.PercentAdd, 0.2f));
        collection.Add(new("belt", ModifierOp.PercentAdd, 0.3f));
        collection.Add(new("rage", ModifierOp.PercentMult, 1.5f));
        // Flat values come first, percentages are then summed, and multipliers come last: (10 + 5)
        // * (1 + 0.2 + 0.3) * 1.5 = 33.75.
        Assert.Equal(33.75f, modifiers.GetModifiedStat("strength"));
        collection.Add(new("curse", ModifierOp.Flat, -100));
        var explained = modifiers.Explain("strength");
        Assert.Equal((true, 0), (explained.ClampedToMin, explained.FinalValue));

        events.Clear();
        // Both belt modifiers go in one call with one event, and the second call finds nothing and
        // stays silent.
        Assert.Equal((2, 0), (collection.RemoveBySource("belt"), collection.RemoveBySource("belt")));
        Assert.Equal(["strength"], events);
    }

    [Fact]
    public void ReapplyReplacesOnlyTheSameSource()
    {
        EquippedStatContribution[] Coat(float damage) =>
            [new("damage", ModifierOp.Flat, damage), new("armor", ModifierOp.Flat, 9)];
        modifiers.GetOrCreate("damage").Add(new("tea", ModifierOp.Flat, 1));
        var source = EquipModifierSource.Of(0, "chest");
        foreach (var damage in new[] { 2f, 4 })
            EquippedStatModifierWearLoader.ReapplyEquippedModifiers(
                source,
                Coat(damage),
                modifiers,
                new HashSet<string> { "damage" }
            );
        // Base 10, tea 1 and the latest coat's 4 make 15; keeping the earlier 2 would give 17.
        // Armor is missing from the set of names, so its contribution is skipped and the base 10
        // remains.
        Assert.Equal((15, 10), (modifiers.GetModifiedStat("damage"), modifiers.GetModifiedStat("armor")));
    }

    [Theory]
    [InlineData("kill", 100, 220)]
    [InlineData("", 100, 110)]
    [InlineData("gift", 100, 110)]
    [InlineData("fine", 100, 0)]
    public void RewardModifiersApplyByReason(string reason, float value, float expected)
    {
        var rewards = new RewardValueModifiers();
        rewards.Add("xp", null, new("tea", ModifierOp.PercentAdd, 0.1f));
        rewards.Add("xp", "kill", new("rage", ModifierOp.PercentMult, 2));
        rewards.Add("xp", "fine", new("law", ModifierOp.Flat, -1000));
        // The modifier with a null reason applies to every reason, so a kill gives 100 * 1.1 * 2 =
        // 220 and a gift 110. A fine falls far below zero and is clamped to 0.
        Assert.Equal(expected, rewards.Resolve("xp", reason, value), 3);
    }
}
