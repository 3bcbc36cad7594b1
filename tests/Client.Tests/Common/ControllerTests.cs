/*
 * Checks the clean-up order of the controller base class with a small subclass that logs its
 * releases and can throw during initialization or disposal. The log must come out the same
 * wherever the fault lies, apart from the flag value seen by the first release.
 */
using Emberhold.Client.Common;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class ControllerTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    /// <summary>Acquires two resources in Init, and throws at the given point.</summary>
    sealed class Holder(List<string> log, string fault) : ControllerBase
    {
        /// <summary>
        /// Registers both releases before it may throw, so a half-finished initialization still has
        /// something to give back.
        /// </summary>
        public void Init()
        {
            UntilDisposed.Add(() => log.Add($"first, inited {InitedController}"));
            UntilDisposed.Add(() => log.Add("second"));
            Throw("init");
            // Leaving this out mimics a controller that does not report its initialization as
            // complete. Its resources must be released all the same.
            if (fault != "untracked")
                CallInited();
        }

        protected override void OnDispose()
        {
            log.Add("reset");
            Throw("reset");
        }

        void Throw(string place)
        {
            if (place == fault)
                throw new InvalidOperationException(place);
        }
    }

    /// <summary>The flag falls last, since handlers that run during the disposal read it.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("untracked", false)]
    [InlineData("init", false)]
    [InlineData("reset", true)]
    public void DisposeReleasesWhatInitTookOnce(string fault, bool isInited)
    {
        var log = new List<string>();
        var holder = test.World.Scene.Create("holder").AddComponent(new Holder(log, fault));
        // The second round shows that a disposed controller can be initialized again and starts
        // with no leftover releases.
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(fault == "init", Record.Exception(holder.Init) is not null);
            for (var j = 0; j < 2; j++)
                Assert.Equal(fault == "reset", Record.Exception(holder.Dispose) is not null);
            // OnDispose runs first, then the releases in reverse order of their registration, even
            // if OnDispose throws. The last "reset" comes from the second Dispose call, which
            // finds nothing left to release.
            Assert.Equal(["reset", "second", $"first, inited {isInited}", "reset"], log);
            Assert.False(holder.InitedController);
            log.Clear();
        }
    }
}
