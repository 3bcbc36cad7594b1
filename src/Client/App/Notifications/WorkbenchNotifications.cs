using Emberhold.Framework.Data;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Client.App.Notifications;

/// <summary>Announces when the first workbench of one furniture kind at home stops for a given reason.</summary>
/// <param name="FindHome">Returns the home location, or null if it is not stored.</param>
/// <param name="Id">The furniture id.</param>
public abstract record WorkbenchNotification(Func<LocationModel?> FindHome, string Category, string Id)
    : Notification(Category, Id, $"notification_{Category}_title", $"notification_{Category}_text")
{
    /// <summary>Creates the notifications for the furniture ids listed in the static data.</summary>
    public static IEnumerable<Notification> CreateAll(DataNode categories, Func<LocationModel?> findHome) =>
        [
            .. IdsOf(categories, "workbench_fuel").Select(id => new FuelEmptyWorkbenchNotification(findHome, id)),
            .. IdsOf(categories, "workbench_finish").Select(id => new StopWorkbenchNotification(findHome, id)),
        ];

    public override bool Check() => GetDelays().Any();

    public override TimeSpan GetDelay() => TimeSpan.FromSeconds(Math.Max(GetDelays().Min(), 0));

    protected abstract bool Applies(StopWorkbenchState state, double secondsLeft);

    static List<string> IdsOf(DataNode categories, string category) =>
        categories.TryGetNode(category).GetStringList("workbenches");

    IEnumerable<double> GetDelays() =>
        from furniture in FindHome()?.Builder.Furnitures.OfKind(Id) ?? []
        let workbench = furniture.Get<IWorkbench>(PropertyKeys.Workbench)
        let secondsLeft = workbench.GetStopTs(furniture.Context.Player) - furniture.Context.TsNow.Now
        where Applies(workbench.GetStatusStop(furniture.Context.Player), secondsLeft)
        select secondsLeft;
}

public sealed record FuelEmptyWorkbenchNotification(Func<LocationModel?> FindHome, string Id)
    : WorkbenchNotification(FindHome, "workbench_fuel", Id)
{
    protected override bool Applies(StopWorkbenchState state, double secondsLeft) =>
        state == StopWorkbenchState.FuelEmpty;
}

public sealed record StopWorkbenchNotification(Func<LocationModel?> FindHome, string Id)
    : WorkbenchNotification(FindHome, "workbench_finish", Id)
{
    protected override bool Applies(StopWorkbenchState state, double secondsLeft) =>
        state is StopWorkbenchState.StackEmpty or StopWorkbenchState.ItemsFull && secondsLeft > 1;
}
