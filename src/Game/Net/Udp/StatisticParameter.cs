namespace Emberhold.Game.Net.Udp;

/// <summary>A total that keeps growing although the counter behind it is set back to 0 now and then.</summary>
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
