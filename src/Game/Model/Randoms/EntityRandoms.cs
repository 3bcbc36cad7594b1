using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Randoms;

public static class EntityRandoms
{
    /// <summary>A number from 0 up to but not 1 out of a saved source of the entity, which moves on.</summary>
    public static float Draw(this IEntity entity, string random) =>
        entity.Get<RandomModels>("randoms")[random].FromRange(0f, 1f, true);
}
