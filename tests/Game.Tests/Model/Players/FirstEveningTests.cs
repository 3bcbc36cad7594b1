using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors.Systems;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Events;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

/// <summary>
/// Balance test of the first day and night at home with the shipped data: an idle player dies, and a careful one survives.
/// </summary>
public sealed class FirstEveningTests : IDisposable
{
    const double Evening = 45 * 60;

    // A day lasts 24 minutes, and a new game starts at 7:00.
    const double StartHour = 7;

    // Resources at home, in the order a new player needs them.
    static readonly string[] GatherOrder =
    [
        "pebbles",
        "deadwood",
        "nettles",
        "spruce",
        "berry_bush",
        "herb_patch",
        "mushroom_patch",
    ];

    readonly TestGame game = new(GameContent.With());
    readonly Player player;
    readonly LocationModel home;
    readonly ISystem[] systems;
    readonly LocationEvent daylight;
    readonly double startTime;

    public FirstEveningTests()
    {
        RandomSource.World.Seed(1);
        player = game.LoadPlayer();
        home = new LocationModel("home", game.Context, []);
        home.Init(player);
        player.Character.SwitchConsumable(true);
        var cold = new TemperatureSystem(home.Description);
        var hunger = new ConsumableSystem(4);
        var effects = new EffectSystem();
        systems = [cold, hunger, effects];
        cold.Add(player.Character);
        hunger.Add(player.Character);
        effects.Add(player.Character);
        daylight = LocationEvent.Create(game.References.LocationEvents["daylight"]);
        startTime = game.Clock.Now;
    }

    double Minutes => (game.Clock.Now - startTime) / 60;

    IInventories Bag => player.Character.Inventories;

    public void Dispose() => game.Dispose();

    [Fact]
    public void IdlePlayerIsWarmByDayAndDiesInTheFirstNight()
    {
        while (game.DayState != DayNightState.Night)
            Advance(1);
        Assert.Equal((0, 100), (Stat("cold"), Stat("health")));

        while (!player.Character.IsDead)
            Advance(1);
        Assert.Equal(DayNightState.Night, game.DayState);
    }

    [Fact]
    public void CarefulPlayerSurvives()
    {
        double? hatchet = null;
        for (var round = 0; Minutes * 60 < Evening && !player.Character.IsDead; round++)
        {
            if (Stat("cold") > 60)
                SitByTheFire();
            if (Stat("thirst") > 60)
                Use("full_waterskin", "berries");
            if (Stat("hunger") > 60)
                Use("cooked_meat", "roasted_mushrooms", "berries");
            if (Stat("health") < 60)
                Use("bandage");
            Craft("hatchet");
            hatchet ??= Bag.StackAmount("hatchet") > 0 ? Minutes : null;
            Gather(GatherOrder[round % GatherOrder.Length]);
        }
        Assert.False(player.Character.IsDead, $"died after {Minutes:F1} minutes");
        Assert.InRange(hatchet ?? 99, 1, 8);
        Assert.InRange(player.Resources["research_points"].GetAmount(), 1, 6);
    }

    double Stat(string id) => player.Character.Stats[id].GetAmount();

    void Advance(double seconds)
    {
        for (; seconds > 0; seconds -= 0.5)
        {
            game.Clock.Update(0.5);
            game.DayState = ((StartHour + Minutes) % 24) switch
            {
                >= 5 and < 11 => DayNightState.Morning,
                >= 11 and < 18 => DayNightState.Day,
                >= 18 and < 21 => DayNightState.Evening,
                _ => DayNightState.Night,
            };
            daylight.Update(player, home, 0.5);
            foreach (var system in systems)
                system.Update(0.5);
        }
    }

    void Gather(string kind)
    {
        // Walking time.
        Advance(4);
        if (home.FindNearResource(out var found, [kind], Vector3.Zero, player.Character, []) != ResourceSearch.Found)
            return;
        while (found!.CanUse && found.Description.ToolFinder.GetTool(player.Character) is { } tool)
        {
            Advance((tool.Description.StartTime + tool.Description.EndingTime) / tool.Description.SpeedModifier);
            tool.Use(player.Character, Arguments.None, 1);
            found.Amount--;
            found.Description.GatheringReward.Award(player);
            if (!found.CanUse)
                found.Description.CharacterGatheringReward.Award(
                    player.Character,
                    new Arguments { ["player"] = player }
                );
        }
    }

    void SitByTheFire()
    {
        Advance(8);
        player.Character.States.Activate("warming");
        while (Stat("cold") > 0)
            Advance(1);
        Craft("full_waterskin");
        while (Craft("roasted_mushrooms"))
            Advance(2);
        player.Character.States.Deactivate("warming");
    }

    bool Craft(string item)
    {
        var recipe = game.References.Recipes[item];
        if (Bag.StackAmount(item) > 0 && item == "hatchet" || !recipe.Check(player, Arguments.None))
            return false;
        recipe.Make(player, home);
        return true;
    }

    void Use(params string[] items)
    {
        foreach (var inventory in new[] { player.Character.Equip, Bag })
        foreach (var item in items)
            if (inventory.GetStacksById<IInventoryStack>(item).FirstOrDefault() is { } stack)
            {
                var use = new ItemUse(player, home, player.Character, inventory, stack);
                if (stack.GetDescription().UseBehaviour.Check(use))
                    stack.GetDescription().UseBehaviour.Use(use);
                return;
            }
    }
}
