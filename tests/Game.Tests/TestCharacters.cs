using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Xunit;

namespace Emberhold.Game.Tests;

static class TestCharacters
{
    /// <summary>Loads a player character with the given saved inventories and stats.</summary>
    public static CharacterModel LoadCharacter(this TestGame game, string bag, string equipment, string stats = "{}")
    {
        Assert.True(game.References.TryGetAvatarDescription("player", out var avatar));
        var saved = JsonReader.ReadNode($$"""{"inventories": {{bag}}, "equip": {{equipment}}, "stats": {{stats}} }""");
        return new CharacterModel("-1", avatar, game.Context, saved);
    }

    /// <summary>Round-trips the character through a save.</summary>
    public static CharacterModel SaveAndLoad(this CharacterModel character) =>
        new("-1", character.AvatarDescription, character.Context, JsonReader.ReadNode(character.ToSavedText()));
}
