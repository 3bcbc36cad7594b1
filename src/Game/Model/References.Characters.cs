using Emberhold.Game.Core;
using Emberhold.Game.Model.Characters;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<IEffectDescription> Effects { get; } = Family.TypedRecords<IEffectDescription>("effects");

    /// <summary>Every character knows all of these.</summary>
    public Descriptions<IStateDescription> States { get; } = Family.TypedRecords<IStateDescription>("states");
}
