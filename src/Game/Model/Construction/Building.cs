using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Construction;

public delegate void BuildingHandler(IBuilding building);

public delegate void BuildingBrokenStateHandler(IBuilding building, bool isBroken);

/// <summary>A placed floor, wall or piece of furniture. Its id is that of the description it was created from.</summary>
public interface IBuilding : IEntity, ILocationObject
{
    event BuildingHandler? Changed;

    /// <summary>Raised before <see cref="Changed"/> when the structure breaks or is repaired.</summary>
    event BuildingBrokenStateHandler? BrokenStateChanged;

    /// <summary>Raised after a blow that leaves the structure standing.</summary>
    event BuildingHandler? Damaged;

    /// <summary>The grid column; for furniture, the smallest one of its footprint.</summary>
    int X { get; }

    int Y { get; }

    /// <summary>Not saved: a loaded structure has full health, even if it is broken.</summary>
    int Health { get; }

    bool IsBroken { get; }

    /// <summary>Damage of a burning charge. Fuses are not saved, so a structure that it will break is saved as broken.</summary>
    int PendingDamage { get; set; }

    /// <summary>Whether it is broken, or will be as soon as the charge on it explodes.</summary>
    bool IsDoomed { get; }

    /// <summary>The current furniture record or grade record.</summary>
    BuildingDescription Description { get; }

    /// <summary>Does not update the grids; use <see cref="BuilderModel"/> to move a structure.</summary>
    void SetPosition(int x, int y);

    void SetUId(string uid);

    /// <param name="awardSiegeReward">True if the attacker is the local player.</param>
    void DamageBuilding(IEntity player, IEntity location, int amount, bool awardSiegeReward);

    void Repair();

    bool FindDestructTool(
        CharacterModel character,
        [NotNullWhen(true)] out IInventoryStack? stack,
        [NotNullWhen(true)] out IInventoryCell? cell
    );
}

public abstract class Building : LocationEntity, IBuilding
{
    readonly BoolProperty isBroken;

    protected Building(string id, EntityContext context, DataNode saved)
        : base(id, context, saved)
    {
        Saved.Order("rotation");
        X = Saved.Int("x").Of(() => X);
        Y = Saved.Int("y").Of(() => Y);
        // The scene supplies these three while it shows the structure.
        AddProperty("position", new ActualProperty<Vector3>(default));
        AddProperty("use_point", new ActualProperty<Vector3>(default));
        AddProperty("bounds", new ActualProperty<Bounds>(default));
        AddProperty(PropertyKeys.IsBombed, new BoolProperty(false));
        var wasBroken = Saved.Bool("broken").Optional().Of(() => IsDoomed);
        isBroken = AddProperty("is_broken", new BoolProperty(wasBroken));
    }

    public event BuildingHandler? Changed;

    public event BuildingBrokenStateHandler? BrokenStateChanged;

    public event BuildingHandler? Damaged;

    public int PendingDamage { get; set; }

    public bool IsDoomed => IsBroken || (PendingDamage > 0 && PendingDamage >= Health);

    public int X { get; private set; }

    public int Y { get; private set; }

    public int Health { get; private set; }

    public bool IsBroken => isBroken.Value;

    public abstract BuildingDescription Description { get; }

    public void SetPosition(int x, int y)
    {
        (X, Y) = (x, y);
        CallChanged();
    }

    public virtual void DamageBuilding(IEntity player, IEntity location, int amount, bool awardSiegeReward)
    {
        // Two attackers can hit in the same tick; the rewards must not be awarded twice.
        if (IsBroken)
            return;
        Health = Math.Max(Health - amount, 0);
        if (Health > 0)
        {
            Damaged?.Invoke(this);
            return;
        }
        var arguments = new Arguments { ["player"] = player, ["location"] = location };
        if (awardSiegeReward)
            Description.SiegeReward.Award(this, arguments);
        Description.BrokeReward.Award(this, arguments);
        SetBroken(true);
    }

    public void Repair()
    {
        SetMaxHealth();
        SetBroken(false);
    }

    public bool FindDestructTool(
        CharacterModel character,
        [NotNullWhen(true)] out IInventoryStack? stack,
        [NotNullWhen(true)] out IInventoryCell? cell
    ) => DestructToolSearch.Find(Description.DestructTools, character, out stack, out cell);

    protected void SetMaxHealth() => Health = Description.Health;

    protected void CallChanged() => Changed?.Invoke(this);

    void SetBroken(bool value)
    {
        isBroken.Value = value;
        BrokenStateChanged?.Invoke(this, value);
        CallChanged();
    }
}
