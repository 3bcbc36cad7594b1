using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Avatars;
using Emberhold.Game.Model.Collections;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Resources;

namespace Emberhold.Game.Model.Characters;

/// <summary>The characters of a location, the dead among them. That of the player belongs to him.</summary>
public sealed class Characters(IEntity location, EntityContext context, DataNode saved)
    : IndexedCollection<CharacterModel>(location, saved)
{
    /// <summary>Comes after <see cref="IndexedCollection{T}.Added"/>, for new characters that have their place.</summary>
    public event CharacterModelHandler? Created;

    /// <summary>Brings a new character into the location; none when there is no such avatar.</summary>
    /// <param name="rotation">Where it looks, in degrees.</param>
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
        character.Init(
            GetName(view),
            context.TsNow.Now,
            false,
            RandomSource.World.Range(0, view.LocationTemplates.Count),
            Location,
            player,
            luid
        );
        character.Place(position, new Vector3(0, rotation, 0));
        AddItem(character);
        Created?.Invoke(character);
        return character;
    }

    /// <summary>The same for somebody who is found dead.</summary>
    public CharacterModel? CreateDeadAvatar(string avatarId, Vector3 position, IEntity player)
    {
        var character = CreateAvatar(avatarId, position, player);
        character?.InitPosition();
        character?.Stat("health").SetAmount(0);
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
        var names = context.References.Names;
        return view.IsRandomName ? names[RandomSource.World.Range(0, names.Count)] : view.Name;
    }
}
