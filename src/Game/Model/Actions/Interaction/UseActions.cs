/*
 * Holds actions for using characters, campfires, heavy weapons on the ground and watchtower
 * terminals. Apart from the weapon pickup, which waits for a delay in Update, they complete on
 * start and leave the rest to dialogs or event subscribers. States switched off for the duration
 * are restored in Completed or Disposed, so an action that changes Default must keep that pair
 * intact.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Locations.Campfires;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Actions.Interaction;

/// <summary>Uses a corpse, trader, healer or mechanic. The view opens the matching dialog.</summary>
public sealed class UseCharacterLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    public CharacterModel OwnerCharacter => Character;

    public CharacterModel TargetCharacter => (CharacterModel)Target!;

    protected override void OnStart()
    {
        FaceTarget();
        Deactivate(StateIds.Default, StateIds.Stealth);
        Complete();
    }

    /// <summary>
    /// Default comes back on disposal and not on completion, so the character does not count as
    /// idle while completion is being handled.
    /// </summary>
    protected override void Disposed() => Activate(StateIds.Default);
}

/// <summary>Offers to light a campfire. The dialog stays open after the action has completed.</summary>
public sealed class UseLocationCampfireLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    LocationCampfire target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    public LocationCampfire Campfire => (LocationCampfire)Target!;

    protected override void OnInit()
    {
        FaceTarget();
        // Without a usable dialog or a price of at least one stack, nothing is shown and the
        // action still completes on start. The count check also protects First below, which throws
        // on an empty sequence.
        if (
            Context.DialogModelView.OverlayDialogsController?.Find<ICampfireDialog>() is not { CanBeUsed: true } dialog
            || Campfire.Description.StartPrice is not InventoryStacksPrice { Stacks.Count: > 0 } price
        )
            return;
        var (fuel, amount) = price.Stacks.First();
        dialog.Show();
        dialog.SetPrice(Character, fuel, amount);
        dialog.AddOnConfirm(OnAnswer);
        // The player can open the dialog without being able to pay, but then gets no confirm
        // button.
        dialog.ShowsConfirmButton = price.Check(Context.Player, Arguments.None);
        Deactivate(StateIds.Stealth);
    }

    protected override void OnStart() => Complete();

    /// <summary>
    /// Runs when the player answers, usually after the action has completed, so it must not rely on
    /// the action still being active. A refusal changes nothing.
    /// </summary>
    void OnAnswer(bool confirmed)
    {
        if (confirmed)
            Campfire.Enable(Context.Player);
    }
}

public sealed class UseLyingMinigunLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>Seconds.</summary>
    public float Delay { get; } = node.GetFloat("delay");

    /// <summary>Awarded to the character; it gives the weapon.</summary>
    [DslField(type: "rewards")]
    public string TakeRewardId { get; } = node.GetString("take_reward_id");
}

/// <summary>Picks up a heavy weapon from the ground after stowing the one in hand.</summary>
public sealed class UseLyingMinigunLocationAction(
    UseLyingMinigunLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    LyingObjectModel target
) : CharacterLocationAction<UseLyingMinigunLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    public LyingObjectModel LyingObject => (LyingObjectModel)Target!;

    /// <summary>
    /// Take is tried once, when the delay is reached, and the action completes whether or not it
    /// succeeds.
    /// </summary>
    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        Character.ClearDpadSpeed();
        FaceTarget();
        if (elapsed >= Description.Delay)
        {
            Take();
            Complete();
        }
        CallOnUpdate(deltaTime);
    }

    protected override void OnInit()
    {
        Activate(StateIds.Busy, StateIds.SoftLock);
        Deactivate(StateIds.Default, StateIds.Stealth);
    }

    protected override void Completed()
    {
        Deactivate(StateIds.Busy, StateIds.SoftLock);
        Activate(StateIds.Default);
    }

    /// <summary>
    /// The object is looked up first, so if it has disappeared during the delay the weapon in hand
    /// stays where it is. If stowing fails, no reward is given and the object remains on the
    /// ground.
    /// </summary>
    void Take()
    {
        var objects = Context.LocationModel.LocationObjects;
        if (!objects.TryGetIndex(LyingObject, out var index) || !TryStowWeapon())
            return;
        Context.References.Rewards[Description.TakeRewardId].Award(Character, Context.CreateArguments());
        objects.RemoveItem(index);
    }

    /// <summary>
    /// Returns true with an empty hand, as there is nothing to stow. The free space is compared
    /// before the cell is cleared, so a weapon that does not fit stays in hand: with an amount of 1
    /// and space for 0, the method returns false and changes nothing. Clearing before adding keeps
    /// the stack from being in two cells at once.
    /// </summary>
    bool TryStowWeapon()
    {
        if (Character.WeaponCell is not { Stack: { } weapon } cell)
            return true;
        if (Character.Inventories.StackAmountFreeSpace(weapon) < weapon.GetAmount())
            return false;
        cell.Clear();
        return Character.Inventories.Add(weapon).Result;
    }
}

public sealed class UseTerminalWatchtowerLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    public event Action? OnUse;

    protected override void OnInit() => Deactivate(StateIds.Stealth);

    /// <summary>
    /// Subscribers run before LoadingComplete is read, so a value they set in OnUse already counts
    /// here. Once loading is complete, the terminal's DisableUse property is set; before that, it
    /// is left as it was.
    /// </summary>
    protected override void OnStart()
    {
        OnUse?.Invoke();
        if (Target!.GetValue<bool>(PropertyKeys.LoadingComplete))
            Target!.GetProperty<IPrimitiveProperty<bool>>(PropertyKeys.DisableUse).Value = true;
        Complete();
    }
}
