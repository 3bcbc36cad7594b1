/*
 * Converts a reward track into the days that the calendar dialog shows. TryBuild starts from a due
 * claim and TryBuildCurrentTrack from the track's present position; both find the description with
 * FindTrack and meet in BuildData, which gives each step a label, a state and a picture. GetVisual
 * resolves the picture from the reward's items, with a placeholder if that fails.
 * DailyLoginSupplyDialogData checks the finished list and finds today's index, which the dialog
 * controller uses to reveal the claimed cell.
 */
using System.Diagnostics.CodeAnalysis;
using Emberhold.Client.Ui.CellGrid;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.DailySupply;

public enum DailyLoginSupplyDayState
{
    Claimed,
    Today,
    Future,
}

/// <summary>The picture of a day's reward. Null members are not shown.</summary>
public readonly record struct DailyLoginSupplyRewardVisual(
    Sprite? Icon,
    int? Count = null,
    float? Durability01 = null,
    SingleRewardInfo? TooltipItem = null
)
{
    public CellCountFormat CountFormat { get; init; }

    public CellRarityPresentation? Rarity { get; init; }

    public Sprite? TypeHint { get; init; }
}

/// <summary>The calendar's labels. A missing translation gives the English text rather than the term.</summary>
static class DailyLoginSupplyLocalization
{
    const string DayLabelTerm = "ui_daily_login_supply_day_label";

    public static string TodayLabel => World.Current.Texts.TryTranslate("ui_daily_login_supply_today_label") ?? "Today";

    /// <param name="index">Counted from 0.</param>
    public static string GetDayLabel(int index) =>
        World.Current.Texts is var texts && texts.Has(DayLabelTerm)
            ? texts.Translate(DayLabelTerm, index + 1)
            : $"Day {index + 1}";
}

public sealed record DailyLoginSupplyDayData(
    string Label,
    DailyLoginSupplyDayState State,
    DailyLoginSupplyRewardVisual Visual
);

public sealed class DailyLoginSupplyDialogData
{
    public DailyLoginSupplyDialogData(List<DailyLoginSupplyDayData> days, string titleTerm)
    {
        if (days.Count == 0)
            throw new ArgumentException("Daily login supply data has no days.", nameof(days));
        // The list is kept, not copied, so it must not change afterwards, or TodayIndex could
        // point at the wrong day.
        Days = days;
        TodayIndex = days.FindIndex(IsToday);
        // Both searches give -1 when no day is Today and the same index when one is. Today at 2
        // and 5 gives 2 and 5, which is refused, because the dialog can claim just one day.
        if (TodayIndex != days.FindLastIndex(IsToday))
            throw new ArgumentException("Daily login supply data has more than one Today entry.", nameof(days));
        TitleTerm = string.IsNullOrWhiteSpace(titleTerm) ? "ui_daily_login_supply_title" : titleTerm;

        static bool IsToday(DailyLoginSupplyDayData day) => day.State == DailyLoginSupplyDayState.Today;
    }

    public IReadOnlyList<DailyLoginSupplyDayData> Days { get; }

    /// <summary>-1 if nothing can be claimed.</summary>
    public int TodayIndex { get; }

    public string TitleTerm { get; }
}

/// <summary>Turns a reward track into calendar days. A reward that cannot be shown is reported and gets a placeholder.</summary>
public sealed class DailyLoginSupplyDialogDataBuilder(Player player)
{
    public const string BundleIconId = "UI/Icon_Combine";
    public const string FallbackIconId = "UI/Icon_question";

    /// <summary>Builds the calendar of a due claim.</summary>
    public bool TryBuild(RewardTrackResolution claim, [NotNullWhen(true)] out DailyLoginSupplyDialogData? data)
    {
        data = null;
        if (!claim.Claimed)
            return DailyLoginSupplyDiagnostics.Fail("reward track resolution has no next step to display");
        if (FindTrack(claim.ActiveTrackId) is not { } track)
            return false;
        // An index equal to the step count is refused too: with 7 steps, 0 to 6 are allowed. An
        // empty track therefore fails here, before the DailyLoginSupplyDialogData constructor
        // could throw.
        if (claim.StepIndex < 0 || claim.StepIndex >= track.Steps.Count)
            return DailyLoginSupplyDiagnostics.Fail(
                $"active track '{track.Id}' step {claim.StepIndex} is outside display length {track.Steps.Count}"
            );
        // The index of the due step is also the number of days before it. With StepIndex 2, days 0
        // and 1 are Claimed, 2 is Today and the rest are Future.
        data = BuildData(track, claim.StepIndex, claim.StepIndex);
        return true;
    }

    /// <summary>Builds the calendar as it stands, even if nothing is due.</summary>
    public bool TryBuildCurrentTrack(double now, [NotNullWhen(true)] out DailyLoginSupplyDialogData? data)
    {
        var track = player.DailyLoginRewardTrack;
        // A due claim goes through TryBuild, so the step to claim is marked as Today.
        if (DailyLoginReward.TryPreviewClaim(track, now, out var claim))
            return TryBuild(claim, out data);
        data = null;
        // With no active track, the track that ResolveNext picks is shown with 0 days claimed;
        // otherwise Position serves as the number claimed.
        var (id, position) =
            track.ActiveTrackId == "" ? (track.ResolveNext().ActiveTrackId, 0) : (track.ActiveTrackId, track.Position);
        if (id == "")
            return DailyLoginSupplyDiagnostics.Fail("current reward track has no displayable state");
        // The -1 matches no step, so no day is Today: at position 3 of 7, days 0 to 2 are Claimed
        // and 3 to 6 are Future, and the dialog leaves its input off.
        if (FindTrack(id) is { } description)
            data = BuildData(description, position, -1);
        return data is not null;
    }

    static Sprite? LoadSprite(string id) => World.Current.Assets.Find<Sprite>(id);

    /// <summary>
    /// The visual has no TooltipItem, so the cell gets no tooltip handler and claiming the day
    /// brings no received notice.
    /// </summary>
    static DailyLoginSupplyRewardVisual Fallback(string reason)
    {
        DailyLoginSupplyDiagnostics.Fail(reason);
        return new(LoadSprite(FallbackIconId));
    }

    /// <summary>Only whole amounts above one are shown.</summary>
    static int? GetDisplayCount(SingleRewardInfo row) =>
        row is { ShowAmount: true, Amount: > 1 and <= int.MaxValue }
        && Math.Abs(row.Amount - Math.Round(row.Amount)) <= 0.0001
            ? (int)Math.Round(row.Amount)
            : null;

    /// <summary>Only worn weapons show a bar.</summary>
    static float? GetDurability(SingleRewardInfo row) =>
        row is { HidePoints: false, InventoryStack: IDurabilityInventoryStack stack }
        && stack.Durability < stack.DurabilityStackDescription.MaxDurability
            ? (float)stack.Durability / stack.DurabilityStackDescription.MaxDurability
            : null;

    RewardTrackDescription? FindTrack(string id)
    {
        if (!player.References.RewardTracks.TryGetValue(id, out var track))
            DailyLoginSupplyDiagnostics.Fail($"active track '{id}' is missing from display descriptions");
        return track;
    }

    DailyLoginSupplyDialogData BuildData(RewardTrackDescription track, int claimedCount, int todayIndex)
    {
        // Select is lazy: GetVisual, and any report it makes, runs when the list is built in the
        // return statement.
        var days = track.Steps.Select(
            (rewardId, index) =>
                index == todayIndex
                    ? new DailyLoginSupplyDayData(
                        DailyLoginSupplyLocalization.TodayLabel,
                        DailyLoginSupplyDayState.Today,
                        GetVisual(rewardId)
                    )
                    : new DailyLoginSupplyDayData(
                        DailyLoginSupplyLocalization.GetDayLabel(index),
                        index < claimedCount ? DailyLoginSupplyDayState.Claimed : DailyLoginSupplyDayState.Future,
                        GetVisual(rewardId)
                    )
        );
        return new DailyLoginSupplyDialogData([.. days], track.TitleTerm);
    }

    DailyLoginSupplyRewardVisual GetVisual(string rewardId)
    {
        if (!player.References.Rewards.TryGetValue(rewardId, out var reward))
            return Fallback($"reward '{rewardId}' is missing");
        // The catch is per reward, so one that throws costs only its own picture and the other
        // days are still built.
        try
        {
            // A single item gives its own icon, count, wear and tooltip. Several items share the
            // bundle icon, without a count or tooltip, as no one row stands for them all.
            return RewardInfo.GetInfo(player, reward) switch
            {
                [] => Fallback($"reward '{rewardId}' has no displayable items"),
                [var row] => LoadSprite(row.SpriteId) is { } icon
                    ? new(icon, GetDisplayCount(row), GetDurability(row), row)
                    : Fallback($"reward '{rewardId}' sprite '{row.SpriteId}' is missing"),
                _ => new(LoadSprite(BundleIconId)),
            };
        }
        catch (Exception exception)
        {
            return Fallback(
                $"reward '{rewardId}' visual resolution failed {DailyLoginSupplyDiagnostics.Cause(exception)}"
            );
        }
    }
}
