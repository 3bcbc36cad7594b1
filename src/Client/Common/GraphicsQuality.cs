namespace Emberhold.Client.Common;

/// <summary>Graphics quality tier. The numeric value is stored in the preferences.</summary>
public enum GraphicsQuality
{
    UltraLow = -1,
    Low = 0,
    High = 1,
    Ultra = 2,
}
