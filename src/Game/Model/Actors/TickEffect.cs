/*
 * Effects that act on an entity over time, with a shared base for their lifecycle and damage
 * credit. TickEffect awards a reward at each interval until its count is reached or its
 * requirement fails, and StateEffect keeps the ticking but lasts as long as a state is active.
 * Start and Stop award their own rewards around the updates. The rewards receive the same
 * RewardArguments, so attribution has to be applied before Start to reach the start reward.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Actors;

public abstract class Effect<T>(IEntity entity, T description) : IEffect
    where T : EffectDescription
{
    bool isAttributed;

    public IEntity Entity => entity;

    public T Description => description;

    IEffectDescription IEffect.Description => description;

    public string Type => description.Type;

    public DamageAttribution Attribution { get; private set; }

    public abstract bool IsOver { get; }

    /// <summary>Arguments that name the effect and credit the damage of its rewards to its source.</summary>
    protected Arguments RewardArguments { get; } = new() { [DamageArguments.Effect] = description.Id };

    public void ApplyAttribution(DamageAttribution attribution)
    {
        // The first attribution wins and later calls are ignored, even if the first was not worth
        // writing to the arguments.
        if (isAttributed)
            return;
        isAttributed = true;
        Attribution = attribution;
        if (DamageAttributionPayload.ShouldWrite(attribution))
            RewardArguments[DamageArguments.Key] = attribution;
    }

    public virtual void Init() { }

    public abstract void Start();

    public abstract void Update(double dt);

    public abstract void Stop();

    public abstract void Serialize(ISerializeWriter writer);
}

public class TickEffect : Effect<TickEffectDescription>, IEffectProgress
{
    readonly SavedFields fields;
    int ticks;
    double elapsedTime;

    /// <summary>
    /// A new effect is one restored from empty data, so both paths share the constructor below.
    /// </summary>
    public TickEffect(IEntity entity, TickEffectDescription description)
        : this(entity, description, EmptyRaw.Default) { }

    public TickEffect(IEntity entity, TickEffectDescription description, DataNode saved)
        : base(entity, description)
    {
        fields = saved;
        // The lambdas give the fields access to the live counters, which is how Serialize can save
        // current values by only calling Write.
        elapsedTime = fields.Double("elapsed_time").Of(() => elapsedTime);
        ticks = fields.Int("ticks").Of(() => ticks);
    }

    public event Action? OnTick;

    public override bool IsOver => ticks >= Description.Ticks;

    public virtual bool HasProgress => true;

    public bool TickBased => true;

    public double Remaining => Math.Max(Description.Ticks - ticks, 0);

    public double Total => Description.Ticks;

    /// <summary>
    /// Whole intervals still needed, less the time already spent in the current one. With Time 2,
    /// TicksInc 3, 7 ticks remaining and 0.5 seconds elapsed, that is 2 * 3 - 0.5 = 5.5. An
    /// increment below 1 never reaches the count, so no time can be given and the result is 0.
    /// </summary>
    public double RemainingSeconds =>
        Description.TicksInc < 1
            ? 0
            : Math.Max(Description.Time * Math.Ceiling(Remaining / Description.TicksInc) - elapsedTime, 0);

    /// <summary>
    /// The cast avoids integer division: 10 ticks in steps of 4 at 2 seconds give 5 seconds, not 4.
    /// </summary>
    public double TotalSeconds =>
        Description.TicksInc < 1 ? 0 : Description.Time * ((double)Description.Ticks / Description.TicksInc);

    public override void Start() => Description.StartReward.Award(Entity, RewardArguments);

    public override void Stop() => Description.StopReward.Award(Entity, RewardArguments);

    public override void Update(double dt)
    {
        // Leftover time carries over, and a long frame catches up: with Time 1, a dt of 2.5 awards
        // two ticks and keeps 0.5.
        elapsedTime += dt;
        // Checked between ticks too: while a staunched wound counted as bleeding, a new one would be ignored.
        while (Continues() && elapsedTime >= Description.Time)
        {
            // Counted first, or a reward that throws would repeat every frame.
            elapsedTime -= Description.Time;
            ticks += Description.TicksInc;
            // Awarded before OnTick, so listeners see the new count and the reward already
            // applied.
            Description.TickReward.Award(Entity, RewardArguments);
            OnTick?.Invoke();
            // A zero interval with uncounted ticks would loop forever.
            if (Description is { Time: <= 0, TicksInc: <= 0 })
                return;
        }
    }

    public override void Serialize(ISerializeWriter writer) => fields.Write(writer);

    bool Continues()
    {
        // A failed requirement ends the effect by jumping to the full count, which makes IsOver
        // true and Remaining 0. The requirement is not checked again after that.
        if (ticks < Description.Ticks && !Description.ContinueRequirement.Check(Entity))
            ticks = Description.Ticks;
        return ticks < Description.Ticks;
    }
}

public sealed class StateEffect : TickEffect
{
    readonly IState state;

    public StateEffect(IEntity entity, StateEffectDescription description)
        : this(entity, description, EmptyRaw.Default) { }

    /// <summary>
    /// The state is looked up once, so the entity must already have it when the effect is created.
    /// </summary>
    public StateEffect(IEntity entity, StateEffectDescription description, DataNode saved)
        : base(entity, description, saved) => state = entity.States()[description.StateId];

    /// <summary>
    /// Replaces the tick count as the end condition. Tick rewards still stop at the count, but the
    /// effect stays until the state is deactivated. Nothing in this class activates the state.
    /// </summary>
    public override bool IsOver => !state.Activated;

    public override bool HasProgress => false;
}

sealed class EffectTypes : TypeTable<IEffect, IEffectDescription>
{
    public EffectTypes()
    {
        Add<TickEffect>("tick");
        Add<StateEffect, StateEffectDescription>("state");
        Add<StunEffect>("stun");
    }
}
