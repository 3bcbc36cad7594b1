using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Resources;
using Emberhold.Game.Model.Weapons;

namespace Emberhold.Game.Model.Characters;

// How a character is hurt, dies, and leaves its things behind.
public sealed partial class CharacterModel
{
    readonly IResource health;
    readonly IResource minHealth;
    readonly IState blockHits;

    /// <summary>Comes with every hit, also when it did no harm.</summary>
    public event CharacterModelHitHandler? OnHit;

    public event CharacterModelHandler? OnMakeDrop;

    public bool IsDead => health.GetAmount() <= 0;

    /// <summary>When it died for the first time; 0 for whoever never did.</summary>
    public double DeathTs { get; private set; }

    /// <summary>Its death has been paid out. Who sees it dead without this has killed it.</summary>
    public bool DropMade { get; private set; }

    /// <summary>Who is to blame for the last damage that it took, also when he is gone.</summary>
    public DamageAttribution LastDamageAttribution { get; private set; }

    /// <summary>The same as a character, if it was one that can be struck back.</summary>
    public CharacterModel? LastHitCharacter { get; private set; }

    public string LastTargetName => LastHitCharacter?.Name ?? "";

    /// <summary>With what it was hurt last, if that was a weapon.</summary>
    public WeaponDescription? LastWeapon { get; private set; }

    /// <summary>The id of <see cref="LastWeapon"/>.</summary>
    public string? SourceWeaponId =>
        LastDamageAttribution.DeliveryKind == DamageDeliveryKind.Weapon ? LastDamageAttribution.DeliveryId : null;

    public int LastHitState { get; private set; }

    public Vector3 LastHitPosition { get; private set; }

    /// <summary>How often it was attacked.</summary>
    public int AggressionLevel { get; set; }

    /// <summary>
    /// Hurts it, but not below its "min_health"; a negative damage heals. Whoever finds it dead afterwards calls
    /// <see cref="CheckAndMakeDrop"/>.
    /// </summary>
    /// <returns>The damage as far as there was health for it, be it held off or not.</returns>
    public int Hit(int damage, CharacterDamageHit hit)
    {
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

    /// <summary>The same for harm that is nobody's attack: a dead one drops its things at once.</summary>
    public void Harm(int damage, CharacterDamageHit hit)
    {
        Hit(damage, hit);
        CheckAndMakeDrop();
    }

    /// <summary>Shows a hit that does nothing.</summary>
    public void CallHit(int damage, Vector3 sourcePosition, WeaponDescription? weapon, int hitState, string avatarId) =>
        OnHit?.Invoke(this, damage, sourcePosition, weapon, hitState, avatarId);

    /// <summary>Lets it remember its last attacker, if this is the one, or forget him.</summary>
    public void SetLastHitCharacter(CharacterModel? character) =>
        LastHitCharacter =
            character is not null && character.UId == LastDamageAttribution.OriginatorId ? character : null;

    /// <summary>It is dead, and its death has not been paid out.</summary>
    public bool CheckCreateDrop() => IsDead && !DropMade && !AvatarDescription.IsRevive;

    public void CheckAndMakeDrop()
    {
        if (!CheckCreateDrop())
            return;
        DropMade = true;
        var player = GameRoot.Current.Player!;
        AvatarDescription.DeathReward.Award(
            player,
            new Arguments { ["character"] = this, ["location"] = GameRoot.Current.Location }
        );
        // The things of the player are seen to when he comes back to life.
        if (player.TryGet<IEntity>("character") != this)
            DropLoot(mainInventoryOnly: false);
        OnMakeDrop?.Invoke(this);
    }

    /// <summary>
    /// Puts all its things where they can be found by whoever searches it. What it wears stays on its body as well, but only
    /// for the look of it.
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
        AddLootPart(occupied > 16 ? "loot_24" : "loot_16");
        foreach (var stack in loot)
            if (!Inventories.Add(stack).Result)
            {
                AddLootPart("loot_24");
                Inventories.Add(stack);
            }
    }

    int TakeDamage(int damage, CharacterDamageHit hit)
    {
        LastHitState = hit.HitState;
        LastHitPosition = hit.SourcePosition;
        var current = health.GetAmount().ToInt();
        var remaining = Math.Max(minHealth.GetAmount().ToInt(), current - damage);
        // Harm counts in whole points, but who has less than one left dies of it too.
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
