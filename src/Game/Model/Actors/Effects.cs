/*
 * Keeps the running effects of an entity and moves them through their life. The constructor
 * rebuilds saved effects without starting them, and Init must follow to initialize them; Add
 * attributes, initializes and starts a new one. Update steps the list, then sends finished effects
 * through Remove, which stops them and raises the events. Serialize writes the same layout that
 * the constructor reads.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors;

public sealed class Effects : IEffects
{
    readonly List<IEffect> effects = [];
    /// <summary>
    /// Scratch list that Update fills and clears, kept as a field to avoid allocating one per
    /// frame.
    /// </summary>
    readonly List<IEffect> finished = [];

    // Saved effects missing from the static data. Written back unchanged in case the data returns.
    readonly List<DataNode> unknown = [];

    public Effects(IEntity entity, Descriptions<IEffectDescription> descriptions, DataNode saved)
    {
        foreach (var entry in saved.GetNodeList("effects"))
        {
            var id = entry.GetString("id");
            if (!descriptions.TryGetValue(id, out var description))
            {
                AnalyticsService.TrackClientError($"Effects: effect with id '{id}' not found.");
                unknown.Add(entry);
                continue;
            }
            var effect = FactoryManager.Factory.Build<IEffect>(
                description.Type,
                entity,
                description,
                entry.TryGetNode("effect")
            );
            // Only the first attribution counts, so the saved one is applied before anything else
            // can set it.
            effect.ApplyAttribution(DamageAttributionPayload.Read(entry.TryGetNode(DamageAttributionPayload.NodeKey)));
            effects.Add(effect);
        }
    }

    public event EffectsHandler? Changed;

    public event Action<IEffect>? OnAdded;

    public event Action<IEffect>? OnRemoved;

    public IReadOnlyList<IEffect> EffectsData => effects;

    public void Init()
    {
        // Loops over a copy because an effect's Init may add or remove effects, which would break
        // enumeration of the live list. Effects added meanwhile are initialized by Add, not here.
        foreach (var effect in effects.ToArray())
            effect.Init();
    }

    /// <summary>Whether a running effect keeps one of this kind from being added.</summary>
    public bool Excludes(IEffectDescription description) =>
        description.Stacking == EffectDescription.IgnoreStacking && HasGroup(description.StackGroup);

    public AddResult Add(IEffect effect, DamageAttribution attribution)
    {
        if (Excludes(effect.Description))
            return AddResult.Ignored;
        // Attribution comes first so that Init and Start can already read it. The effect is also
        // listed by then, so a nested Add sees its group as taken.
        effect.ApplyAttribution(attribution);
        effects.Add(effect);
        effect.Init();
        effect.Start();
        OnAdded?.Invoke(effect);
        Changed?.Invoke(this);
        return AddResult.Applied(effect);
    }

    public void Remove(IEffect effect)
    {
        // The effect leaves the list and the events fire even if Stop throws; the exception still
        // reaches the caller, which in Update is Guard.
        try
        {
            effect.Stop();
        }
        finally
        {
            effects.Remove(effect);
            OnRemoved?.Invoke(effect);
            Changed?.Invoke(this);
        }
    }

    /// <summary>Advances all effects and removes finished ones. An exception ends only that effect's step.</summary>
    public void Update(double dt)
    {
        // Iterate by index: an effect can remove others, or add new ones that must not be updated this frame.
        var count = effects.Count;
        // With three effects, one added during the loop waits for the next frame, while a removal
        // lowers the bound to two.
        for (var i = 0; i < Math.Min(count, effects.Count); i++)
        {
            var effect = effects[i];
            Guard(effect, dt, static (effect, dt) => effect.Update(dt));
            // Checked even when the step threw, so a failing effect that is over still gets
            // removed.
            if (effect.IsOver)
                finished.Add(effect);
        }
        // Another effect's Stop may already have removed this one; without the check it would be
        // stopped twice.
        foreach (var effect in finished)
            if (effects.Contains(effect))
                Guard(effect, this, static (effect, effects) => effects.Remove(effect));
        finished.Clear();
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKey("effects").WriteArrayStart();
        foreach (var effect in effects)
        {
            writer.WriteDictionaryStart();
            writer.WriteKeyValue("id", effect.Description.Id);
            writer.WriteKeyValue("effect", effect);
            if (DamageAttributionPayload.ShouldWrite(effect.Attribution))
                DamageAttributionPayload.Write(writer.WriteKey(DamageAttributionPayload.NodeKey), effect.Attribution);
            writer.WriteDictionaryEnd();
        }
        foreach (var entry in unknown)
            writer.WriteDict(entry);
        writer.WriteArrayEnd();
        writer.WriteDictionaryEnd();
    }

    static void Guard<T>(IEffect effect, T argument, Action<IEffect, T> step)
    {
        try
        {
            step(effect, argument);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
        }
    }

    /// <summary>
    /// Effects that are over but still listed do not count, so a replacement can be added before
    /// Update clears them out.
    /// </summary>
    bool HasGroup(string group)
    {
        foreach (var effect in effects)
            if (!effect.IsOver && effect.Description.StackGroup == group)
                return true;
        return false;
    }
}
