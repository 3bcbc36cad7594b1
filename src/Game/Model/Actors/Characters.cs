/*
 * Holds a location's characters and makes them in two ways. CreateAvatar spawns a new one: it
 * builds the model from empty state, initialises it, places it, adds it and then raises Created.
 * BuildItem restores one from its saved node and skips those steps, since the node already holds
 * their results. Both return null for an unknown avatar.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actors;

/// <summary>
/// The living and dead characters of a location. The player's character is owned by the player instead.
/// </summary>
public sealed class Characters(IEntity location, EntityContext context, DataNode saved)
    : IndexedCollection<CharacterModel>(location, saved)
{
    /// <summary>
    /// Raised after <see cref="IndexedCollection{T}.Added"/> for newly created, positioned characters.
    /// </summary>
    public event CharacterModelHandler? Created;

    /// <summary>Spawns a character. Returns null if the avatar is unknown.</summary>
    /// <param name="rotation">Yaw in degrees.</param>
    /// <param name="luid">See <see cref="CharacterModel.LocationCharacterId"/>.</param>
    public CharacterModel? CreateAvatar(
        string avatarId,
        Vector3 position,
        IEntity player,
        float rotation = 0,
        string luid = ""
    )
    {
        if (!context.References.TryGetAvatarDescription(avatarId, out var avatar))
            return null;
        var character = new CharacterModel(GetNextStringIndex(), avatar, context, []);
        var view = context.References.AvatarsView[avatar.Id];
        // Init runs before AddItem, so the new character is not yet among those that GetName
        // compares names with. The template index goes from 0 to Count - 1, as the upper bound is
        // exclusive.
        character.Init(
            GetName(view),
            context.TsNow.Now,
            false,
            RandomSource.World.Range(0, view.LocationTemplates.Count),
            Location,
            player,
            luid
        );
        // Placed before it is added, so handlers of Added and Created find it in position. The yaw
        // goes into the Y component.
        character.Place(position, new Vector3(0, rotation, 0));
        AddItem(character);
        Created?.Invoke(character);
        return character;
    }

    /// <summary>Spawns a corpse.</summary>
    public CharacterModel? CreateDeadAvatar(string avatarId, Vector3 position, IEntity player)
    {
        // A corpse is an ordinary spawn whose health is then set to 0, so Created is raised before
        // it dies. An unknown avatar gives null, and the later steps are skipped.
        var character = CreateAvatar(avatarId, position, player);
        character?.InitPosition();
        character?.Stat(StatIds.Health).SetAmount(0);
        return character;
    }

    protected override CharacterModel? BuildItem(string uid, string descriptionId, DataNode saved) =>
        context.References.TryGetAvatarDescription(descriptionId, out var avatar)
            ? new CharacterModel(uid, avatar, context, saved)
            : null;

    protected override string GetItemId(CharacterModel item) => item.Id;

    protected override string GetDescriptionId(CharacterModel item) => item.AvatarDescription.DescriptionId;

    string GetName(AvatarViewDescription view)
    {
        if (!view.IsRandomName)
            return view.Name;
        var names = context.References.Names;
        var first = RandomSource.World.Range(0, names.Count);
        // Goes through the names from a random start and wraps round to the first free one. With
        // names A, B, C and start 1 the order is B, C, A, and the repeats after that do no harm.
        // If all are taken, the name at the start is used again.
        return names.Skip(first).Concat(names).FirstOrDefault(name => this.All(other => other.Name != name))
            ?? names[first];
    }
}
