/*
 * Turns gameplay actions into analytics events. Callers report what happened, and each method
 * passes it to one or more channels: custom events, one-time events, additional events and the
 * optional Events and stats receivers, which are skipped while null. Many methods first swap the
 * location id for its alias, so that reports use the labels from the static data. Entering and
 * leaving a location form a pair that shares VisitedLocation and LocationMeasurement. Inventory
 * events go through a throttle, and some others are sent only if the static data lists them.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Telemetry;

// Gameplay events.
public sealed partial class AnalyticsManager
{
    // Player.

    /// <summary>Reports each level gained.</summary>
    /// <param name="oldIndex">Zero-based level index.</param>
    public void LevelUp(int oldIndex, int newIndex, string locationId)
    {
        // Indexes are zero-based but reported levels start at 1, and the level already held is
        // skipped. Going from index 3 to 5 means from level 4 to 6, so levels 5 and 6 are
        // reported.
        for (var level = oldIndex + 2; level <= newIndex + 1; level++)
        {
            SendAdditional("hero", "level_up", GetLocationAlias(locationId), level);
            stats?.LevelUp(level);
            Events?.LevelUp(level);
        }
        // Set once, after the loop, to the final level. It is set even when the index did not rise
        // and the loop sent nothing.
        AnalyticsService.SetGlobalKey("player_level", $"{newIndex + 1}");
    }

    public void SetName(string playerName) => Events?.SetName(playerName);

    public void SendPlayerDeath(string locationId, string cause)
    {
        var alias = GetLocationAlias(locationId);
        // The key holds neither location nor cause, so this marks only the first death anywhere.
        // The sends below report every death.
        SendOnce("player_death", "death", alias, cause);
        SendCustomEvent("hero", "death", alias, 1, cause);
        Events?.CharacterDied(alias, cause);
    }

    public void CustomizationUse(string gender)
    {
        SendAdditional(FirstTimeEvent, "click", "customization", 1, gender);
        Events?.CustomizationUse(gender);
    }

    /// <summary>
    /// The killer type is mapped to fixed strings, so renaming an enum member does not change the
    /// reports. Values without a case become "unknown".
    /// </summary>
    public void SendCombatKill(in KillEvent kill) =>
        Events?.CombatKill(
            kill.KillerType switch
            {
                KillerType.Player => "player",
                KillerType.Pet => "pet",
                KillerType.Mob => "mob",
                _ => "unknown",
            },
            kill.KillerAvatarId,
            kill.WeaponId,
            kill.AvatarId,
            kill.LocationType,
            kill.LocationId
        );

    // Locations and travel.

    /// <summary>The location entered and not yet left; null otherwise.</summary>
    public string? VisitedLocation { get; private set; }

    public void EnterLocation(string locationId)
    {
        // Keeps the raw id, not the alias, so it can be compared with other location ids.
        VisitedLocation = locationId;
        var alias = GetLocationAlias(locationId);
        // This event carries the raw id, while the calls below use the alias.
        SendCustomEvent("location", "enter", locationId);
        Events?.LocationEnter(alias);
        LocationMeasurement?.Enter(alias);
        // The key is built from the alias, so locations that share an alias also share a single
        // first-entry event.
        SendOnce($"enter_location_{alias}", "enter_location", alias);
    }

    /// <param name="reason">"normal", "death" or "quit".</param>
    public void LeaveLocation(string locationId, string reason)
    {
        // Cleared whatever location is passed in; the argument is not compared with the stored
        // one.
        VisitedLocation = null;
        var alias = GetLocationAlias(locationId);
        // Reported only when there is no LocationMeasurement, because Leave is then not called.
        // Otherwise Leave overwrites it through the out parameter.
        var skipReason = "not_active";
        // A null sample means that nothing usable was measured. The leave event is still sent,
        // with the reason in place of the sample. Leave runs even when Events is null, so the
        // measurement ends in either case.
        if (LocationMeasurement?.Leave(out skipReason) is { } sample)
            Events?.LocationLeave(alias, reason, sample);
        else
            Events?.LocationLeaveWithoutSample(alias, reason, skipReason);
    }

    /// <summary>Ends the visit without a leave event, as when the scene restarts.</summary>
    public void EndFrameMeasurement()
    {
        // Both steps match those of LeaveLocation, so the next EnterLocation starts from the same
        // state after either way of ending a visit.
        VisitedLocation = null;
        LocationMeasurement?.End();
    }

    public void LocationEvent(string action, string locationId) =>
        Events?.LocationEvent(action, GetLocationAlias(locationId));

    public void ChangeGlobalMapLocation(string locationId, int moveType, int energyBefore, int energyCost)
    {
        var alias = GetLocationAlias(locationId);
        SendCustomEvent("hero", "change_location", alias, moveType);
        Events?.GlobalMapChangeLocation(alias, moveType, energyBefore, energyCost);
        // Stores the last movement type in the preferences, whether or not Events is present. It
        // needs a current World.
        World.Current.Preferences.SetInt(LastLocationMovementType, moveType);
    }

    public void GlobalMapSpeedUpMovement(string locationId, int energyCost)
    {
        SendCustomEvent("hero", "speedup", locationId, energyCost);
        Events?.GlobalMapSpeedUpMovement(locationId, energyCost);
    }

    public void BunkerTouchTerminal() => SendCustomEvent("bunker", "enter_terminal", "");

    public void BunkerDoorOpened() => SendCustomEvent("bunker", "enter_location", "");

    public void BunkerAStart() => SendCustomEvent("bunker", "start", "");

    /// <summary>Tracks only the triggers listed in the static data.</summary>
    public void BunkerTrigger(string trigger)
    {
        // Returns without sending if there is no game or no player yet. The player is needed below
        // for the resource.
        if (game is not { Player: { } player } || !game.References.Analytics.Triggers.Contains(trigger))
            return;
        // The amount is reported plus one, so an amount of 0 is sent as 1 and an amount of 2 as 3.
        var hardmode = player.Resource("bunker_a_hardmode").GetAmount();
        SendCustomEvent("bunker", "trigger", trigger, Numbers.ToInt(hardmode) + 1);
    }

    // Inventory, crafting and building.

    public void SendInventoryFullPickup(string stackType, string itemId, string locationId)
    {
        // Only the stack type is in the throttle key. Different items of one stack type therefore
        // share an interval, and one can hold back the event of another.
        if (ShouldEmit("inventory:full_pickup", stackType))
            Events?.InventoryFullPickup(stackType, itemId, locationId);
    }

    public void SendInventoryFullLoot(string lootSource, int blockedItems, string locationId)
    {
        if (ShouldEmit("inventory:full_loot", lootSource))
            Events?.InventoryFullLoot(lootSource, blockedItems, locationId);
    }

    public void SendCraftItem(string recipeId)
    {
        // Sent for the first craft of each recipe; the two calls below report every craft.
        SendOnce($"craft_blueprint_{recipeId}", "craft", "blueprint", recipeId);
        Events?.CraftItem(recipeId);
        SendAdditional("craft", "craft", "blueprint", 1, recipeId);
    }

    public void SendLearnBlueprint(string name) => SendOnce($"learn_blueprint_{name}", "learn", "blueprint", name);

    /// <summary>
    /// The location comes from the game's current location, not from VisitedLocation, and is sent
    /// as a raw id.
    /// </summary>
    public void SendBuilderPlace(string id, string category, int tier) =>
        Events?.BuilderPlace(id, category, tier, GetCurrentBuildLocationId());

    /// <summary>
    /// The location id takes the position where other custom events have the action name.
    /// </summary>
    public void SendOpenChestDialog(string locationId, string chestId, string colorId) =>
        SendCustomEvent("base_for_sale", locationId, chestId, 1, colorId);

    public void SendBuilderUpgrade(string id, string category, int tier) =>
        Events?.BuilderUpgrade(id, category, tier, GetCurrentBuildLocationId());

    public void SendBuilderRemove(string id, string category, int tier) =>
        Events?.BuilderRemove(id, category, tier, GetCurrentBuildLocationId());

    /// <summary>
    /// One-time keys are stored on devices. Changing one makes the event count as new and sends it
    /// again for existing players.
    /// </summary>
    public void SendBuildingBuildFoundation() => SendOnce("build_foundation", "click", "build", "floor");

    public void SendBuildingBuildWall() => SendOnce("build_wall", "click", "build", "wall");

    public void SendBuildingPlaceFurniture() => SendOnce("place_furniture", "click", "place_furniture");

    // The space in the key must stay: devices have it stored.
    public void SendBuildingUpgradeBuilding(string building) =>
        SendOnce($"upgrade_building _{building}", "click", "upgrade_building", building);

    public void CollectionFinalize(string collectionId)
    {
        SendCustomEvent("collection", "finalize", collectionId);
        Events?.CollectionFinalize(collectionId);
    }

    public void PetsTrack(string action, int rank, IEnumerable<string> perks)
    {
        // Joined once, so that the sequence is enumerated a single time and both calls get the
        // same text. Perks a and b give "a, b"; no perks give an empty string.
        var names = string.Join(", ", perks);
        SendAdditional("dogs", action, $"{rank}", 1, names);
        Events?.PetsTrack(action, rank, names);
    }

    public void SendQuestTake(string questId) => Events?.TakeQuestTrack(questId);

    public void SendQuestComplete(string questId) => Events?.CompleteQuestTrack(questId);

    public void RaiderQuestsComplete() => SendAdditional("pvp", "quests_complete", "");

    // First-time UI events.

    public void SendOpenGoToWindow(string locationId)
    {
        // An empty id would produce a key with no location in it, so nothing is sent.
        if (locationId != "")
            SendOnce($"first_time_click_{locationId}", "click", locationId);
    }

    public void SendOpenCraftDialogWindow() => SendOnce("blueprints_dialog_show", "click", "blueprints");

    public void SendInventoryButtonClick() => SendOnce("inventory_dialog_show", "click", "inventory");

    public void SendOpenBuildingWindow() => SendOnce("building_dialog_show", "click", "building");

    public void SendOpenShopDialogWindow() => SendOnce("shop_dialog_show", "click", "shop");

    public void SendAmbushButtonClick() => SendOnce("ambush_click", "click", "ambush");

    public void SendOpenCustomizationDialogWindow() =>
        SendOnce("changename/customization", "click", "changename/customization");

    public void HomePointerClick() => SendOnce("home_location_click", "click", "home_location");

    public void CurrentLocationClick() => SendOnce("current_location_click", "click", "current_location");

    /// <summary>Tracks only the perks listed in the static data.</summary>
    public void PerkClick(string perkId)
    {
        // The comparison with true is needed because the result is null while there is no game,
        // which counts as not listed.
        if (game?.References.Analytics.Perks.Contains(perkId) == true)
            SendOnce($"perk_click_{perkId}", "click", perkId);
    }

    /// <summary>Id of the current location; empty while travelling.</summary>
    string GetCurrentBuildLocationId() => game?.Location?.Id ?? "";

    /// <summary>
    /// Uses real time, and all callers share one interval. The event name and the key together
    /// identify what is throttled.
    /// </summary>
    bool ShouldEmit(string eventName, string throttleKey) =>
        throttle.ShouldEmit(eventName, throttleKey, InventoryEventInterval, World.Current.Time.RealNow);
}
