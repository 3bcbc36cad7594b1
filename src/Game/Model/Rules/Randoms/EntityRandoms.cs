using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules.Randoms;

public static class EntityRandoms
{
    /// <summary>Advances one of the entity's persistent generators and returns a value in [0, 1).</summary>
    public static float Draw(this IEntity entity, string random) => entity.Randoms()[random].FromRange(0f, 1f, true);
}
