using System.Numerics;

namespace Emberhold.Client.Ui.Controls;

/// <summary>Device-independent player input.</summary>
public sealed class InputContext
{
    int disableCount;

    /// <summary>
    /// Raised when the submit key is released. A handler that acts on it consumes it with <see cref="CommitSubmit"/>.
    /// </summary>
    public event Action? SubmitButtonUp;

    /// <summary>Raised when the cancel key is released.</summary>
    public event Action? Cancel;

    public DpadAxesEventSource MainDpadAxesEventSource { get; } = new();

    /// <summary>True once this frame's submit has been consumed.</summary>
    public bool IsSubmitCommited { get; private set; }

    /// <summary>True while combat and building input is blocked.</summary>
    public bool DisableBattleInput => disableCount > 0;

    public void CallSubmit() => SubmitButtonUp?.Invoke();

    public void CallCancel() => Cancel?.Invoke();

    public void CommitSubmit() => IsSubmitCommited = true;

    public void ResetCommits() => IsSubmitCommited = false;

    /// <summary>Counted: every true must be balanced by a false.</summary>
    public void SetDisableBattleInput(bool state) => disableCount += state ? 1 : -1;
}

/// <summary>The movement axes.</summary>
public sealed class DpadAxesEventSource
{
    const float DeadZoneSquared = 0.0001f;

    bool wasActivated;

    /// <summary>Raised when the axes leave the rest position.</summary>
    public event Action? OnAxesStartMoving;

    /// <summary>Each axis is -1 to 1; right and up are positive.</summary>
    public Vector2 AxesState { get; private set; }

    public bool AxesActivated => AxesState.LengthSquared() > DeadZoneSquared;

    public void SetAxesState(float x, float y)
    {
        AxesState = new Vector2(x, y);
        if (AxesActivated && !wasActivated)
            OnAxesStartMoving?.Invoke();
        wasActivated = AxesActivated;
    }
}
