using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Players;

namespace Emberhold.Game.Model.LocationObjects;

/// <summary>What everything that happens in a loaded location can count on.</summary>
/// <param name="engine">Whatever happens without a scene has none.</param>
public sealed class BattleContext(Player player, IEntity location, IEngine? engine = null)
{
    public Player Player => player;

    public IEntity LocationModel => location;

    public IEngine? Engine => engine;

    public References References => player.References;

    public ITsNow TsNow => player.TsNow;
}
