namespace Emberhold.Game.Model.Randoms;

public static class Weights
{
    /// <summary>
    /// The place of the entry on which a draw from 0 to 1 falls when each takes up as much room as it weighs. Where nothing
    /// weighs anything it is the last one; -1 without any entry.
    /// </summary>
    public static int Pick<T>(IReadOnlyList<T> entries, Func<T, float> weight, float draw)
    {
        var sum = 0f;
        foreach (var entry in entries)
            sum += weight(entry);
        var passed = 0f;
        for (var i = 0; i < entries.Count - 1; i++)
        {
            passed += weight(entries[i]);
            if (draw <= passed / sum)
                return i;
        }
        return entries.Count - 1;
    }
}
