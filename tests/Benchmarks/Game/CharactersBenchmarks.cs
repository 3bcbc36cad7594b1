/*
 * Measures one simulation frame for 50 characters without a scene or a running game. The class
 * acts as the game root itself, and supplies the clock, references and player that model code asks
 * for. Setup registers four systems with an engine and adds each character to each system. A frame
 * then moves the clock, updates the characters and finally updates the engine.
 */
using BenchmarkDotNet.Attributes;
using Emberhold.Client.App;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Systems;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.ModelViews;

namespace Emberhold.Benchmarks.Game;

/// <summary>
/// One frame of effects, hunger and temperature for 50 characters. Budget: 0.2 ms and no allocations.
/// </summary>
[MemoryDiagnoser]
public class CharactersBenchmarks : IGameRoot
{
    const double Frame = 1 / 60.0;

    readonly TsNow clock = new(1000, double.MaxValue);
    readonly Engine engine = new();
    readonly List<CharacterModel> characters = [];

    public References References { get; private set; } = null!;

    public ITsNow TsNow => clock;

    public DayNightState DayState => DayNightState.Day;

    public string Platform => "";

    /// <summary>
    /// Throws until setup has added the first character.
    /// </summary>
    public IEntity? Player => characters[0];

    public IEntity? Location => null;

    [GlobalSetup]
    public void SetUp()
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        // The root is set before the references load, so References is still null if it is read
        // through the root during loading.
        GameRoot.Current = this;
        References = References.LoadLocally();
        var context = new EntityContext(References, new GameManagerModelView(), clock);
        System<CharacterModel>[] systems =
        [
            new EffectSystem(),
            new ConsumableSystem(0),
            new UseDurabilitySystem(["weapon"]),
            new TemperatureSystem(new LocationDescription("forest", new DataNode { ["cold"] = true })),
        ];
        foreach (var system in systems)
            engine.Add(system);
        // One description is shared by the effects of the whole group: 50 characters with three
        // effects each make 150.
        var itch = new TickEffectDescription("itch", new DataNode { ["type"] = "tick", ["time"] = 1.0 });
        for (var i = 0; i < 50; i++)
        {
            var character = new CharacterModel($"{i}", References.Avatars["player"], context, []);
            characters.Add(character);
            character.SwitchConsumable(true);
            for (var j = 0; j < 3; j++)
                character.Effects.Add(new TickEffect(character, itch), default);
            foreach (var system in systems)
                system.Add(character);
        }
    }

    [Benchmark]
    public void Tick()
    {
        // The clock moves first, so the characters are updated with this frame's time rather than
        // the last one's.
        clock.Update(Frame);
        foreach (var character in characters)
            character.ServerUpdate(clock.Now);
        engine.Update(Frame);
    }
}
