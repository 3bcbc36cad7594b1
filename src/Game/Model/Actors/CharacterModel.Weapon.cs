using Emberhold.Game.Core;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actors;

// Weapons and equipment.
public sealed partial class CharacterModel
{
    /// <summary>Raised when the unarmed weapon changes. The argument is true to skip the draw delay.</summary>
    public event Action<bool>? WeaponSwitched;

    /// <summary>The cells of <see cref="Equip"/> by their tags.</summary>
    public OrderedDictionary<string, TagInventoryCell> TaggedEquip { get; } = [];

    public TagInventoryCell? WeaponCell => TaggedEquip.GetValueOrDefault("weapon");

    public WeaponInventoryStack? WeaponStack => WeaponCell?.Stack as WeaponInventoryStack;

    /// <summary>The equipped weapon, or the unarmed weapon if none is equipped or it is broken.</summary>
    public WeaponDescription Weapon
    {
        get
        {
            switch (WeaponCell?.Stack)
            {
                case null or IDurabilityInventoryStack { Durability: <= 0 }:
                    return CurrentDefaultWeaponDescription;
                case IDurabilityInventoryStack stack:
                    return Context.References.Items.Get<WeaponItemDescription>(stack.Id).WeaponDescription;
                case var stack:
                    AnalyticsService.TrackClientError(
                        $"CharacterModel get weapon: '{stack.Id}' is not IDurabilityInventoryStack"
                    );
                    return CurrentDefaultWeaponDescription;
            }
        }
    }

    /// <summary>The avatar's unarmed weapon.</summary>
    public WeaponDescription DefaultWeaponDescription { get; }

    public WeaponDescription CurrentDefaultWeaponDescription { get; private set; }

    public ToolDescription DefaultToolDescription { get; }

    /// <summary>Game time at which the next attack is allowed.</summary>
    public double NextAttackTs { get; set; }

    /// <summary>The number of attacks since the last weapon change.</summary>
    public int CountHit { get; private set; }

    /// <summary>Returns the reach of the current weapon in metres.</summary>
    public float GetAttackRange() => Context.References.WeaponStatAmounts["attack_range"].Generate(Weapon, WeaponStack);

    /// <summary>Returns the reach of the current weapon in metres, as far as the target allows it.</summary>
    public float GetAttackRange(ILocationObject target) =>
        target is CharacterModel character
            ? Math.Min(GetAttackRange(), character.AvatarDescription.MaxAttackRange)
            : GetAttackRange();

    public void AddAttackCount() => CountHit++;

    public void ClearAttackCount() => CountHit = 0;

    public void SwitchDefaultWeapon(string weaponId, bool urgent)
    {
        CurrentDefaultWeaponDescription = Context.References.Weapons[weaponId];
        CallWeaponSwitched(urgent);
    }

    public void CallWeaponSwitched(bool urgent) => WeaponSwitched?.Invoke(urgent);

    void UpdateTaggedEquip()
    {
        TaggedEquip.Clear();
        foreach (var cell in Equip.Cells.OfType<TagInventoryCell>())
            TaggedEquip[cell.Tag] = cell;
    }
}
