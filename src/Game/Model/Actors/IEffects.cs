using Emberhold.Framework.Core;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors;

public delegate void EffectsHandler(IEffects effects);

public interface IEffectDescription : ITypedDescription
{
    /// <summary>True if the effect has a visual on the character.</summary>
    bool NeedCreateView { get; }

    /// <summary>
    /// With "ignore", the effect is not added while another of its group is active. Otherwise instances run
    /// independently.
    /// </summary>
    string Stacking { get; }

    string StackGroup { get; }
}

/// <summary>A temporary status effect, such as bleeding or stun.</summary>
public interface IEffect : ITyped, IModel
{
    IEntity Entity { get; }

    IEffectDescription Description { get; }

    /// <summary>The source credited with the effect's damage.</summary>
    DamageAttribution Attribution { get; }

    bool IsOver { get; }

    /// <summary>Only the first call has an effect.</summary>
    void ApplyAttribution(DamageAttribution attribution);

    /// <summary>Called for both new and loaded effects.</summary>
    void Init();

    /// <summary>Called once, when the effect is first applied.</summary>
    void Start();

    void Update(double dt);

    void Stop();
}

/// <summary>Progress of an effect, for the HUD.</summary>
public interface IEffectProgress
{
    bool HasProgress { get; }

    /// <summary><see cref="Remaining"/> and <see cref="Total"/> count ticks, not seconds.</summary>
    bool TickBased { get; }

    double Remaining { get; }

    double Total { get; }

    double RemainingSeconds { get; }

    double TotalSeconds { get; }
}

public enum AddOutcome
{
    Ignored,
    Applied,
}

public readonly record struct AddResult(AddOutcome Outcome, IEffect? Effect)
{
    public static readonly AddResult Ignored = new(AddOutcome.Ignored, null);

    public static AddResult Applied(IEffect effect) => new(AddOutcome.Applied, effect);
}

/// <summary>The status effects on a character.</summary>
public interface IEffects : IModel
{
    event EffectsHandler? Changed;

    /// <summary>In the order they were added.</summary>
    IReadOnlyList<IEffect> EffectsData { get; }

    AddResult Add(IEffect effect, DamageAttribution attribution);

    void Remove(IEffect effect);
}
