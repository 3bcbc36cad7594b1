using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors;

// Damage, death and loot drops.
public sealed partial class CharacterModel
{
    /// <summary>Inventory ids of a corpse's loot. Saved, and used on load to recognize a corpse that has been processed.</summary>
    const string SmallLootId = "loot_16";
    const string LargeLootId = "loot_24";

    readonly IResource health;
    readonly IResource minHealth;
    readonly IState blockHits;
    readonly SavedField<bool> dropMade;

    /// <summary>Raised for every hit, including hits that deal no damage.</summary>
    public event CharacterModelHitHandler? OnHit;

    public event CharacterModelHandler? OnMakeDrop;

    public bool IsDead => health.GetAmount() <= 0;

    /// <summary>Time of the first death; 0 if the character has never died.</summary>
    public double DeathTs { get; private set; }

    /// <summary>
    /// True once the death reward and loot have been processed. Dead with this still false means a fresh kill.
    /// </summary>
    public bool DropMade => dropMade.Value;

    /// <summary>True for a body whose belongings have been moved into loot inventories.</summary>
    public bool HoldsLoot => Inventories.InventoryParts is [{ Id: SmallLootId or LargeLootId }, ..];

    /// <summary>True for a body into which the player has put something that its kind does not carry, or not as much of.</summary>
    public bool HoldsBelongings =>
        IsDead
        && Inventories.Cells.Any(cell =>
            cell.Stack is { Id: var id }
            && Inventories.StackAmount(id)
                > AvatarDescription
                    .InventoryItems.Concat(AvatarDescription.EquipItems)
                    .Where(item => item.ItemId == id)
                    .Sum(static item => item.MaxAmount)
        );

    /// <summary>Attribution of the last damage taken. Remains valid after the attacker is gone.</summary>
    public DamageAttribution LastDamageAttribution { get; private set; }

    /// <summary>The last attacker, if it is a valid retaliation target.</summary>
    public CharacterModel? LastHitCharacter { get; private set; }

    public string LastTargetName => LastHitCharacter?.Name ?? "";

    /// <summary>The weapon that dealt the last damage; null if it was not a weapon.</summary>
    public WeaponDescription? LastWeapon { get; private set; }

    /// <summary>The id of <see cref="LastWeapon"/>.</summary>
    public string? SourceWeaponId =>
        LastDamageAttribution.DeliveryKind == DamageDeliveryKind.Weapon ? LastDamageAttribution.DeliveryId : null;

    /// <summary>The <see cref="CharacterDamageHit.Ailment"/> of the last hit, or of harmful food.</summary>
    public string? LastAilment { get; private set; }

    public int LastHitState { get; private set; }

    public Vector3 LastHitPosition { get; private set; }

    /// <summary>The number of attacks received.</summary>
    public int AggressionLevel { get; set; }

    /// <summary>
    /// Applies damage, clamped at "min_health"; negative damage heals. The caller must call
    /// <see cref="CheckAndMakeDrop"/> afterwards.
    /// </summary>
    /// <returns>The damage capped at the remaining health, whether or not it was blocked.</returns>
    public int Hit(int damage, CharacterDamageHit hit)
    {
        LastAilment = hit.Ailment;
        var accepted = blockHits.Activated ? damage : TakeDamage(damage, hit);
        if (hit.PresentationWeapon is not null && AggressionLevel < int.MaxValue)
            AggressionLevel++;
        CallHit(
            damage,
            hit.SourcePosition,
            hit.PresentationWeapon,
            hit.HitState,
            hit.LiveOriginator?.AvatarDescription.Id ?? ""
        );
        return accepted;
    }

    /// <summary>
    /// Applies non-attack damage and processes the death immediately. Credits the player if the damage is attributed to them,
    /// such as bleeding from their weapon.
    /// </summary>
    public void Harm(int damage, CharacterDamageHit hit)
    {
        Hit(damage, hit);
        if (
            CheckCreateDrop()
            && hit.Attribution.CreditSide == DamageCreditSide.Player
            && Context.Player.TryCharacterEntity() != this
        )
            CreditKill(hit.Attribution.DeliveryId ?? "", new Arguments { ["target"] = this });
        CheckAndMakeDrop();
    }

    /// <summary>Rewards the player for killing this character. Call it once, before <see cref="CheckAndMakeDrop"/>.</summary>
    /// <param name="weaponId">The weapon, or whatever else dealt the damage.</param>
    public void CreditKill(string weaponId, IArguments arguments)
    {
        AvatarDescription.PlayerKillReward.Award(Context.Player, arguments);
        GameEventBus.Instance?.Publish(
            new KillEvent(
                AvatarDescription.Id,
                AvatarDescription.Tags,
                GameRoot.Current.Location?.Id ?? "",
                "",
                KillerType.Player,
                Context.Player.TryCharacter()?.AvatarDescription.Id ?? "",
                weaponId
            )
        );
    }

    /// <summary>Takes the blame for the next loss of health from the last attacker.</summary>
    public void BlameAilment(string ailment)
    {
        SetLastHitCharacter(null);
        LastAilment = ailment;
    }

    /// <summary>Deals damage that is credited to the character itself.</summary>
    public void HarmSelf(int damage) =>
        Harm(
            damage,
            CharacterDamageHit.FromCharacter(
                this,
                Context.HasPlayer ? Context.Player.TryCharacter() : null,
                DamageDeliveryKind.Ability,
                CharacterDamageHit.SelfHitDeliveryId,
                Position,
                CurrentDefaultWeaponDescription,
                0
            )
        );

    /// <summary>Raises <see cref="OnHit"/> without applying damage.</summary>
    public void CallHit(int damage, Vector3 sourcePosition, WeaponDescription? weapon, int hitState, string avatarId) =>
        OnHit?.Invoke(this, damage, sourcePosition, weapon, hitState, avatarId);

    /// <summary>Sets the retaliation target if it matches the last damage attribution; otherwise clears it.</summary>
    public void SetLastHitCharacter(CharacterModel? character) =>
        LastHitCharacter =
            character is not null && character.UId == LastDamageAttribution.OriginatorId ? character : null;

    /// <summary>Returns whether the character is dead and its drop is still pending.</summary>
    public bool CheckCreateDrop() => IsDead && !DropMade && !AvatarDescription.IsRevive;

    public void CheckAndMakeDrop()
    {
        if (!CheckCreateDrop())
            return;
        dropMade.Value = true;
        var player = Context.Player;
        AvatarDescription.DeathReward.AwardIsolated(
            player,
            new Arguments { ["character"] = this, ["location"] = GameRoot.Current.Location }
        );
        // The player's items are handled on revival.
        if (player.TryCharacterEntity() != this)
            DropLoot(mainInventoryOnly: false);
        OnMakeDrop?.Invoke(this);
    }

    /// <summary>
    /// Moves all items into loot inventories. Equipment is cloned, so the corpse still visibly wears it.
    /// </summary>
    public void DropLoot(bool mainInventoryOnly)
    {
        var occupied = Inventories.OccupiedCellsCount() + Equip.OccupiedCellsCount();
        var loot = Inventories.GetLoot(new HashSet<string>());
        foreach (var cell in Equip.Cells)
            if (cell.Stack is { } stack && AvatarDescription.DisableDropEquip.Contains(stack.Id))
                cell.Clear();
        if (!mainInventoryOnly)
            loot.AddRange(Equip.GetLoot(AvatarDescription.DisableDropEquip).Select(stack => stack.Clone()));
        Inventories.RemoveInventories();
        if (loot.Count == 0)
            return;
        AddLootPart(occupied > 16 ? LargeLootId : SmallLootId);
        foreach (var stack in loot)
            if (!Inventories.Add(stack).Result)
            {
                AddLootPart(LargeLootId);
                Inventories.Add(stack);
            }
    }

    int TakeDamage(int damage, CharacterDamageHit hit)
    {
        LastHitState = hit.HitState;
        LastHitPosition = hit.SourcePosition;
        var current = health.GetAmount().ToInt();
        var remaining = Math.Max(minHealth.GetAmount().ToInt(), current - damage);
        // Damage is integral, but a fractional remainder of health must still be lethal.
        var isHurt = damage > 0 && remaining < health.GetAmount();
        if (isHurt)
        {
            LastDamageAttribution = hit.Attribution;
            LastHitCharacter = hit.LiveOriginator;
            LastWeapon = hit.Attribution.DeliveryKind == DamageDeliveryKind.Weapon ? hit.PresentationWeapon : null;
        }
        if (isHurt || remaining != current)
            health.SetAmount(remaining);
        return Math.Min(current, damage);
    }

    void AddLootPart(string id) =>
        Inventories.AddInventory(
            new Inventory(this, Inventories.InventoryParts.Count, Context.References.Inventories[id])
        );

    void OnHealthAmountChanged(IResource resource, double oldValue, double newValue)
    {
        if (newValue <= 0 && DeathTs == 0)
            DeathTs = Context.TsNow.Now;
    }
}
