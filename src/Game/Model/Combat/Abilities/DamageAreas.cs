/*
 * Runs timed areas that hurt the player at intervals. Update advances two clocks, one for the
 * lifetime and one for the interval, and calls Tick when the interval has passed. The base area
 * follows its owner and lets a listed item wear out in place of the player's health. The static
 * area overrides the position, lifetime and Tick, so it stays where it was placed, ignores
 * equipment and can heal its owner. Both use Contains and Harm for the range test and the damage.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Combat.Abilities;

public class PlayerDamageAreaLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>The lifetime in seconds.</summary>
    public float Time { get; } = node.GetFloat("time");

    /// <summary>
    /// Seconds between ticks. Update ticks at most once per call, so a value below the frame time
    /// gives one tick per frame.
    /// </summary>
    public float TickTime { get; } = node.GetFloat("tick_time");

    /// <summary>The radius.</summary>
    public float Distance { get; } = node.GetFloat("distance");

    public int Damage { get; } = node.GetInt("damage");

    // The equipment cell that can hold a protective item.
    public int PartId { get; } = node.GetInt("part_id");

    public int CellId { get; } = node.GetInt("cell_id");

    /// <summary>The items that wear out instead of the player taking damage.</summary>
    [DslField("save_equips", "inventory_stacks")]
    public List<string> SaveEquip { get; } = node.GetStringList("save_equips");

    /// <summary>
    /// Durability taken from the protective item per tick; 1 if the data leaves it out.
    /// </summary>
    public int EquipReceiveDamage { get; } = node.GetInt("equip_receive_damage", 1);
}

/// <summary>Periodically damages the player while they are near the owner.</summary>
public class PlayerDamageAreaLocationAction(
    PlayerDamageAreaLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<PlayerDamageAreaLocationActionDescription>(description, context, owner, target)
{
    double elapsed;
    double sinceLastTick;

    /// <summary>The centre of the area.</summary>
    public virtual Vector3 Position => Character.Position;

    protected virtual float Lifetime => Description.Time;

    /// <summary>
    /// Looked up at each use, and always the player's character; the action's target plays no part.
    /// </summary>
    protected CharacterModel Victim => Context.Player.Character;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        sinceLastTick += deltaTime;
        // Checked before the tick, so the update that passes the lifetime deals no damage even if
        // a tick is due.
        if (elapsed > Lifetime)
        {
            Complete();
            return;
        }
        if (sinceLastTick > Description.TickTime)
        {
            // Drops the overshoot instead of carrying it over. With a tick time of 1 and frames of
            // 0.4, ticks come at 1.2 and 2.4, not at 1.2 and 2.
            sinceLastTick = 0;
            Tick();
        }
        CallOnUpdate(deltaTime);
    }

    protected virtual void Tick()
    {
        if (!Contains(Victim))
            return;
        var stack = Victim.Equip.InventoryParts[Description.PartId].Cells[Description.CellId].Stack;
        // An empty cell or an unlisted item gives no protection. A listed item without durability
        // protects and does not wear.
        if (stack is null || !Description.SaveEquip.Contains(stack.Id))
            Harm(Victim, Description.Damage);
        else if (stack is IDurabilityInventoryStack durable)
        {
            durable.AddDurability(-Description.EquipReceiveDamage);
            // With durability 2 and a cost of 1, the first tick leaves 1 and the item stays; the
            // second leaves 0 and removes it.
            if (durable.Durability < 1)
                Victim.Equip.RemoveStack(stack);
        }
    }

    /// <summary>
    /// Compares squares to avoid a root. The edge counts as inside, and height counts towards the
    /// distance.
    /// </summary>
    protected bool Contains(CharacterModel character) =>
        Vector3.DistanceSquared(character.Position, Position) <= Description.Distance * Description.Distance;

    /// <summary>
    /// Names the owner as the source of the hit. A negative damage heals, which the static area
    /// relies on.
    /// </summary>
    protected void Harm(CharacterModel character, int damage) =>
        character.Harm(
            damage,
            CharacterDamageHit.FromCharacter(
                Character,
                Victim,
                DamageDeliveryKind.Ability,
                Description.Id,
                character.Position,
                null,
                0
            )
        );
}

public sealed class PlayerDamageAreaStaticLocationActionDescription(string id, DataNode node)
    : PlayerDamageAreaLocationActionDescription(id, node)
{
    /// <summary>Health restored to the owner per tick.</summary>
    public int Heal { get; } = node.GetInt("heal");

    /// <summary>Distance of the area in front of the owner.</summary>
    [DslField("shot_lenght")]
    public float ShotLength { get; } = node.GetFloat("shot_lenght");

    /// <summary>Added to the lifetime.</summary>
    public float Delay { get; } = node.GetFloat("delay");
}

/// <summary>A pool on the ground that damages the player, whatever they wear, and heals its owner.</summary>
public sealed class PlayerDamageAreaStaticLocationAction(
    PlayerDamageAreaStaticLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : PlayerDamageAreaLocationAction(description, context, owner, target)
{
    /// <summary>
    /// Raised on ticks that find the player inside, after the harm is dealt.
    /// </summary>
    public event Action? OnDamage;

    /// <summary>
    /// Computed once at construction, so the pool stays put when the owner moves or turns.
    /// </summary>
    public override Vector3 Position { get; } = owner.Position + owner.Forward * description.ShotLength;

    protected override float Lifetime { get; } = description.Time + description.Delay;

    int Heal { get; } = description.Heal;

    protected override void Tick()
    {
        if (Contains(Victim))
        {
            Harm(Victim, Description.Damage);
            OnDamage?.Invoke();
        }
        // The owner is healed only while alive and standing in the pool: with a shot length of 5
        // and a distance of 3, it must first walk at least 2 closer.
        if (Heal > 0 && !Character.IsDead && Contains(Character))
            Harm(Character, -Heal);
    }
}
