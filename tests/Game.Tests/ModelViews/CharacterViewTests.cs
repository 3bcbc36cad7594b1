using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Tests.Model.Actors;
using Xunit;

namespace Emberhold.Game.Tests.ModelViews;

public sealed class CharacterViewTests()
    : CharacterFixture(
        """
        {
            "effect_views": {"bleeding": {"status_icon": "drop"}, "stun": {"status_icon": "stars"}, "wound": {}},
            "inventory_stack_view": {"spear": {"bodypart": 5}},
            "inventories_view": {"body": {"cells": {"chest": {"bodypart": 3}}}}
        }
        """
    )
{
    void Begin(string effect, int seconds = 0)
    {
        var record = Game.References.Effects[effect];
        Hero.Effects.Add(FactoryManager.Factory.Build<IEffect>(record.Type, Hero, record), default);
        Hero.Effects.Update(seconds);
    }

    [Fact]
    public void StatusRowHasOneEntryPerEffectKind()
    {
        Begin("wound");
        Begin("bleeding", 1);
        Begin("stun");
        var row = new EffectStatusRowModel(2, Game.References.EffectViews);
        var changes = 0;
        row.Changed += () => changes++;
        row.Attach(Hero.Effects);
        Begin("bleeding");
        Assert.Equal(["drop 2", "stars 1"], row.Entries.Select(entry => $"{entry.IconId} {entry.Count}"));
        // The second wound lasts longer than the first one.
        Assert.Equal(6, row.Entries[0].Progress!.RemainingSeconds);
        Hero.Effects.Update(4);
        Assert.Equal("drop", Assert.Single(row.Entries).IconId);
        row.Dispose();
        Begin("stun");
        Assert.Equal((4, 0), (changes, row.Entries.Count));
    }

    [Fact]
    public void RaisesEquipmentAndDurabilityChangesUntilDisposed()
    {
        using var view = new CharacterModelView(Hero);
        var events = new List<string>();
        view.OnEquipmentChanged += cell => events.Add($"{cell.Tag} {cell.Stack?.Id}");
        view.EquipmentDurability.Selected += (_, _, change) => events.Add($"{change!.Type} {change.NewAmount}");
        Assert.Equal((3, -1), (view.GetBodypartId("chest"), view.GetBodypartId("weapon")));

        Wear(Hero, "weapon", "spear");
        Assert.Equal(5, view.GetBodypartId("weapon"));
        var spear = (IDurabilityInventoryStack)Hero.WeaponCell!.Stack!;
        spear.AddDurability(-3);
        Hero.WeaponCell.Clear();
        spear.AddDurability(-3);
        Assert.Equal(["weapon spear", "weapon 17", "weapon "], events);

        view.Dispose();
        Wear(Hero, "weapon", "spear");
        Assert.Equal(3, events.Count);
    }
}
