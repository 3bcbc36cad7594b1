using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class PlayTimeResourceDescription(string id, DataNode node) : ResourceDescription(id, node);

/// <summary>
/// The game time at which something ends that waits for the player, such as the light of a ward: it moves on with every pause and
/// while the game is closed. 0 for none.
/// </summary>
public sealed class PlayTimeResource(string id, PlayTimeResourceDescription description, SavedFields saved)
    : Resource<PlayTimeResourceDescription>(id, description, saved)
{
    readonly SavedField<double> playTs = saved.Double("amount").Unmarked();

    public override bool IsDefault => playTs.Value == 0;

    public override double GetAmount() => IsDefault ? 0 : GameRoot.Current.TsNow.ToGameTime(playTs.Value);

    protected override void Set(double value)
    {
        var old = GetAmount();
        playTs.Value = value == 0 ? 0 : GameRoot.Current.TsNow.ToPlayTime(value);
        CallAmountChanged(old, value);
    }
}
