namespace Emberhold.Game.Net.Session;

/// <summary>Counts the attempts at a step until it first succeeds, tells their number, and is silent from then on.</summary>
public sealed class LogCounter(Action<int> action)
{
    private int _counter;
    private bool _isCalled;

    public void Inc() => _counter++;

    public void Call()
    {
        if (_isCalled)
            return;
        _isCalled = true;
        action(_counter);
    }
}
