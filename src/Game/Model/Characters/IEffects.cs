using Emberhold.Framework.Core;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Characters;

public delegate void EffectsHandler(IEffects effects);

public interface IEffectDescription : ITypedDescription
{
    /// <summary>It can be seen on the character.</summary>
    bool NeedCreateView { get; }

    /// <summary>"ignore": none is added while one of its group lasts. Otherwise each lasts by itself.</summary>
    string Stacking { get; }

    string StackGroup { get; }
}

/// <summary>Something that happens to a character for a time: a bleeding, a stun.</summary>
public interface IEffect : ITyped, IModel
{
    IEntity Entity { get; }

    IEffectDescription Description { get; }

    /// <summary>Who is to blame for what it does.</summary>
    DamageAttribution Attribution { get; }

    bool IsOver { get; }

    /// <summary>Counts only the first time.</summary>
    void ApplyAttribution(DamageAttribution attribution);

    /// <summary>Called for every effect of a character, also for those out of the save.</summary>
    void Init();

    /// <summary>Called once in the life of the effect.</summary>
    void Start();

    void Update(double dt);

    void Stop();
}

/// <summary>How much of an effect is over, for whoever shows it.</summary>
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

/// <summary>What is happening to a character.</summary>
public interface IEffects : IModel
{
    event EffectsHandler? Changed;

    /// <summary>In the order in which they came.</summary>
    IReadOnlyList<IEffect> EffectsData { get; }

    AddResult Add(IEffect effect, DamageAttribution attribution);

    void Remove(IEffect effect);
}
