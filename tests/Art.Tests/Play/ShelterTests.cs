using Emberhold.Art.Construction;
using Emberhold.Game.Model.Construction;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

public sealed class ShelterTests : IDisposable
{
    readonly PlayFixture play = new();

    public void Dispose() => play.Dispose();

    [Fact]
    public void ClosedHutSavesAFreezingPlayerWithoutClothes()
    {
        var (hero, home) = (play.Battle.Character, play.Battle.Location);
        foreach (var wall in home.Builder.Walls.Where(static wall => wall.IsBroken).ToList())
            wall.Repair();
        WaitForRoof();
        play.Game.DayNightTimeManager.SetDeviceTime(false, 23);
        hero.Equip.ClearCells();
        hero.Stats["cold"].SetAmount(100);
        play.Teleport(home.Description.GridPointToReal(18, 14));
        play.RunUntil(() => hero.States["freezing"].Activated);
        play.Teleport(home.Description.GridPointToReal(18, 21));
        play.RunUntil(() => !hero.States["freezing"].Activated, 6);
    }

    [Fact]
    public void ClosedHutKeepsTheColdOut()
    {
        var (hero, home) = (play.Battle.Character, play.Battle.Location);
        var inside = home.Description.GridPointToReal(18, 21);
        var outside = home.Description.GridPointToReal(18, 14);
        play.Teleport(inside);
        play.Run(1);
        Assert.False(hero.States["sheltered"].Activated);
        var open = Warmth();

        List<IBuilding> broken = [.. home.Builder.Walls.Where(static wall => wall.IsBroken)];
        Assert.Equal(2, broken.Count);
        broken.ForEach(static wall => wall.Repair());
        WaitForRoof();
        play.RunUntil(() => Warmth() > open + 0.89, 5);

        play.Teleport(outside);
        play.RunUntil(() => Warmth() < open + 0.01, 5);
        play.Teleport(inside);
        play.RunUntil(() => Warmth() > open + 0.89, 5);
        // A broken wall lets it in.
        broken[0].DamageBuilding(play.Game.Player!, home, int.MaxValue, false);
        WaitForRoof();
        play.RunUntil(() => Warmth() < open + 0.01, 5);

        double Warmth() => hero.Stats["warm_modifier"].GetAmount();
    }

    [Fact]
    public void FreezingPlayerCanGatherWoodForAFire()
    {
        var (hero, home) = (play.Battle.Character, play.Battle.Location);
        hero.Inventories.ClearCells();
        hero.Stats["warm_modifier"].SetAmount(0);
        hero.Stats["cold"].SetAmount(100);
        var wood = home.ResourceObjects.First(static resource => resource.Description.Id == "deadwood");
        play.Teleport(wood.Position + System.Numerics.Vector3.UnitX * 1.2f);
        play.RunUntil(() => hero.States["freezing"].Activated);
        play.World.Input.Press(Key.E);
        play.RunUntil(() => hero.Inventories.StackAmount("wood") > 0);
    }

    [Fact]
    public void RestingOnAStoolHealsOnceANight()
    {
        var (hero, home) = (play.Battle.Character, play.Battle.Location);
        home.AddFurniture(play.Game.Player!, "furniture_stool", 18, 20);
        hero.Stats["health"].SetAmount(40);
        play.Teleport(home.Description.GridPointToReal(18, 20) + System.Numerics.Vector3.UnitX * 0.9f);
        play.Run(0.5);
        play.Press(Key.E);
        play.RunUntil(() => hero.Stats["health"].GetAmount() >= 70, 15);
        play.Press(Key.E);
        play.Run(10);
        Assert.Equal(70, hero.Stats["health"].GetAmount());
    }

    /// <summary>The enclosed cells are found on a worker thread, which game time does not wait for.</summary>
    void WaitForRoof()
    {
        while (!play.Battle.BuilderController.Roof.IsUpToDate)
            play.Run(0.02);
    }
}
