/*
 * Checks how location objects save themselves, notify their components, and pick resolvers and
 * checkers from their descriptions. One recording class plays resolver, checker and component, and
 * is registered under the type "test" in three type tables, so the JSON content builds it wherever
 * it names that type. Its calls go into a static list, which the tests read and empty through
 * TakeNotes. Expected strings therefore show both which calls were made and their order.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations.Objects;

public sealed class LocationObjectTests : IDisposable
{
    /// <summary>Records its calls. Its check fails if the record has a "reason".</summary>
    public sealed class RecordingStub(string id, DataNode node)
        : TypedDescription(id, node),
            ILocationActionResolver,
            ILocationObjectChecker,
            IObjectComponent
    {
        /// <summary>
        /// An absent "reason" is compared as an empty string in Check, so records without one pass.
        /// </summary>
        readonly string reason = node.GetString("reason");

        public bool CreateController => false;

        public string ControllerType => "";

        /// <summary>
        /// The note is written before the outcome is known, so a failed check leaves a trace such
        /// as "sit?" too.
        /// </summary>
        public bool Check(BattleContext context, ILocationObject owner, ILocationObject? target, IReasoner reasoner)
        {
            Note($"{Id}?");
            if (reason != "")
                reasoner.AddReason(1, reason);
            return reason == "";
        }

        /// <summary>
        /// Written as owner, resolver id and target, so "hero:sleep:0" means that hero used object
        /// 0 through "sleep".
        /// </summary>
        public void Resolve(BattleContext context, ILocationObject owner, ILocationObject? target) =>
            Note($"{owner.UId}:{Id}:{target?.UId}");

        public void SetData(IEntity location, LocationObjectModel locationObject) => Note($"+{locationObject.UId}");

        public void ClearData(IEntity location, LocationObjectModel locationObject) => Note($"-{locationObject.UId}");

        static void Note(string text) => notes.Add(text);
    }

    /// <summary>
    /// Static because the instances are built from descriptions inside the game, where a test holds
    /// no reference to them. It outlives a single test, so the constructor empties it.
    /// </summary>
    static readonly List<string> notes = [];

    /// <summary>
    /// The three tables map the same type name to the same class, but each serves a different
    /// interface, so a record's section decides which role the instance plays.
    /// </summary>
    sealed class Resolvers : TypeTable<ILocationActionResolver>
    {
        public Resolvers() => Add<RecordingStub>("test");
    }

    sealed class Checkers : TypeTable<ILocationObjectChecker>
    {
        public Checkers() => Add<RecordingStub>("test");
    }

    sealed class Components : TypeTable<IObjectComponent>
    {
        public Components() => Add<RecordingStub>("test");
    }

    /// <summary>
    /// The "sit" and "taken" records carry a reason and so fail their checks, while the others
    /// pass. The "enter" list begins with "nothing", an id with no resolver record, and the bed has
    /// no "exit" list at all.
    /// </summary>
    readonly TestGame game = new(
        """
        {
            "locations": {"field": {}},
            "location_object_components": {"lock": {"type": "test"}},
            "location_object_checkers": {"free": {"type": "test"}, "taken": {"type": "test", "reason": "taken"}},
            "location_object_action_resolvers": {
                "sit": {"type": "test", "reason": "wet"}, "sleep": {"type": "test"}, "leave": {"type": "test"}
            },
            "location_objects": {
                "bed": {
                    "type": "lying", "components": {"door": "lock"}, "use": ["sit", "sleep", "leave"],
                    "enter": ["nothing", "sleep"], "use_select_checkers": ["free"],
                    "attack_select_checkers": ["free", "taken", "free"]
                },
                "snare": {"model_type": "trap_model"},
                "gate": {"model_type": "locked_trigger_door"}
            }
        }
        """,
        new Resolvers(),
        new Checkers(),
        new Components()
    );

    readonly BattleContext context;

    public LocationObjectTests()
    {
        var player = new Player("player", game.Context, []);
        game.Context.Player = player;
        context = new BattleContext(player, new LocationModel("field", game.Context, []));
        // xUnit creates a new instance of the class for each test, so this drops whatever an
        // earlier test left in the shared list.
        notes.Clear();
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Emptying the list on reading makes each assertion cover just the calls since the previous
    /// one. Tests also call it without using the result, to discard notes from their setup.
    /// </summary>
    static string TakeNotes()
    {
        var text = string.Join(' ', notes);
        notes.Clear();
        return text;
    }

    LocationObjects Load(string saved) => new(game.Player, game.Context, JsonReader.ReadNode(saved));

    [Theory]
    [InlineData(
        "snare",
        """{"position":[1,2,3],"rotation":[0,90,0],"trigger_id":"t","trap_id":"spikes","collider":[1,2],"effect":[3,4]}"""
    )]
    [InlineData("gate", """{"position":[1,2,3],"rotation":[0,0,0],"trigger_id":"t","roof_id":"r","price_id":"toll"}""")]
    public void ObjectSurvivesSaveRoundTrip(string kind, string item)
    {
        // Text replacement avoids escaping the JSON braces. The comparison is on exact text, so
        // the order of keys and the number format matter as well as the values.
        var saved = """{"index":5,"items":{"4":{"description_id":"KIND","item":ITEM}}}"""
            .Replace("KIND", kind)
            .Replace("ITEM", item);
        var objects = Load(saved);
        Assert.Equal(saved, objects.ToSavedText());
        // Neither kind is described as plainly lying, yet both must load as a class derived from
        // LyingObjectModel, with bounds centred on the saved position.
        Assert.Equal(new Vector3(1, 2, 3), ((LyingObjectModel)objects.GetItem("4")!).Bounds.Center);
    }

    [Fact]
    public void ComponentsAreNotifiedOnAddAndRemove()
    {
        var objects = Load("{}");
        objects.AddItem("bed");
        objects.AddItem("bed");
        objects.RemoveItem("0");
        // Ids are handed out from 0 upwards. Removing object 0 notifies its component alone and
        // leaves object 1 untouched.
        Assert.Equal("+0 +1 -0", TakeNotes());
    }

    [Fact]
    public void FirstPassingResolverRuns()
    {
        var objects = context.LocationModel.LocationObjects;
        var bed = objects.GetItem(objects.AddItem("bed")!)!;
        var hero = new SimpleLocationObject("bed") { UId = "hero" };
        // Adding the bed has already noted "+0", which is not part of what follows.
        TakeNotes();

        Assert.True(bed.Events.CallUse(hero));
        // "sit" is asked and refuses, "sleep" passes and runs, and "leave" is not even asked. The
        // object that uses the bed is passed as owner and the bed as target.
        Assert.Equal("sit? sleep? hero:sleep:0", TakeNotes());
        bed.Events.CallExit(hero);
        // An unknown resolver id is logged and stops the search.
        bed.Events.CallEnter(hero);
        // The exit call adds no note or report. On enter, "nothing" produces the single report,
        // and "sleep" behind it is not tried although it would pass.
        Assert.Equal(("", 1), (TakeNotes(), game.TakeReports().Count));

        Assert.True(bed.CheckToSelect(context, hero));
        Assert.False(bed.CheckToAttack(context, hero));
        // Selecting asks "free" once. Attacking asks "free" and then "taken", whose failure ends
        // the search, so the third entry is not reached.
        Assert.Equal("free? free? taken?", TakeNotes());

        // Removal must also detach the object from its events: a later use returns false and
        // reaches no resolver. The "-0" note of the removal itself is discarded first.
        objects.RemoveItem(bed);
        TakeNotes();
        Assert.False(bed.Events.CallUse(hero));
        Assert.Equal("", TakeNotes());
    }
}
