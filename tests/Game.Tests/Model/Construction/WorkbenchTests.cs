using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Xunit;

namespace Emberhold.Game.Tests.Model.Construction;

public sealed class WorkbenchTests : BaseFixture
{
    [Theory]
    [InlineData("saw", 6, 0, 135, "2 planks, 2 wood, 15 s, working")]
    [InlineData("saw", 7, 0, 615, "3 planks, 1 wood, 0 s, stopped")]
    [InlineData("saw", 40, 0, 9015, "10 planks, 20 wood, 0 s, stopped")]
    [InlineData("idle_saw", 6, 0, 135, "0 planks, 6 wood, 0 s, working")]
    [InlineData("stove", 20, 2, 303, "2 planks, 16 wood, 20 s, stopped")]
    [InlineData("stove", 4, 9, 903, "2 planks, 0 wood, 0 s, stopped")]
    [InlineData("stove", 40, 20, 9003, "10 planks, 20 wood, 0 s, stopped")]
    [InlineData("stove", 4, 0, 903, "0 planks, 4 wood, 0 s, stopped")]
    public void OneLongAbsenceEqualsManyShortUpdates(string id, int wood, int fat, int seconds, string expected)
    {
        var watched = Start(id, wood, fat);
        var saved = Builder.ToSavedText();
        for (var i = 0; i < seconds * 4; i++)
            Pass(watched, 0.25);

        var left = Load(saved).Builder.GetFurnitureModel(0, 0)!.Get<Workbench>("workbench");
        left.Update(Player);

        Assert.Equal((expected, expected), (Describe(watched), Describe(left)));
        Assert.Equal((watched as FuelWorkbench)?.GetFuelTs(), (left as FuelWorkbench)?.GetFuelTs());
    }

    /// <summary>Five units of fuel burn exactly as long as six crafts take.</summary>
    [Fact]
    public void FuelFinishesItsLastCraftAfterAReloadAtAnyMoment()
    {
        var stove = Start("stove", 12, 5);
        List<string> saves = [];
        for (var i = 0; i < 40; i++)
        {
            Pass(stove, 0.7);
            saves.Add(Builder.ToSavedText());
        }
        Game.Clock.Update(300);
        foreach (var saved in saves)
        {
            var left = Load(saved).Builder.GetFurnitureModel(0, 0)!.Get<Workbench>("workbench");
            left.Update(Player);
            Assert.Equal(6, left.OutputInventories.StackAmount("plank"));
        }
    }

    [Theory]
    [InlineData("saw", 4, 0, StopWorkbenchState.StackEmpty, 1120)]
    [InlineData("saw", 40, 0, StopWorkbenchState.ItemsFull, 1600)]
    [InlineData("saw", 1, 0, StopWorkbenchState.Stopped, -1)]
    [InlineData("stove", 6, 2, StopWorkbenchState.FuelEmpty, 1120)]
    [InlineData("stove", 6, 5, StopWorkbenchState.StackEmpty, 1150)]
    [InlineData("stove", 40, 20, StopWorkbenchState.ItemsFull, 1500)]
    public void PredictsWhyAndWhenItStops(string id, int wood, int fat, StopWorkbenchState state, double ts)
    {
        var workbench = Start(id, wood, fat);
        Pass(workbench, 15);

        Assert.Equal((state, ts), (workbench.GetStatusStop(Player), workbench.GetStopTs(Player)));
    }

    [Fact]
    public void IdleTimeDoesNotCountForIngredientsAddedLater()
    {
        var saw = Start("saw", 0, 0);
        Game.Clock.Update(600);
        var events = "";
        saw.Started += _ => events += "started ";
        saw.Stoped += _ => events += "stopped";

        saw.InputInventories.Give("wood", 2);
        Pass(saw, 59);
        Assert.True(saw.OutputInventories.IsEmpty);
        Pass(saw, 1);

        Assert.Equal(("1 planks, 0 wood, 0 s, stopped", "started stopped"), (Describe(saw), events));
    }

    [Fact]
    public void SkipPaysForTheRemainingTimeAndNotForAFinishedCraft()
    {
        var saw = Start("saw", 4, 0);
        Pass(saw, 25);
        Assert.Equal(4, saw.SkipPriceAmount(Player, ""));
        saw.Skip(Player, "");
        Assert.Equal(("1 planks, 2 wood, 0 s, working", 996), (Describe(saw), Coins.GetAmount()));

        Game.Clock.Update(60);
        saw.Skip(Player, "");

        Assert.Equal(("2 planks, 0 wood, 0 s, stopped", 996), (Describe(saw), Coins.GetAmount()));
    }

    [Fact]
    public void ReduceSpendsItsSecondsAtOnce()
    {
        var saw = Start("saw", 4, 0);

        saw.Reduce(Player, "");

        Assert.Equal("1 planks, 2 wood, 10 s, working", Describe(saw));
    }

    [Fact]
    public void SaveFromAClockThatWasAheadGivesNoFuelBack()
    {
        var stove = (FuelWorkbench)Start("stove", 2, 1);
        Pass(stove, 55);
        var saved = Builder.ToSavedText();
        var ahead = saved.Replace("\"last_update\":1055", "\"last_update\":1555");
        Assert.NotEqual(saved, ahead);

        var later = (FuelWorkbench)Load(ahead).Builder.GetFurnitureModel(0, 0)!.Get<Workbench>("workbench");
        later.Update(Player);
        Assert.Equal(5, later.Fuel);

        // Without ingredients the fire still burns down.
        Pass(later, 3);
        Assert.Equal(2, later.Fuel);
    }

    [Fact]
    public void HandlerThatUpdatesAgainDoesNotSpendTheTimeTwice()
    {
        var saw = Start("saw", 20, 0);
        saw.InventoriesChanged += workbench => workbench.Update(Player);

        Pass(saw, 130);

        Assert.Equal("2 planks, 16 wood, 10 s, working", Describe(saw));
    }

    /// <summary>A change of the contents first spends the time until then.</summary>
    [Fact]
    public void IngredientThatIsUsedUpAtThisMomentIsNeitherDraggedNorSplit()
    {
        var saw = Start("saw", 2, 0);
        var bag = new Inventories();
        bag.AddPart("cell");
        bag.Give("wood", 5);
        Game.Clock.Update(60);
        saw.InputInventories.DragItemTo(0, 0, bag, 0, 0, create: true);
        Assert.Equal(("1 planks, 0 wood, 0 s, stopped", 5), (Describe(saw), bag.StackAmount("wood")));

        saw.InputInventories.Give("wood", 2);
        Game.Clock.Update(60);
        saw.InputInventories.Split(0, 0);
        Assert.Equal("2 planks, 0 wood, 0 s, stopped", Describe(saw));
    }

    [Fact]
    public void TotemAwardsOnlyWhileAttachedAndReattachingDuplicatesNothing()
    {
        var totem = (TotemWorkbench)Start("ward", 20, 3);
        Assert.Equal(1180, Player.Resource("lit_until").GetAmount());
        Player.Resource("lit_until").SetAmount(0);
        Home.Detach();
        Pass(totem, 55);
        Assert.Equal(0, Player.Resource("lit_until").GetAmount());

        Home.Attach();
        Home.Attach();
        Pass(totem, 55);

        Assert.Equal(("2 planks, 16 wood, 10 s, working", 110), (Describe(totem), totem.WorkingTime));
    }

    [Fact]
    public void TotemWearsOnlyWhileItsFuelLasts()
    {
        var totem = (TotemWorkbench)Start("ward", 20, 1);

        Pass(totem, 20_000);

        Assert.Equal(60, totem.WorkingTime);
    }

    static string Describe(Workbench workbench) =>
        $"{workbench.OutputInventories.StackAmount("plank")} planks, {workbench.InputInventories.StackAmount("wood")} wood, "
        + $"{workbench.Progress} s, {(workbench.Working ? "working" : "stopped")}";

    Workbench Start(string id, int wood, int fat)
    {
        var workbench = Build(id).Get<Workbench>("workbench");
        workbench.InputInventories.Give("wood", wood);
        (workbench as FuelWorkbench)?.FuelInventories.Give("fat", fat);
        return workbench;
    }

    void Pass(Workbench workbench, double seconds)
    {
        Game.Clock.Update(seconds);
        workbench.Update(Player);
    }
}
