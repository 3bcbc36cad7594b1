using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Client.App.Notifications;

/// <summary>Announces the horde's arrival to a player whose home has a bell wire.</summary>
public sealed record HordeNotification(GameManager Manager)
    : Notification("horde_siege", "horde_siege", "notification_horde_siege_title", "notification_horde_siege_text")
{
    public override bool Check() =>
        GetDelay() > TimeSpan.Zero
        && Manager
            .LocationsManager.GlobalMap.TryGetLoadedLocation(LocationModel.HomeId)
            ?.Builder.Furnitures.OfKind("furniture_wiretrap")
            .Any() == true;

    public override TimeSpan GetDelay() => TimeSpan.FromSeconds(Stampede.GetSecondsLeft(Manager.Player!) ?? 0);
}
