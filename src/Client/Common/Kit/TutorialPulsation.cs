using Emberhold.Client.Common.States;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

// Tutorial hints that pulse until the widget is used. They then destroy themselves, or do so at start if their state
// says the step is already done.

public abstract class TutorialPulsation : Component, IStart
{
    /// <summary>A state above 0 means the step is done.</summary>
    public StateElementBase StateElement { get; set; } = null!;

    public float PulsationTime { get; set; } = 0.7f;

    public void Start()
    {
        if (StateElement.State > 0)
            Destroy();
        else
            Begin();
    }

    /// <summary>Restores the widget and removes the hint.</summary>
    public abstract void End();

    protected abstract void Begin();
}
