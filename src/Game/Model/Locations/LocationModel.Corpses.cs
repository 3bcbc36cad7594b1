using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Locations;

// Corpse cleanup and recovery.
public sealed partial class LocationModel
{
    /// <summary>Distance in metres from the border at which a body from beyond it is placed.</summary>
    const float BorderInset = 1;

    /// <summary>The player's bodies with their belongings, and the thieves who have some of them.</summary>
    public IEnumerable<CharacterModel> PlayerBags =>
        Characters.Where(static holder =>
            !holder.Inventories.IsEmpty
            && (holder.AvatarDescription.Id == "player" || holder.States[StateIds.HasRobbedPlayer].Activated)
        );

    CharacterModel? PlayerCharacter => Context.HasPlayer ? Context.Player.TryCharacter() : null;

    /// <summary>
    /// Removes corpses, except the most recent ones allowed by the description and, if configured, those with loot.
    /// Also resets configured character positions.
    /// </summary>
    public void ClearDeadCharacters()
    {
        var playerCharacter = PlayerCharacter;
        foreach (var kind in Characters.GroupBy(character => character.AvatarDescription.Id).ToList())
        {
            var keep = Description.AlwaysShowCorpse.GetValueOrDefault(kind.Key);
            foreach (var corpse in kind.Where(character => character.IsDead).OrderByDescending(dead => dead.DeathTs))
                if (keep > 0)
                    keep--;
                // The player's own corpse is needed for revival.
                else if (
                    keep == 0
                    && corpse != playerCharacter
                    && !(Description.SaveWithLoot && !corpse.Inventories.IsEmpty)
                )
                    Characters.RemoveItem(corpse);
        }
        foreach (var character in Characters)
            if (Description.ResetAvatarPositions.TryGetValue(character.AvatarDescription.Id, out var position))
                character.SetPosition(position, sendEvent: true, strictConfirm: false);
    }

    /// <summary>Moves bodies from beyond the border to where they can be searched without leaving the location.</summary>
    public void KeepBodiesInReach()
    {
        var (x, z) = (Description.MaxBorderX - BorderInset, Description.MaxBorderZ - BorderInset);
        if (x <= 0 || z <= 0)
            return;
        foreach (var body in Characters)
            if (body.IsDead && (MathF.Abs(body.Position.X) > x || MathF.Abs(body.Position.Z) > z))
                body.SetPosition(
                    new Vector3(Math.Clamp(body.Position.X, -x, x), 0, Math.Clamp(body.Position.Z, -z, z)),
                    sendEvent: true,
                    strictConfirm: false
                );
    }

    /// <summary>
    /// Handles a save made between the player's death and revival, in which the corpse exists in both the player and
    /// the location. The player's instance replaces the location's copy, so that items are not duplicated.
    /// </summary>
    void ProcessUnprocessedPlayerCorpses()
    {
        if (PlayerCharacter is not { } playerCharacter)
            return;
        foreach (var corpse in Characters.ToList())
        {
            if (corpse.AvatarDescription.Id != playerCharacter.AvatarDescription.Id || !corpse.IsDead)
                continue;
            if (corpse.Inventories.InventoryParts.Count == 0 || corpse.HoldsLoot)
                continue;
            if (playerCharacter.IsDead && playerCharacter.DeathTs == corpse.DeathTs)
            {
                Characters.RemoveItem(corpse);
                Characters.AddItem(playerCharacter);
            }
            else
                Recover(corpse);
        }
    }

    /// <summary>
    /// Handles an unprocessed corpse of a player who has already revived: removes the items the player kept and turns
    /// the rest into loot.
    /// </summary>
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
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(
                exception,
                $"LocationModel: recovery failed on player corpse in location '{Id}'"
            );
        }
    }
}
