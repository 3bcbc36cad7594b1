using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class CharacterTests : CharacterFixture
{
    [Fact]
    public void CharacterStateSurvivesSaveRoundTrip()
    {
        Give(Hero, "meat", 3);
        Wear(Hero, "chest", "shirt");
        Wear(Hero, "weapon", "spear");
        Wear(Hero, "backpack", "pack");
        Hero.Hit(30, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "snare", default));
        ApplyEffect(Hero, "stun");
        ApplyEffect(Hero, "bleeding");
        Hero.Effects.Update(3);
        Hero.States.Activate("heavyload");
        Hero.States.Activate("cold");
        Hero.Consumables.SetOverride("thirst", ConsumableOverrideMode.Off);
        Hero.Place(new(1, 0, 2), new(0, 90, 0));
        Hero.SetVar("rage", 2);
        Hero.SetPointOfInterest("den", new(3, 0, 4));
        Hero.SetParties("hunters");
        Game.Clock.Sync(5000);

        var loaded = Hero.SaveAndLoad();
        Assert.Equal(Hero.ToSavedText(), loaded.ToSavedText());
        Assert.Equal((65, 0.6f * 0.8f), (loaded.Stat("health").GetAmount(), loaded.GetMaximumMoveBlend()));
        loaded.SetDpadSpeed(1, false);
        Hero.SetDpadSpeed(1, false);
        Assert.Equal(Hero.GetSpeed(), loaded.GetSpeed());

        loaded.Effects.Update(1);
        Assert.Equal((false, true), (loaded.States["stun"].Activated, loaded.States["default"].Activated));
    }

    [Fact]
    public void NewCharacterGetsAvatarStatsAndItems()
    {
        var wolf = Others.CreateAvatar("wolf", new(1, 0, 2), Game.Player, 90, "den")!;
        Assert.Equal(("character_0", "beast", "Wolf"), (wolf.UId, wolf.Id, wolf.Name));
        Assert.Equal((40, 7), (wolf.Stat("health").GetAmount(), wolf.WeaponStack?.Durability));
        Assert.Equal(("spear", 2), (wolf.Weapon.Id, wolf.Inventories.StackAmount("meat")));
        wolf.WeaponStack!.AddDurability(-7);
        Assert.Equal("fangs", wolf.Weapon.Id);

        wolf.ChangeSpeed(2);
        Assert.Equal(2, wolf.Get<Vector3Property>("speed").Value.X, 5);
    }

    [Fact]
    public void VariantInheritsUnspecifiedValues()
    {
        var old = Others.CreateAvatar("old_wolf", default, Game.Player)!;
        Assert.Equal(("wolf", "old_wolf"), (old.AvatarDescription.Id, old.AvatarDescription.DescriptionId));
        Assert.Equal(
            (25, 0, 2),
            (old.Stat("health").GetAmount(), old.AvatarDescription.MoveSpeed, old.Inventories.StackAmount("meat"))
        );
        Assert.Null(Others.CreateAvatar("ghost", default, Game.Player));
    }

    [Fact]
    public void CollectionPreservesCharactersAndIndexes()
    {
        Others.CreateAvatar("wolf", default, Game.Player);
        Others.CreateAvatar("old_wolf", default, Game.Player);
        var corpse = Others.CreateDeadAvatar("hunter", default, Game.Player)!;
        Assert.Equal((true, true, false), (corpse.IsDead, corpse.InitedPosition, corpse.DropMade));
        Others.RemoveItem("0");

        // A character with an unknown avatar is preserved in the save.
        var saved = Others.ToSavedText().Replace("\"old_wolf\"", "\"forgotten\"");
        var loaded = new Characters(Location, Game.Context, JsonReader.ReadNode(saved));
        Assert.Equal(["character_2"], loaded.Select(character => character.UId));
        Assert.Contains("\"forgotten\"", loaded.ToSavedText());
        Assert.Equal("character_3", loaded.CreateAvatar("wolf", default, Game.Player)!.UId);
    }

    [Fact]
    public void ServerUpdateRaisesTimeBasedStatChanges()
    {
        var events = new List<string>();
        foreach (var stat in new[] { "thirst", "breath" })
            Hero.Stat(stat).AmountChanged += (_, old, now) => events.Add($"{stat} {old}-{now}");
        Hero.SwitchConsumable(true);
        Game.Clock.Update(11);
        Hero.ServerUpdate(Game.Clock.Now);
        Game.Clock.Update(4);
        Hero.ServerUpdate(Game.Clock.Now);
        Assert.Equal(["thirst 0-2", "breath 0-10", "thirst 2-3"], events);
    }

    [Fact]
    public void LateTrapExitDoesNotCancelNextTrap()
    {
        Hero.IncSpeedTrapState(0.5f);
        Hero.ClearSpeedTrapState();
        Hero.DecSpeedTrapState();
        var changes = 0;
        Hero.MoveBlendChanged += () => changes++;
        Hero.IncSpeedTrapState(0.5f);
        Assert.Equal((0.5f, 1), (Hero.GetMaximumMoveBlend(), changes));
    }

    [Fact]
    public void SlowdownsLimitMoveBlend()
    {
        var changes = 0;
        Hero.MoveBlendChanged += () => changes++;
        Hero.IncSpeedTrapState(0.5f);
        Hero.IncSpeedTrapState(0.8f);
        Hero.DecSpeedTrapState();
        Assert.Equal(0.8f, Hero.GetMaximumMoveBlend());
        Hero.DecSpeedTrapState();
        Hero.States.Activate("in_swamp");
        Hero.SetPosition(new(0, -0.25f, 0), true, false);
        Assert.Equal(0.7f, Hero.GetMaximumMoveBlend(), 5);
        Hero.States.Deactivate("in_swamp");
        Hero.Stat("stealth_speed_modifier").SetAmount(0.1);
        Hero.States.Activate("player_stealth");
        Assert.Equal(0.5f, Hero.GetMaximumMoveBlend(), 5);
        Hero.Stat("root_effect_count").SetAmount(1);
        Hero.SetDpadSpeed(1, true);
        Assert.Equal((0, 5), (Hero.CurrentDpadSpeed, changes));
    }

    static void ApplyEffect(CharacterModel character, string effect) =>
        Description
            .BuildTypedDescription<IReward>(new DataNode { ["type"] = "effect", ["effect"] = effect })
            .Award(character);
}
