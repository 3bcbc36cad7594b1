using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Characters;
using Emberhold.Game.Model.Resources;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Characters;

public sealed class CharacterTests : CharacterFixture
{
    [Fact]
    public void AHurtStunnedDressedCharacterIsTheSameAfterASave()
    {
        Give(Hero, "meat", 3);
        Wear(Hero, "chest", "shirt");
        Wear(Hero, "weapon", "spear");
        Wear(Hero, "backpack", "pack");
        Hero.Hit(30, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "snare", default));
        Begin(Hero, "stun");
        Begin(Hero, "bleeding");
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

    static void Begin(CharacterModel character, string effect) =>
        Description
            .BuildTypedDescription<IReward>(new DataNode { ["type"] = "effect", ["effect"] = effect })
            .Award(character);
}
