using System.Numerics;

namespace Emberhold.Client.Ui.Controls;

/// <summary>What the player steers with, whatever he holds in his hands.</summary>
public sealed class InputContext
{
    int disableCount;

    /// <summary>The confirming key was let go. Whoever acts on it takes it with <see cref="CommitSubmit"/>.</summary>
    public event Action? SubmitButtonUp;

    /// <summary>The key that leaves things unanswered was let go.</summary>
    public event Action? Cancel;

    public DpadAxesEventSource MainDpadAxesEventSource { get; } = new();

    /// <summary>Somebody acted on the confirming key of this frame: it means nothing to anybody else.</summary>
    public bool IsSubmitCommited { get; private set; }

    /// <summary>The player can neither fight nor build.</summary>
    public bool DisableBattleInput => disableCount > 0;

    public void CallSubmit() => SubmitButtonUp?.Invoke();

    public void CallCancel() => Cancel?.Invoke();

    public void CommitSubmit() => IsSubmitCommited = true;

    public void ResetCommits() => IsSubmitCommited = false;

    /// <summary>Each true needs a false of its own.</summary>
    public void SetDisableBattleInput(bool state) => disableCount += state ? 1 : -1;
}

/// <summary>The direction in which the player pushes.</summary>
public sealed class DpadAxesEventSource
{
    const float Rest = 0.0001f;

    bool wasActivated;

    /// <summary>Once each time the player begins to push.</summary>
    public event Action? OnAxesStartMoving;

    /// <summary>-1 to 1, right and up.</summary>
    public Vector2 AxesState { get; private set; }

    public bool AxesActivated => AxesState.LengthSquared() > Rest;

    public void SetAxesState(float x, float y)
    {
        AxesState = new Vector2(x, y);
        if (AxesActivated && !wasActivated)
            OnAxesStartMoving?.Invoke();
        wasActivated = AxesActivated;
    }
}
