namespace Emberhold.Game.Model.Rules.Randoms;

public static class Weights
{
    /// <summary>
    /// Roulette-wheel selection: returns the index picked by a draw in [0, 1]. Returns the last index if all weights
    /// are zero, and -1 for an empty list.
    /// </summary>
    public static int Pick<T>(IReadOnlyList<T> entries, Func<T, float> weight, float draw)
    {
        var sum = 0f;
        foreach (var entry in entries)
            sum += weight(entry);
        var cumulative = 0f;
        for (var i = 0; i < entries.Count - 1; i++)
        {
            cumulative += weight(entries[i]);
            if (draw <= cumulative / sum)
                return i;
        }
        return entries.Count - 1;
    }
}
