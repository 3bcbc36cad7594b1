using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Client.Scene.Actors;

/// <summary>The visible side of a status effect; it lives as long as the effect.</summary>
public interface IEffectView : IDisposable;

/// <summary>Keeps a view for each of a character's status effects that asks for one.</summary>
sealed class CharacterControllerEffects : IDisposable
{
    readonly CharacterController character;
    readonly Dictionary<IEffect, IEffectView> views = [];

    public CharacterControllerEffects(CharacterController character)
    {
        this.character = character;
        var effects = character.Model.Effects;
        foreach (var effect in effects.EffectsData)
            EffectAdded(effect);
        effects.OnAdded += EffectAdded;
        effects.OnRemoved += EffectRemoved;
    }

    public void Dispose()
    {
        character.Model.Effects.OnAdded -= EffectAdded;
        character.Model.Effects.OnRemoved -= EffectRemoved;
        foreach (var view in views.Values)
            view.Dispose();
        views.Clear();
    }

    void EffectAdded(IEffect effect)
    {
        if (!effect.Description.NeedCreateView)
            return;
        var record = character.Manager.References.EffectViews.GetValueOrDefault(effect.Description.Id);
        if (record is { Type: not "" })
            views[effect] = FactoryManager.Factory.Build<IEffectView>(record.Type, record, character, effect);
    }

    void EffectRemoved(IEffect effect)
    {
        if (views.Remove(effect, out var view))
            view.Dispose();
    }
}

/// <summary>Holds the character in an animation.</summary>
sealed class StunEffectView : IEffectView
{
    readonly AnimationEffectViewDescription record;
    readonly CharacterController character;

    public StunEffectView(AnimationEffectViewDescription record, CharacterController character, IEffect _)
    {
        (this.record, this.character) = (record, character);
        if (record.RunAnimation && !character.IsDead)
            character.Model.CallAnimation(record.AnimationHash, record.AnimationIndex, record.Sound, record.Fx);
    }

    public void Dispose()
    {
        if (record is { RunAnimation: true, SetActionStopTrigger: true })
            character.AnimatorController.SetActionStopTrigger();
    }
}

/// <summary>Spurts blood on every tick.</summary>
sealed class BleedingEffectView : IEffectView
{
    readonly CharacterContainer container;
    readonly TickEffect effect;

    public BleedingEffectView(EffectViewDescription _, CharacterController character, TickEffect effect)
    {
        (container, this.effect) = (character.CharacterContainer, effect);
        effect.OnTick += ShowBlood;
    }

    public void Dispose() => effect.OnTick -= ShowBlood;

    void ShowBlood() => container.BloodSfx?.Play(container.HitTransfrom.Position, container.HitTransfrom.Position);
}

sealed class EffectViewTypes : TypeTable<IEffectView>
{
    public EffectViewTypes()
    {
        Add<StunEffectView>("stun");
        Add<BleedingEffectView>("bleeding");
    }
}
