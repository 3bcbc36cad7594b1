using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Prices;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;

namespace Emberhold.Client.Ui.Dialogs.Confirmations;

/// <summary>Asks the player to spend an amount of one item.</summary>
public abstract class SpendItemDialog : YesNowNotifyDialog
{
    public ActionStackPayItemController Price { get; set; } = null!;

    /// <returns>Whether the character has enough.</returns>
    protected bool ShowPrice(CharacterModel character, string stackId, int needed)
    {
        var owned = character.OwnedAmount(stackId);
        Price.Init(stackId, owned, needed);
        return owned >= needed;
    }
}

public sealed class ConfirmCleanlinessDialog : SpendItemDialog, ICleanlinessDialog
{
    public void SetAmount(CharacterModel character, ActionDescription action, string stackId)
    {
        var needed = (action.Price as InventoryStacksPrice)?.Stacks.GetValueOrDefault(stackId) ?? 0;
        ConfirmButton!.Interactable = ShowPrice(character, stackId, needed);
    }
}

public sealed class CampfireDialog : SpendItemDialog, ICampfireDialog
{
    public void SetPrice(CharacterModel character, string stackId, int needed) => ShowPrice(character, stackId, needed);
}

public sealed class UseTotemDialog : SpendItemDialog
{
    /// <summary>Shows the price's last item against the sum of all its amounts.</summary>
    public void SetAmount(CharacterModel character, InventoryStacksPrice price) =>
        ShowPrice(character, price.Stacks.Keys.Last(), price.Stacks.Values.Sum());
}
