using Emberhold.Game.Core;
using Emberhold.Game.Model.Characters;

namespace Emberhold.Game.Model.Locations;

// Who died in a location, and what becomes of the bodies.
public sealed partial class LocationModel
{
    CharacterModel? PlayerCharacter => Context.HasPlayer ? Context.Player.TryGet<CharacterModel>("character") : null;

    /// <summary>
    /// Clears away the dead, but for those last ones of each kind that the description lets lie, and for whoever still has
    /// something on him, if it says so. Others may be moved to where they belong.
    /// </summary>
    public void ClearDeadCharacters()
    {
        var own = PlayerCharacter;
        foreach (var kind in Characters.GroupBy(character => character.AvatarDescription.Id).ToList())
        {
            var keep = Description.AlwaysShowCorpse.GetValueOrDefault(kind.Key);
            foreach (var corpse in kind.Where(character => character.IsDead).OrderByDescending(dead => dead.DeathTs))
                if (keep > 0)
                    keep--;
                // The player comes back to life out of his own.
                else if (keep == 0 && corpse != own && !(Description.SaveWithLoot && !corpse.Inventories.IsEmpty))
                    Characters.RemoveItem(corpse);
        }
        foreach (var character in Characters)
            if (Description.ResetAvatarPositions.TryGetValue(character.AvatarDescription.Id, out var position))
                character.SetPosition(position, sendEvent: true, strictConfirm: false);
    }

    /// <summary>
    /// The game may have been closed between the death of the player and his return to life. Then his body lies here once
    /// more, with all his things. The one that he still has takes its place, so that every thing exists once.
    /// </summary>
    void ProcessUnprocessedPlayerCorpses()
    {
        if (PlayerCharacter is not { } own)
            return;
        foreach (var corpse in Characters.ToList())
        {
            if (corpse.AvatarDescription.Id != own.AvatarDescription.Id || !corpse.IsDead)
                continue;
            if (corpse.Inventories.InventoryParts is not [{ Id: not ("loot_16" or "loot_24") }, ..])
                continue;
            if (own.IsDead && own.DeathTs == corpse.DeathTs)
            {
                Characters.RemoveItem(corpse);
                Characters.AddItem(own);
            }
            else
                Recover(corpse);
        }
    }

    /// <summary>He has come back to life since: what he was to keep he has, the rest is there to be fetched.</summary>
    void Recover(CharacterModel corpse)
    {
        var requirements = Context.References.Requirements;
        try
        {
            var keepsEquip = requirements["transfer_equip_on_death_requirement"].Check(corpse);
            var keepsInventory = requirements["transfer_inventory_on_death_requirement"].Check(corpse);
            AnalyticsService.TrackClientLog(
                $"LocationModel: recovering stuck player corpse in location '{Id}' (luid='{corpse.LocationCharacterId}', "
                    + $"first_inv='{corpse.Inventories.InventoryParts[0].Id}', "
                    + $"transfer_equip='{keepsEquip}', transfer_inventory='{keepsInventory}')"
            );
            if (keepsEquip && keepsInventory)
                corpse.Inventories.RemoveInventories();
            else
                corpse.DropLoot(mainInventoryOnly: keepsEquip);
        }
        catch (Exception fault)
        {
            AnalyticsService.TrackExceptionWithLog(
                fault,
                $"LocationModel: recovery failed on player corpse in location '{Id}'"
            );
        }
    }
}
