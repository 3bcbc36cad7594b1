/*
 * Remembers the ids of granted gifts in a set that is loaded from and written to the save, so that
 * Check refuses a gift after Make has granted it.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Players;

/// <summary>Tracks developer gifts. Each is granted once, as soon as its requirement is met.</summary>
public sealed class Gifts(IEnumerable<string> saved) : IModel
{
    readonly HashSet<string> given = [.. saved];

    public bool Check(IEntity player, ActionDescription gift) =>
        !given.Contains(gift.Id) && gift.Check(player, Arguments.None);

    /// <summary>
    /// Does not test the gift itself, so callers must call Check first.
    /// </summary>
    public void Make(IEntity player, ActionDescription gift)
    {
        gift.Make(player, Arguments.None);
        given.Add(gift.Id);
        SavedFields.MarkChanged();
    }

    public void Serialize(ISerializeWriter writer) => writer.WriteValue(given);
}
