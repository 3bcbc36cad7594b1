using Emberhold.Game.Core.Awaiting;
using Xunit;

namespace Emberhold.Game.Tests.Core;

public class AwaiterTests
{
    readonly Awaiter<int> question = new();
    readonly List<string> log = [];

    [Fact]
    public void WhoeverWaitsGoesOnInsideTheCallThatAnswers()
    {
        var first = Ask("first");
        var second = Ask("second");
        Assert.False(first.IsCompleted);
        Assert.Throws<InvalidOperationException>(() => first.GetResult());

        question.Complete(3);
        Assert.Equal(["first 3", "second 3"], log);
        Assert.Equal((6, 6), (first.GetResult(), second.GetResult()));
        // A completed awaiter continues synchronously.
        Assert.True(Ask("third").IsCompleted);
    }

    [Fact]
    public void AFaultReachesTheOneWhoAnsweredAndEveryoneWhoAsksAgain()
    {
        var asked = Ask("first");
        var fault = new TimeoutException();
        Assert.Same(fault, Assert.Throws<TimeoutException>(() => question.ThrowException(fault)));
        Assert.Same(fault, Assert.Throws<TimeoutException>(() => question.GetResult()));
        Assert.False(asked.IsCompleted);
    }

    async IAwaiter<int> Ask(string name)
    {
        var answer = await question;
        log.Add($"{name} {answer}");
        return answer * 2;
    }
}
