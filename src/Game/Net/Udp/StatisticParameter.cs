namespace Emberhold.Game.Net.Udp;

/// <summary>Running total of a counter that is periodically reset to 0.</summary>
public struct StatisticParameter
{
    uint last;
    uint carried;

    public readonly uint Value => unchecked(carried + last);

    public void Update(uint value)
    {
        if (last > value)
            carried = unchecked(carried + last);
        last = value;
    }
}
