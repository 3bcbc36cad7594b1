/*
 * Keeps a death count and the kind of the last killer in the preferences, and turns them into a
 * gift at certain counts. Record writes both values and OfferGift reads them back, so a death must
 * be recorded before its gift is offered. TryMake carries out the gift as an action, and a dialog
 * follows only when that succeeded.
 */
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Preferences;

namespace Emberhold.Client.App.Play;

/// <summary>Counts the player's deaths on this device, and offers a gift after some of them.</summary>
public static class DeathRecord
{
    const string CountPreference = "death_count";
    const string ReasonPreference = "death_reason";
    const int MaxCount = 1000;
    const int CountAfterWrap = 10;

    /// <summary>The values are stored in the preferences.</summary>
    enum Reason
    {
        /// <summary>
        /// These numbers are what is stored, so changing one would misread reasons saved earlier.
        /// </summary>
        NoAttacker = 0,
        Bot = 1,
        Animal = 2,
        Other = 3,
    }

    public static void Record(PreferenceStore preferences, CharacterModel character)
    {
        var count = preferences.GetInt(CountPreference);
        // The count climbs to 1001 and the next death sets it to 10, which keeps the five-death
        // rhythm without repeating the gift at 2.
        preferences.SetInt(CountPreference, count <= MaxCount ? count + 1 : CountAfterWrap);
        var killer = character.LastHitCharacter;
        // A null avatar counts as no attacker, just as a null killer does. Bot is tested first, so
        // a bot that is also an animal is stored as Bot.
        var reason = (killer is null ? null : killer.Context.References.AvatarsView[killer.AvatarDescription.Id]) switch
        {
            null => Reason.NoAttacker,
            { IsBot: true } => Reason.Bot,
            { IsAnimal: true } => Reason.Animal,
            _ => Reason.Other,
        };
        preferences.SetInt(ReasonPreference, (int)reason);
    }

    /// <summary>After the second death and every fifth, gives food or a weapon if the static data has such a gift.</summary>
    public static void OfferGift(PreferenceStore preferences, Player player, OverlayDialogsController dialogs)
    {
        var count = preferences.GetInt(CountPreference, 1);
        // Lets 2, 5, 10, 15 and so on through; a missing count reads as 1 and stops here.
        if (count != 2 && (count < 5 || count % 5 != 0))
            return;
        switch ((Reason)preferences.GetInt(ReasonPreference))
        {
            // The guard itself makes the gift, so evaluating it changes the player's state.
            case Reason.NoAttacker when TryMake(player, "gift_hungry"):
                dialogs.GoToShopGiftFoodDialog?.SetContent("gift_food");
                dialogs.GoToShopGiftFoodDialog?.Show();
                break;
            case Reason.Bot or Reason.Animal or Reason.Other when TryMake(player, "gift_enemy"):
                dialogs.GoToShopGiftWeaponDialog?.SetContent("gift_weapon");
                dialogs.GoToShopGiftWeaponDialog?.Show();
                break;
        }
    }

    static bool TryMake(Player player, string actionId)
    {
        if (!player.References.Actions.TryGetValue(actionId, out var action) || !action.Check(player, Arguments.None))
            return false;
        action.Make(player, Arguments.None);
        return true;
    }
}
