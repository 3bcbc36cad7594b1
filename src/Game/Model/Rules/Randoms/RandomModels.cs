using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Randoms;

/// <summary>The player's random generators by id. Their seeds are saved.</summary>
public sealed class RandomModels : OrderedDictionary<string, RandomModel>, IModel
{
    public RandomModels(Descriptions<RandomModelsDescription> descriptions, DataNode saved)
    {
        foreach (var (id, description) in descriptions)
            Add(id, FactoryManager.Factory.Build<RandomModel>(description.Type, id, saved.GetInt(id)));
    }

    public void Serialize(ISerializeWriter writer) =>
        writer.WriteValue(this.Select(random => KeyValuePair.Create(random.Key, random.Value.Seed)));
}
