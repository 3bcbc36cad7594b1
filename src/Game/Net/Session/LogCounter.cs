namespace Emberhold.Game.Net.Session;

/// <summary>Counts the attempts at a step and reports the count once, on the first success.</summary>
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
