using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Combat.Projectiles;

/// <summary>Draws while the attack button is held and shoots on release. In auto mode it shoots as soon as it can.</summary>
public class BowAttackLocationAction(
    ArrowAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : ArrowAttackLocationAction(description, context, owner, target)
{
    bool hasOvercharged;

    public event Action? OnOverchargeStarted;

    /// <summary>True if the action ended without a shot because the button was released before the bow was drawn.</summary>
    public bool IsReleasedEarly { get; private set; }

    protected override bool IsOvercharged => hasOvercharged;

    bool IsAutomatic => !IsPlayer || IsActive(StateIds.Auto);

    protected override void OnInit()
    {
        BeginAttack();
        CompleteOnChange(StateIds.Auto);
        Observe(Character.States[StateIds.AttackPressed], OnPressedChanged);
    }

    protected override void UpdateCharge()
    {
        if (IsInterrupted())
            Complete();
        else if (!IsAutomatic && !IsActive(StateIds.AttackPressed))
            CompleteAfterRelease();
        else if (ShotComplete)
        {
            if (ElapsedTime >= Weapon.AttackEndingTime)
                Complete();
        }
        else
        {
            if (!hasOvercharged && ElapsedTime >= Description.MinChargeTime + Description.MissFireOverchargeTime)
            {
                hasOvercharged = true;
                OnOverchargeStarted?.Invoke();
            }
            if (IsAutomatic && IsCharged)
                Shoot();
        }
    }

    void OnPressedChanged()
    {
        if (ShotComplete || IsActive(StateIds.AttackPressed))
        {
            if (WeaponSwitchedState != WeaponState.Broken)
                Complete();
        }
        else if (IsCharged)
            Shoot();
        else if (!IsAutomatic)
            CompleteAfterRelease();
    }

    void CompleteAfterRelease()
    {
        IsReleasedEarly = !ShotComplete;
        Complete();
    }
}

public sealed class BowWeaponAttackPerkLocationActionDescription(string id, DataNode node)
    : ArrowAttackLocationActionDescription(id, node)
{
    /// <summary>Extra damage as a fraction of the normal damage.</summary>
    public double Multiplier { get; } = node.GetDouble("multiplier");

    /// <summary>Extra damage per metre, as a fraction of the normal damage.</summary>
    public double DistanceMultiplier { get; } = node.GetDouble("distance_multiplier");

    /// <summary>Replaces the weapon's durability price.</summary>
    public int DurabilityPrice { get; } = node.GetInt("durability_price");
}

/// <summary>Shoots by itself once charged, and hits harder at a distance.</summary>
public sealed class BowAttackPerkLocationAction(
    BowWeaponAttackPerkLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : BowAttackLocationAction(description, context, owner, target)
{
    BowWeaponAttackPerkLocationActionDescription Perk => (BowWeaponAttackPerkLocationActionDescription)Description;

    protected override int DurabilityPrice => Perk.DurabilityPrice;

    protected override void UpdateCharge()
    {
        if (!ShotComplete && ElapsedTime <= Description.MinChargeTime)
            return;
        if (!ShotComplete)
            Shoot();
        Complete();
    }

    protected override int CalculateDamage(CharacterModel target, bool critical)
    {
        var damage = base.CalculateDamage(target, critical);
        var distance = Vector3.Distance(Character.Position, target.Position);
        return Math.Max(0, (float)(Perk.Multiplier * damage + damage + Perk.DistanceMultiplier * (distance * damage)))
            .ToInt();
    }
}

/// <summary>Shoots once it is charged and the attack button has been released. It cannot be overcharged.</summary>
public sealed class CrossBowWeaponAttackLocationAction(
    ArrowAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : ArrowAttackLocationAction(description, context, owner, target)
{
    bool isArmed;

    /// <summary>After the release, the shot leaves by itself.</summary>
    public override ILocationObject? WorkTarget => isArmed ? Target : null;

    protected override void OnInit()
    {
        BeginAttack();
        // Auto mode, NPCs and a tap during the approach have no release to wait for.
        isArmed = !IsActive(StateIds.AttackPressed);
        Observe(
            Character.States[StateIds.AttackPressed],
            () =>
            {
                isArmed = true;
                UpdateCharge();
            }
        );
    }

    protected override void UpdateCharge()
    {
        if (IsInterrupted())
            Complete();
        else if (isArmed && IsCharged)
        {
            Shoot();
            Complete();
        }
    }
}

public sealed class UseCrossbowSlotLocationActionDescription(string id, DataNode node)
    : ArrowAttackLocationActionDescription(id, node)
{
    /// <summary>The tag of the equipment cell that holds the bolts.</summary>
    [DslField("slot", Required = true)]
    public string SlotId { get; } = node.GetString("slot");
}

/// <summary>One shot of the belt crossbow with the off hand. A hit uses up a bolt.</summary>
public sealed class UseCrossbowSlotLocationAction(
    UseCrossbowSlotLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : ArrowAttackLocationAction(description, context, owner, target, context.References.Weapons["crossbow"])
{
    readonly TagInventoryCell cell = owner.TaggedEquip[description.SlotId];

    CrossBowArrowInventoryStackDescription? bolt;

    /// <summary>The tag of the equipment cell that holds the bolts.</summary>
    public string SlotId => description.SlotId;

    protected override int LaunchPart => CharacterModel.LeftHandPart;

    protected override float Range => Weapon.GetStat("attack_range") + bolt!.GetStat("attack_range");

    protected override IReward HitReward => bolt!.HitReward;

    protected override void OnInit()
    {
        var now = Context.PlayClock.Now;
        if (now < Character.NextAttackTs || cell.Stack is not CrossBowArrowInventoryStack { IsEmpty: false } bolts)
        {
            Complete();
            return;
        }
        bolt = bolts.Description;
        Character.NextAttackTs = now + 2 * Description.MinChargeTime;
        BeginAttack(isOffHand: true);
        UpdateCharge();
    }

    protected override void Completed()
    {
        // A refused shot must not free a character who is in the middle of something else.
        if (bolt is not null)
            base.Completed();
    }

    protected override void UpdateCharge()
    {
        if (IsInterrupted() || cell.IsEmpty)
            Complete();
        else if (IsCharged)
        {
            Shoot();
            Complete();
        }
    }

    protected override float GetWeaponDamage() => Weapon.GetStat("damage") + bolt!.GetStat("damage");

    protected override void DecreaseDurability() => Character.Equip.RemoveStackAmount(cell.Stack!.Id, 1);
}
