using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Systems;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.ModelViews;

namespace Emberhold.Client.App.Play;

/// <summary>The tick engine's systems for one visit to a location, in the order they run.</summary>
sealed class BattleSystems
{
    const int StarvationDamage = 4;

    readonly IEngine engine;
    readonly LocationModel location;
    readonly EffectSystem effects = new();
    readonly UseDurabilitySystem useDurability = new(["weapon"]);
    readonly ConsumableSystem consumables = new(StarvationDamage);
    readonly TemperatureSystem temperature;
    readonly AiSystem ai;
    readonly LocationActionsSystem actions = new();
    readonly LocationEventSystem events;
    readonly List<ISystem> all;

    public BattleSystems(GameManager manager, BattleContext context)
    {
        engine = manager.Engine;
        location = context.LocationModel;
        temperature = new TemperatureSystem(location.Description);
        ai = new AiSystem(context);
        events = new LocationEventSystem(context);
        var seconds = new SecondsRateSystem(manager.TsNow);
        seconds.Add(manager.ModelView.SecondsRate);
        all = [effects, useDurability, ai, consumables, events, temperature, actions, seconds, new TimerSystem()];
        foreach (var system in all)
            engine.Add(system);
    }

    /// <param name="hasNeeds">Whether hunger, thirst and cold apply in this location.</param>
    public void AddPlayer(CharacterModel character, bool hasNeeds)
    {
        if (hasNeeds)
        {
            consumables.Add(character);
            temperature.Add(character);
        }
        effects.Add(character);
        useDurability.Add(character);
        ai.Add(character);
    }

    /// <summary>Adds a character other than the player. Corpses join no system.</summary>
    public void Register(CharacterModel character)
    {
        if (character.IsDead)
            return;
        character.Behaviour.Reset();
        ai.Add(character);
        useDurability.Add(character);
        effects.Add(character);
        temperature.Add(character);
    }

    public void Unregister(CharacterModel character)
    {
        character.Behaviour.Reset();
        ai.Remove(character);
        useDurability.Remove(character);
        effects.Remove(character);
        temperature.Remove(character);
    }

    public void StartActions() => actions.Add(location);

    /// <summary>Stops the world around a dead player. Actions keep running, because they carry out leaving.</summary>
    public void StopOnPlayerDeath()
    {
        engine.Remove(effects);
        engine.Remove(events);
    }

    /// <summary>Removes all systems from the engine and resets the characters for the next visit.</summary>
    public void Detach(IEnumerable<CharacterModel> characters)
    {
        foreach (var system in all)
            engine.Remove(system);
        foreach (var character in characters)
            character.EndVisit();
    }
}
