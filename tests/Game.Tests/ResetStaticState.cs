using System.Reflection;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Xunit.v3;

[assembly: Emberhold.Game.Tests.ResetStaticState]

namespace Emberhold.Game.Tests;

/// <summary>
/// Resets the game's process-wide state after every test. The fixtures replace the root and the type registry.
/// </summary>
sealed class ResetStaticStateAttribute : BeforeAfterTestAttribute
{
    public override void After(MethodInfo methodUnderTest, IXunitTest test)
    {
        BetaMode.IsActive = false;
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
        CryptoManager.Dirty = false;
        DailyLoginReward.ClaimReporter = DailyLoginReward.ReportClaim;
        GameEventBus.Instance = null;
    }
}
