namespace Emberhold.Game.Net.Session;

/// <summary>Counts the attempts at a step until it first succeeds, tells their number, and is silent from then on.</summary>
public sealed class LogCounter(Action<int> action)
{
    int counter;
    bool isCalled;

    public void Inc() => counter++;

    public void Call()
    {
        if (isCalled)
            return;
        isCalled = true;
        action(counter);
    }
}
