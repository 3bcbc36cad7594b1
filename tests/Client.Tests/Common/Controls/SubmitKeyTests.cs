/*
 * Checks how one press of the submit key is shared out among receivers registered through
 * Cleanup.OnSubmit on a common InputContext. Press plays the key going down and coming up by hand,
 * and Act records in acted who took the press.
 */
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Xunit;

namespace Emberhold.Client.Tests.Common.Controls;

public sealed class SubmitKeyTests
{
    readonly InputContext input = new();
    readonly List<string> acted = [];

    [Fact]
    public void PressBelongsToTheFirstReceiverThatAcceptedItAndActs()
    {
        var (isFirstOpen, isFirstReady) = (false, false);
        using var cleanup = new Cleanup();
        cleanup.OnSubmit(input, () => isFirstOpen, () => isFirstReady && Act("first"));
        cleanup.OnSubmit(input, static () => true, () => Act("second"));

        // The press goes to second because first is still closed on the way down; opening it while
        // the key is held comes too late.
        Press(whileHeld: () => isFirstOpen = isFirstReady = true);
        Assert.Equal(["second"], acted);
        Press();
        Assert.Equal(["second", "first"], acted);
        // first is open on the way down but its handler returns false on release, so second gets
        // its turn.
        Press(whileHeld: () => isFirstReady = false);
        Assert.Equal(["second", "first", "second"], acted);
    }

    /// <summary>Build mode closes when the key goes down. The claim itself ends with the frame.</summary>
    [Fact]
    public void PressTakenOnItsWayDownIsNotActedOnWhenItComesUp()
    {
        using var cleanup = new Cleanup();
        cleanup.OnKey(input.SubmitButtonDown, _ => input.CommitSubmit());
        cleanup.OnSubmit(input, static () => true, () => Act("dialog"));

        Press();

        Assert.Empty(acted);
    }

    bool Act(string receiver)
    {
        acted.Add(receiver);
        return true;
    }

    void Press(Action? whileHeld = null)
    {
        input.SubmitButtonDown.CallDefault();
        // Ends the frame of the key-down, so a claim made there must be remembered by the
        // receivers and not by the commit itself.
        input.ResetCommits();
        whileHeld?.Invoke();
        input.SubmitButtonUp.CallDefault();
        input.ResetCommits();
    }
}
