using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Randoms;

sealed class RandomTypes : TypeTable<RandomModel>
{
    public RandomTypes()
    {
        Add<SinRandomModel>("sin");
    }
}
