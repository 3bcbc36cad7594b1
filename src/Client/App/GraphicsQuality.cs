namespace Emberhold.Client.App;

/// <summary>How much is drawn; stored on the device by its number.</summary>
public enum GraphicsQuality
{
    UltraLow = -1,
    Low = 0,
    High = 1,
    Ultra = 2,
}
