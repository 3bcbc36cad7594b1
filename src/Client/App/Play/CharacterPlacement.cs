using System.Numerics;
using Emberhold.Client.Scene.Locations;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Play;

/// <summary>Decides where the player and the other characters stand when a location is loaded.</summary>
public static class CharacterPlacement
{
    const string TransportEntrance = "transport_spawn";
    const string GarageId = "furniture_bike_garage";

    /// <summary>Point of interest at the place where a character spawned.</summary>
    const string HomePoint = "home";

    static readonly Vector3 GarageOffset = new(2, 0.2f, 3);

    public static void PlacePlayer(Player player, LocationController location)
    {
        var (position, rotation) = GetPlayerStart(player, location);
        player.Character.Move(position, rotation);
        player.Character.InitPosition();
    }

    /// <summary>Creates the characters of a newly generated location, or places the saved ones.</summary>
    /// <param name="show">Builds the view of each character.</param>
    public static void Populate(Player player, LocationController location, Action<CharacterModel> show)
    {
        FreeBags(player, location.LocationModel);
        var slots = new Queue<LocationSlot>(location.CharactersSlots);
        if (location.LocationModel.IsNewlyGenerated)
            SpawnInitial(player, location.LocationModel, slots, show);
        else
            PlaceSaved(player, location.LocationModel, slots, show);
    }

    static (Vector3 Position, Vector3 Rotation) GetPlayerStart(Player player, LocationController location)
    {
        var movement = player.GlobalMapMovement;
        if (movement.InsideHomeLocation && FindHomeStart(location.LocationModel) is { } start)
            return start;
        if (movement.InsideHomeLocation && !player.FoundationTutorialCompleted)
            return (
                location.ViewDescription.FoundamentTutorialStartPosition,
                location.ViewDescription.FoundamentTutorialStartRotation
            );
        var slot =
            FindEntrance(location, TransportEntrance)
            ?? FindEntrance(location, movement.EntranceSlot)
            ?? location.PlayerSpawnSlot
            ?? GetRandomEntrance(location);
        return (slot.Position, slot.Rotation);
    }

    /// <summary>At the garage after a ride, otherwise beside one of the beds.</summary>
    static (Vector3 Position, Vector3 Rotation)? FindHomeStart(LocationModel home)
    {
        var furniture = home.Builder.Furnitures;
        if (
            World.Current.Preferences.GetInt("drive_transport") > 0
            && furniture.FirstOrDefault(static item => item.Description.Id == GarageId) is { } garage
        )
            return (home.Description.GridPointToReal(garage.X, garage.Y) + GarageOffset, Vector3.Zero);
        var beds = furniture.Where(static item => item.Description.Type == "spawn_point").ToList();
        if (beds.Count == 0)
            return null;
        var bed = beds[RandomSource.World.Range(0, beds.Count)];
        var position = home.Description.GridPointToReal(bed.X, bed.Y);
        if (NavMeshHelper.TrySnapToNavMesh(position, NavMeshHelper.SpawnSnapRadius, out var beside))
            position = beside;
        return (position, new Vector3(0, RandomSource.World.Range(0f, 360f), 0));
    }

    static LocationSlot? FindEntrance(LocationController location, string id)
    {
        foreach (var slot in location.FixedEntranceSlots)
            if (id != "" && slot.Id == id)
                return slot;
        return null;
    }

    static LocationSlot GetRandomEntrance(LocationController location)
    {
        var slots = location.RandomEntranceSlots;
        if (slots.Count > 0)
            return slots[RandomSource.World.Range(0, slots.Count)];
        AnalyticsService.TrackClientError($"Location '{location.Description.Id}' has no entrance");
        return default;
    }

    /// <summary>
    /// Moves the player's bags out of regrown trees. In a raided camp they wait at the entrance, out of reach of the guards.
    /// </summary>
    static void FreeBags(Player player, LocationModel location)
    {
        var entrance = player.Character.Position;
        foreach (var bag in location.PlayerBags.Where(bag => bag.IsDead && bag != player.Character))
        {
            var place = location.IsSiege ? entrance + Vector3.UnitX : bag.Position;
            if (NavMeshHelper.TrySnapToNavMesh(place, NavMeshHelper.SpawnSnapRadius, out var beside))
                bag.SetPosition(beside, sendEvent: true, strictConfirm: false);
        }
    }

    static void SpawnInitial(
        Player player,
        LocationModel location,
        Queue<LocationSlot> slots,
        Action<CharacterModel> show
    )
    {
        // The player's belongings from an earlier run of the same event.
        foreach (var bag in location.PlayerBags.Where(bag => bag != player.Character).ToList())
            show(bag);
        foreach (var (description, count) in location.InitialAvatarSpawnData?.Entries ?? [])
            for (var i = 0; i < count; i++)
            {
                slots.TryDequeue(out var slot);
                var character = location.SpawnNpcModel(
                    description.Id,
                    slot.Position,
                    slot.Rotation.Y,
                    player,
                    description.LocationCharacterId
                );
                if (character is null)
                    continue;
                description.ApplySpawnSetup(location, character);
                show(character);
            }
        foreach (var (avatarId, spawns) in location.Description.UniqueAvatars)
        foreach (var spawn in spawns)
        {
            if (location.SpawnNpcModel(avatarId, spawn.Position, spawn.Rotation.Y, player) is not { } character)
                continue;
            if (spawn.BbOverrides.Count > 0)
                character.SetBehaviour(character.Behaviour.Description, spawn.BbOverrides);
            EnsureInitialTransform(character, spawn.Position, spawn.Rotation);
            character.InitPosition();
            show(character);
        }
        location.MarkInitialSpawnCompleted();
    }

    static void PlaceSaved(
        Player player,
        LocationModel location,
        Queue<LocationSlot> slots,
        Action<CharacterModel> show
    )
    {
        foreach (var character in location.Characters.ToList())
        {
            // A dead player who has not been revived yet is in the collection too, and already has a view.
            if (character == player.Character)
                continue;
            if (slots.TryDequeue(out var slot))
                EnsureInitialTransform(character, slot.Position, slot.Rotation);
            // Characters that chased the player to the exit would otherwise wait there. The point of a prowler may lie in the hut.
            if (
                !character.IsDead
                && character.CheckPointOfInterest(HomePoint)
                && !location.HasFloor(character.GetPointOfInterest(HomePoint))
            )
                character.SetPosition(character.GetPointOfInterest(HomePoint), sendEvent: false, strictConfirm: false);
            if (location.Description.IsUnique(character.AvatarDescription.Id))
                character.InitPosition();
            show(character);
        }
    }

    /// <summary>Corpses and characters with a fixed position stay where they are.</summary>
    static void EnsureInitialTransform(CharacterModel character, Vector3 position, Vector3 rotation)
    {
        if (!character.InitedPosition && !character.IsDead)
            character.Move(position, rotation);
    }
}
