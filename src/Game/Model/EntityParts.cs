using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Traders;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Healing;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model;

/// <summary>Typed accessors for the named parts of an entity. Those without "Try" throw if the part is missing.</summary>
public static class EntityParts
{
    public static IEntity CharacterEntity(this IEntity entity) => entity.Get<IEntity>("character");

    public static IEntity? TryCharacterEntity(this IEntity entity) => entity.TryGet<IEntity>("character");

    public static CharacterModel Character(this IEntity entity) => entity.Get<CharacterModel>("character");

    public static CharacterModel? TryCharacter(this IEntity entity) => entity.TryGet<CharacterModel>("character");

    public static GlobalMapMovement GlobalMapMovement(this IEntity entity) =>
        entity.Get<GlobalMapMovement>("global_map");

    public static PlayerHealerModel Healer(this IEntity entity) => entity.Get<PlayerHealerModel>("healer");

    public static RandomModels Randoms(this IEntity entity) => entity.Get<RandomModels>("randoms");

    public static BoolFlags BoolFlags(this IEntity entity) => entity.Get<BoolFlags>("bool_flags");

    public static Quests Quests(this IEntity entity) => entity.Get<Quests>("quests");

    public static IEffects Effects(this IEntity entity) => entity.Get<IEffects>("effects");

    public static Researches Researches(this IEntity entity) => entity.Get<Researches>("researches");

    public static LocationObjects LocationObjects(this IEntity entity) =>
        entity.Get<LocationObjects>("location_objects");

    public static UnlockModel Unlock(this IEntity entity) => entity.Get<UnlockModel>("unlock");

    public static PlayerTraderModel Trader(this IEntity entity) => entity.Get<PlayerTraderModel>("trader");

    public static BuilderModel Builder(this IEntity entity) => entity.Get<BuilderModel>("builder");
}
