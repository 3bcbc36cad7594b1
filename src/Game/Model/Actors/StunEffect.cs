/*
 * A timed stun that drives the shared "stun", "default" and "busy" states of its character. Start,
 * or Init after loading, takes control; Update counts time; Stop gives control back. Several stuns
 * can overlap on the same states, so Stop releases them only when no other stun is still running.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Actors;

/// <summary>Prevents the character from acting for a duration, or until its stun state is deactivated.</summary>
public sealed class StunEffect : Effect<StunEffectDescription>, IEffectProgress
{
    readonly IStates states;
    readonly SavedFields fields;
    readonly bool isRestored;
    double elapsedTime;

    /// <summary>
    /// The duration is generated once and put in the saved fields, so a reload keeps it. The
    /// chained constructor marks the effect as restored, and this body then reverts that.
    /// </summary>
    public StunEffect(IEntity entity, StunEffectDescription description)
        : this(entity, description, new DataNode { ["time"] = description.Time.Generate(entity) }) =>
        isRestored = false;

    public StunEffect(IEntity entity, StunEffectDescription description, DataNode saved)
        : base(entity, description)
    {
        isRestored = true;
        states = entity.States();
        fields = saved;
        // The lambda lets the fields read the current time when Serialize writes them, not the
        // value at construction.
        elapsedTime = fields.Double("elapsed_time").Of(() => elapsedTime);
        TotalSeconds = fields.Double("time").Value;
    }

    /// <summary>
    /// Deactivating the stun state from elsewhere ends every running stun at once, whatever time is
    /// left.
    /// </summary>
    public override bool IsOver => elapsedTime >= TotalSeconds || !states["stun"].Activated;

    public bool HasProgress => true;

    public bool TickBased => false;

    public double Remaining => RemainingSeconds;

    public double Total => TotalSeconds;

    public double RemainingSeconds => Math.Max(TotalSeconds - elapsedTime, 0);

    public double TotalSeconds { get; }

    /// <summary>Checks whether a stun effect is running. Other stuns must not free the character before it ends.</summary>
    public static bool IsHeld(IEntity entity, StunEffect? except = null)
    {
        // Effects that are over do not count, though they may still be listed.
        foreach (var effect in entity.Effects().EffectsData)
            if (effect is StunEffect { IsOver: false } && effect != except)
                return true;
        return false;
    }

    /// <summary>The states of a restored effect are not saved, and loading resets them.</summary>
    public override void Init()
    {
        // A new effect leaves the switching to Start.
        if (!isRestored)
            return;
        states.Activate("stun");
        states.Deactivate("default");
        states.Activate("busy");
    }

    public override void Start()
    {
        // "stun" must be active or IsOver would be true at once. "cancel_action" comes before the
        // other two so that their final values are set after its handlers have run.
        states.Activate("stun");
        states.Activate("cancel_action");
        states.Deactivate("default");
        states.Activate("busy");
        (Entity as CharacterModel)?.Behaviour.Skip();
    }

    public override void Update(double dt) => elapsedTime += dt;

    public override void Stop()
    {
        // If stuns of 2 and 5 seconds start together, the first to stop returns here and the
        // second frees the character.
        if (IsHeld(Entity, except: this))
            return;
        states.Deactivate("stun");
        states.Activate("default");
        states.Deactivate("busy");
        (Entity as CharacterModel)?.Behaviour.Reset();
    }

    public override void Serialize(ISerializeWriter writer) => fields.Write(writer);
}
