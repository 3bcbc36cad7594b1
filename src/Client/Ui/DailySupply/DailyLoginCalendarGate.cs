/*
 * Decides whether the calendar may be offered by evaluating one requirement and caching the answer
 * in isOpen. The first read of IsOpen runs Evaluate, which looks the requirement up through a
 * delegate, evaluates it and reports the group. Exceptions on the way are sent to client error
 * tracking instead of reaching the caller.
 */
using Emberhold.Client.App;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Client.Ui.DailySupply;

/// <summary>The calendar's feature switch. It is evaluated once, and every failure leaves it open.</summary>
/// <param name="reportExposure">Receives the experiment group and the origin of the value.</param>
public sealed class DailyLoginCalendarGate(
    Func<IRequirement?> resolveRequirement,
    Action<string, string> reportExposure
)
{
    public const string RequirementId = "daily_login_calendar_enabled";

    bool? isOpen;

    public DailyLoginCalendarGate(GameManager manager)
        : this(
            () => manager.Context.References?.Requirements.GetValueOrDefault(RequirementId),
            manager.AnalyticsManager.TrackDailyLoginGroup
        ) { }

    public bool IsOpen => isOpen ??= Evaluate();

    bool Evaluate()
    {
        // The failure text is replaced before each stage, so the catch block names the stage that
        // threw. The result stays true until an evaluation succeeds; if only reportExposure
        // throws, the evaluated value is kept.
        var (result, failure) = (true, $"gate requirement '{RequirementId}' could not be resolved");
        try
        {
            // A missing requirement means open, and no group is reported.
            if (resolveRequirement() is not { } requirement)
                return true;
            failure = $"gate requirement '{requirement.Type}' could not evaluate";
            var remoteState = "none";
            if (requirement is RemoteConfigBoolRequirement remote)
                (result, remoteState) = (remote.Evaluate(out var fromRemote), fromRemote ? "remote" : "fallback");
            else
                result = requirement.Check(null!, Arguments.None);
            failure = "exposure telemetry failed";
            reportExposure(result ? "on" : "off", remoteState);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackClientError(
                $"DailyLoginCalendar: {failure} {DailyLoginSupplyDiagnostics.Cause(exception)}"
            );
        }
        return result;
    }
}
