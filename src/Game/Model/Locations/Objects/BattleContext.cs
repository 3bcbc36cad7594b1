using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Players;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>Services available in a loaded location.</summary>
/// <param name="engine">Null when there is no scene.</param>
public sealed class BattleContext(Player player, IEntity location, IEngine? engine = null)
{
    public Player Player => player;

    public IEntity LocationModel => location;

    public IEngine? Engine => engine;

    public References References => player.References;

    public ITsNow TsNow => player.TsNow;
}
