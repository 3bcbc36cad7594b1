namespace Emberhold.Client.Ui.DailySupply;

/// <summary>Sample days for laying out the calendar without a reward track.</summary>
public sealed record DailyLoginSupplyPreviewFixture(List<DailyLoginSupplyDayData> Days, string TitleTerm = "")
{
    public DailyLoginSupplyDialogData BuildData() => new(Days, TitleTerm);

    /// <summary>Cuts or repeats the sample pictures to fill a calendar of any length that includes today.</summary>
    public DailyLoginSupplyDialogData BuildData(int dayCount)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(dayCount, 1);
        var today = BuildData().TodayIndex;
        if (today >= dayCount)
            throw new ArgumentOutOfRangeException(nameof(dayCount), "Requested preview must include Today.");
        return new([.. Enumerable.Range(0, dayCount).Select(DayAt)], TitleTerm);

        DailyLoginSupplyDayData DayAt(int index) =>
            index == today
                ? Days[today]
                : new(
                    DailyLoginSupplyLocalization.GetDayLabel(index),
                    index < today ? DailyLoginSupplyDayState.Claimed : DailyLoginSupplyDayState.Future,
                    Days[index % Days.Count].Visual
                );
    }
}
