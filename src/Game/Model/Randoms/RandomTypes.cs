using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Randoms;

sealed class RandomTypes : TypeTable<RandomModel>
{
    public RandomTypes()
    {
        Add<SinRandomModel>("sin");
        Add<SetSinRandomModel>("set_sin");
    }
}
