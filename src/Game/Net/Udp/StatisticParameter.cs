namespace Emberhold.Game.Net.Udp;

/// <summary>A total that keeps growing although the counter behind it is set back to 0 now and then.</summary>
public struct StatisticParameter
{
    private uint _last;
    private uint _carried;

    public readonly uint Value => unchecked(_carried + _last);

    public void Update(uint value)
    {
        if (_last > value)
            _carried = unchecked(_carried + _last);
        _last = value;
    }
}
