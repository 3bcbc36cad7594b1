using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Ai;

static class AiRandom
{
    /// <summary>The generator of the "by_time" node and condition.</summary>
    public static readonly RandomSource ClockSeeded = new(DateTime.UtcNow.Millisecond);

    public static OrderedDictionary<string, float> GetWeights(this DataNode node, string key) =>
        node.GetNode(key).ToMap(static (weights, id) => weights.GetFloat(id));

    /// <summary>Reads a [min, max] pair. Throws if it is incomplete.</summary>
    public static Vector2 GetRange(this DataNode node, string key) =>
        node.GetFloatList(key) is [var min, var max, ..]
            ? new(min, max)
            : throw new FormatException($"\"{key}\" needs two numbers.");

    public static float Draw(this Vector2 range) => RandomSource.World.Range(range.X, range.Y);

    /// <summary>Switches to a default weapon drawn by weight. Keeps the current one if the weights are all zero.</summary>
    public static void SwitchWeaponByWeight(this CharacterModel character, OrderedDictionary<string, float> weights)
    {
        var (total, sum, draw) = (0f, 0f, RandomSource.World.Value);
        foreach (var (_, weight) in weights)
            total += weight;
        foreach (var (weapon, weight) in weights)
            if (draw <= (sum += weight) / total)
            {
                character.SwitchDefaultWeapon(weapon, urgent: false);
                return;
            }
    }
}
