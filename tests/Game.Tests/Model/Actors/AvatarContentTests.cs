using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

/// <summary>Checks the shipped avatar data.</summary>
public sealed class AvatarContentTests : IDisposable
{
    readonly TestGame game = new(GameContent.With());

    public AvatarContentTests()
    {
        game.Player.Add("resources", new ResourceCollection(game.References.ResourceDescriptions, []));
        game.Player.Add("global_map", new GlobalMapMovement(game.Player, []));
        game.Player.Add("quests", new Quests(game.References.Quests, []));
    }

    public void Dispose() => game.Dispose();

    public static TheoryData<string> Avatars =>
        [.. GameContent.Ids("avatars"), .. GameContent.Ids("avatar_extensions")];

    [Theory]
    [MemberData(nameof(Avatars))]
    public void EveryAvatarSpawnsRoundTripsAndDies(string avatar)
    {
        var forest = new TestEntity("forest", game.Context);
        var characters = new Characters(forest, game.Context, []);
        var character = characters.CreateAvatar(avatar, default, game.Player)!;
        var health = character.Stat<LimitedResource>("health");
        Assert.Equal(health.Maximum, health.GetAmount());
        foreach (var (id, effect) in game.References.Effects)
            character.Effects.Add(FactoryManager.Factory.Build<IEffect>(effect.Type, character, effect), default);
        character.Effects.Update(4);

        var saved = characters.ToSavedText();
        var loaded = new Characters(forest, game.Context, JsonReader.ReadNode(saved));
        Assert.Equal(saved, loaded.ToSavedText());

        character.Harm(int.MaxValue, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "pit", default));
        // Villagers and hounds take no damage.
        character.Stats["health"].SetAmount(0);
        character.CheckAndMakeDrop();
        Assert.True(character.IsDead);
        Assert.Equal(
            character.AvatarDescription.InventoryItems.Exists(static item => item.MinAmount > 0),
            !character.Inventories.IsEmpty
        );
        Assert.Empty(game.TakeReports());
    }
}
