using Emberhold.Game.Core.Awaiting;
using Xunit;

namespace Emberhold.Game.Tests.Core;

public class AwaiterTests
{
    readonly Awaiter<int> source = new();
    readonly List<string> log = [];

    [Fact]
    public void ContinuationsRunInsideComplete()
    {
        var first = AwaitSource("first");
        var second = AwaitSource("second");
        Assert.False(first.IsCompleted);
        Assert.Throws<InvalidOperationException>(() => first.GetResult());

        source.Complete(3);
        Assert.Equal(["first 3", "second 3"], log);
        Assert.Equal((6, 6), (first.GetResult(), second.GetResult()));
        // A completed awaiter continues synchronously.
        Assert.True(AwaitSource("third").IsCompleted);
    }

    [Fact]
    public void ExceptionPropagatesToCompleterAndGetResult()
    {
        var pending = AwaitSource("first");
        var exception = new TimeoutException();
        Assert.Same(exception, Assert.Throws<TimeoutException>(() => source.ThrowException(exception)));
        Assert.Same(exception, Assert.Throws<TimeoutException>(() => source.GetResult()));
        Assert.False(pending.IsCompleted);
    }

    async IAwaiter<int> AwaitSource(string name)
    {
        var answer = await source;
        log.Add($"{name} {answer}");
        return answer * 2;
    }
}
