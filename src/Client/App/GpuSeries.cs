namespace Emberhold.Client.App;

/// <summary>Recognises known slow GPUs by their driver-reported name.</summary>
public static class GpuSeries
{
    public static bool IsProvenWeak(string device)
    {
        if (Has("mali-t") || Has("mali t"))
            return true;
        if (Has("mali"))
            return NumberAfter("mali") is >= 1 and <= 52;
        if (Has("adreno"))
            return NumberAfter("adreno") is >= 1 and <= 599 or 610;
        return Has("powervr");

        bool Has(string series) => device.Contains(series, StringComparison.OrdinalIgnoreCase);

        int NumberAfter(string series)
        {
            var rest = device.AsSpan(device.IndexOf(series, StringComparison.OrdinalIgnoreCase) + series.Length);
            var first = rest.IndexOfAnyInRange('0', '9');
            if (first < 0)
                return 0;
            rest = rest[first..];
            var length = rest.IndexOfAnyExceptInRange('0', '9');
            return int.TryParse(length < 0 ? rest : rest[..length], out var number) ? number : int.MaxValue;
        }
    }
}
