using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Tests;

/// <summary>
/// A game root with test-supplied static data, a manual clock, and a player that has only the "loot" and
/// "weight_reward" random generators.
/// </summary>
public sealed class TestGame : IGameRoot, IDisposable
{
    readonly List<string> reports = [];

    /// <param name="families">Static data as JSON; omitted families are empty.</param>
    /// <param name="types">Additional test-only type tables.</param>
    public TestGame(string families = "{}", params ReadOnlySpan<TypeTable> types)
    {
        GameContent.RegisterTypes();
        FactoryManager.Factory = FactoryManager.Factory.With([new TestRewardTypes(), new TestPriceTypes(), .. types]);
        GameRoot.Current = this;
        var document = JsonReader.ReadNode(families);
        document["randoms"] = JsonReader.ReadNode(
            """{"loot": {"type": "sin"}, "weight_reward": {"type": "sin"}, "loot_prefabs": {"type": "sin"}, "map_events": {"type": "sin"}}"""
        );
        foreach (var key in References.Keys.Where(document.ContainsKey))
        foreach (var family in References.Families[key])
            family.Load(family.NodeIn(document));
        Timers = new Timers(TsNow);
        Context = new EntityContext(References, new GameManagerModelView(), TsNow) { Timers = Timers };
        Player = new TestEntity("player", Context);
        Player.Add(
            "randoms",
            new RandomModels(
                References.RandomModelsDescription,
                JsonReader.ReadNode("""{"loot": 1, "weight_reward": 1}""")
            )
        );
        Context.Player = Player;
        Log.Written += RecordError;
    }

    public References References { get; } = new();

    public TsNow Clock { get; } = new(1000, int.MaxValue);

    public ITsNow TsNow => Clock;

    public Timers Timers { get; }

    public DayNightState DayState { get; set; }

    public string Platform => "android";

    public EntityContext Context { get; }

    public TestEntity Player { get; }

    public IEntity? Location { get; set; }

    public GlobalMapModel? GlobalMap { get; set; }

    public AnalyticsManager? AnalyticsManager { get; set; }

    IEntity? IGameRoot.Player => Context.Player;

    /// <summary>Returns and clears the errors reported so far.</summary>
    public List<string> TakeReports()
    {
        var taken = reports.ToList();
        reports.Clear();
        return taken;
    }

    public void Dispose() => Log.Written -= RecordError;

    void RecordError(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            reports.Add(text);
    }
}

/// <summary>
/// An entity with test-supplied properties that records the calls of the "note" reward and the "coins" price.
/// </summary>
public class TestEntity(string id, EntityContext context) : Entity(id, context)
{
    readonly List<string> notes = [];

    public void Note(string text) => notes.Add(text);

    /// <summary>Returns and clears the recorded notes.</summary>
    public string TakeNotes()
    {
        var taken = string.Join(' ', notes);
        notes.Clear();
        return taken;
    }

    public T Add<T>(string key, T part)
        where T : class, IModel => AddProperty(key, part);

    public T Exchange<T>(string key, T part)
        where T : class, IModel => ExchangeProperty(key, part);

    public override void Serialize(ISerializeWriter writer) => writer.WriteValue(Id);
}

/// <summary>Records its "text" on the entity; throws if the text is empty.</summary>
public sealed class TestReward(DataNode node) : Reward(node)
{
    readonly string text = node.GetString("text");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        if (text == "")
            throw new NotSupportedException("nothing to note");
        ((TestEntity)entity).Note(text);
        return EmptyResult();
    }
}

public sealed class TestRewardTypes : TypeTable<IReward>
{
    public TestRewardTypes() => Add<TestReward>("note");
}

/// <summary>Affordable unless the "poor" argument is true.</summary>
public sealed class TestPrice(DataNode node) : Price(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => !arguments.GetBool("poor");

    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        ((TestEntity)entity).Note("paid");
        return () => ((TestEntity)entity).Note("got back");
    }
}

public sealed class TestPriceTypes : TypeTable<IPrice>
{
    public TestPriceTypes() => Add<TestPrice>("coins");
}
