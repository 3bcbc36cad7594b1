namespace Emberhold.Game.Core;

public enum NotifyType
{
    Message = 0,
    Warning = 1,
    Error = 2,
}

/// <summary>A line at the edge of the screen that nobody has to answer.</summary>
public interface ISystemNotification
{
    /// <param name="showTime">In seconds; 0 leaves it until the next one.</param>
    void Show(string message, float showTime, NotifyType notifyType);
}
