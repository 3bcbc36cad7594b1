/*
 * Checks the rules of single models and services without sending anything between peers. Most
 * tests take an entity or a description from the fixture, set its clock where time matters, and
 * compare the outcome with fixed numbers. The resource steps and the timers depend on that clock,
 * while the last test drives an Engine of its own through small systems that run a callback.
 */
using Emberhold.Framework.Core;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Models;
using Emberhold.Replication.Registry;
using Emberhold.Replication.StaticData;
using Xunit;

namespace Emberhold.Replication.Tests;

public sealed class ModelTests
{
    readonly Fixture fixture = new();

    /// <param name="steps">"time=amount" writes; "time?amount" expects.</param>
    [Theory]
    [InlineData("health", "0=250 0?100 0=-5 0?-5")]
    [InlineData("energy", "0=10 1000=7 150000?9 180999?9 181000?10 900000?10")]
    [InlineData("energy", "0=10 500000=3 1000?3 559999?3 560000?4")]
    [InlineData("daily", "1500=4 1999?4 2000?0")]
    public void ResourcesFollowTheClock(string id, string steps)
    {
        var resource = fixture.NewEntity().Get<IModels<IResource>>("amounts")[id];
        // A handler that reads the amount must not recurse.
        resource.AmountChanged += (sender, _, _) => _ = sender.Amount;
        // Steps share one resource, so their order counts. Energy set to 7 at 1000 has gained
        // 149000 / 60000 = 2 whole steps by 150000 and reads 9; the third arrives at 181000 and
        // reaches the maximum of 10. Turning the clock back to 1000 after a write at 500000 takes
        // nothing away. "daily" written at 1500 is gone at 2000, where its period of 1000 ends.
        // Health is cut to 100 from above, but -5 stays.
        foreach (var step in steps.Split(' '))
        {
            // Splits on either sign: the first number is the time, the second the amount. Which
            // sign it was is tested separately below.
            var numbers = Array.ConvertAll(step.Split('=', '?'), long.Parse);
            fixture.Clock.Set(numbers[0]);
            if (step.Contains('='))
                resource.Amount = numbers[1];
            else
                Assert.Equal(numbers[1], resource.Amount);
        }
    }

    [Fact]
    public void FamilyRegisteredInCodeIsBuiltOnce()
    {
        var references = new RegisterReferences(fixture.Context.Factories, new Types(), "1");
        references.Register(
            new StaticRawReference<StateDescription>("states", Fixture.Json("""{"lit": {"default_value": true}}"""))
        );

        var states = references.Get<StateDescription>("states");

        Assert.Equal(new StateDescription("lit", true), states["lit"]);
        // The lookup without a type must return the object built by the typed one, not a second
        // copy.
        Assert.Same(states, references.Get("states"));
    }

    [Fact]
    public void RandomSequenceIsFixed()
    {
        var random = fixture.NewEntity().Get<IRandom>("loot");

        double[] draws = [random.Next(), random.Next(), random.Next(), random.Next()];

        // The seed's bounds are both 1, so the draws are fixed. Comparing the first and the fourth
        // also catches a change in how the state moves on between draws.
        Assert.Equal((0.6424560546875, 0.191680908203125), (draws[0], draws[3]));
    }

    /// <summary>
    /// An empty description passes the entity. A new entity fails "alive", so "or" passes through
    /// its "lite" branch, while "and" fails on "clan" although its empty filter passes.
    /// </summary>
    [Theory]
    [InlineData("{}", true)]
    [InlineData("""{"type": "alive"}""", false)]
    [InlineData("""{"type": "or", "filters": [{"type": "alive"}, {"type": "entity", "entity": "lite"}]}""", true)]
    [InlineData("""{"type": "and", "filters": [{}, {"type": "entity", "entity": "clan"}]}""", false)]
    public void FiltersEntities(string filter, bool passes) =>
        Assert.Equal(passes, fixture.Build<IEntityFilterDescription>(filter).Filter(fixture.NewEntity()));

    [Fact]
    public void ReaderAppliesWhatTheWriterWrote()
    {
        // One text serves as both writers and readers, so the keys "hp" and "lv" match the written
        // parts to the fields that take them.
        const string Parts = """{"hp": {"type": "health", "field": "h"}, "lv": {"type": "long", "field": "level"}}""";
        var (source, target) = (fixture.NewEntity(), fixture.NewEntity());
        source.Get<ILong>("level").Value = 12;
        target.Get<IResource>("h").Amount = 7;

        var value = fixture.Build<IEntityWriter>($$"""{"type": "composite", "writers": {{Parts}}}""").Write(source);
        fixture.Build<IEntityReader>($$"""{"type": "composite", "readers": {{Parts}}}""").Read(target, value);

        // "level" takes the source's 12. "h" was not set on the source, and the target keeps its
        // own 7.
        Assert.Equal((12, 7), (target.Get<ILong>("level").Value, target.Get<IResource>("h").Amount));
    }

    [Fact]
    public void FileLoaderStaysInsideTheContentFolder() =>
        Assert.Throws<UnauthorizedAccessException>(() => fixture.Context.References.Get("stolen"));

    [Fact]
    public void TimersFireInOrderAndSurviveAThrowingHandler()
    {
        var timers = (UpdateTimers)fixture.Context.Timers;
        var fired = "";
        Start(5, "a");
        // Started twice, yet "b" appears once in the result: starting a running timer again does
        // not make it fire twice.
        Start(5, "b").Start();
        Start(5, "stopped").Stop();
        Start(6, "late");
        // The name is recorded before this handler throws, because Start attached its own handler
        // first.
        Start(1, "c").Elapsed += _ => throw new InvalidOperationException();
        // "e" is started while "d" fires, and fires in the same update. Its 3 units count from the
        // due time of "d", 2 + 3 = 5, and not from the clock, which would give 8.
        Start(2, "d").Elapsed += _ => Start(3, "e");
        fixture.Clock.Set(5);

        // The exception leaves Update after "c", and the next call goes on with "d" and does not
        // run "c" again. Of the timers due at 5, the one started last fires first: "e", "b", "a".
        // "late" is due at 6 and stays out.
        Assert.Throws<InvalidOperationException>(timers.Update);
        timers.Update();

        Assert.Equal("cdeba", fired);

        Ecs.ITimer Start(long time, string name)
        {
            var timer = timers.BuildTimer(time);
            timer.Elapsed += _ => fired += name;
            timer.Start();
            return timer;
        }
    }

    [Fact]
    public void SystemAddedDuringAnUpdateRunsFromTheNextOne()
    {
        var engine = new Engine();
        var ran = "";
        ISystem second = new TestSystem("second", fixture.Context, () => ran += "2");
        engine.Add(
            new TestSystem(
                "first",
                fixture.Context,
                () =>
                {
                    // The system removes itself and adds another while the engine is going through
                    // its systems. The second must wait for the next update, and the first must
                    // not run there, or the text would be "112" and not "12".
                    ran += "1";
                    engine.Remove(engine.Get("first"));
                    engine.Add(second);
                }
            )
        );

        engine.Update(new Tick(0));
        Assert.Equal("1", ran);
        engine.Update(new Tick(0));
        Assert.Equal("12", ran);
    }

    sealed class TestSystem(string id, EntityContext context, Action run) : UpdateSystem<string>(id, "", context)
    {
        protected override void Tick(ITick tick) => run();
    }
}
