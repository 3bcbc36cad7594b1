namespace Emberhold.Game.Core;

public enum NotifyType
{
    Message = 0,
    Warning = 1,
    Error = 2,
}

/// <summary>A non-modal toast at the edge of the screen.</summary>
public interface ISystemNotification
{
    /// <param name="showTime">Seconds; 0 shows it until the next notification.</param>
    void Show(string message, float showTime, NotifyType notifyType);
}
