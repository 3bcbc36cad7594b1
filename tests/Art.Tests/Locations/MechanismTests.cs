/*
 * Exercises the trigger-driven objects of the Yard stage: doors, a trap, a conveyor crate and an
 * event chest. A test builds its own PlayFixture through Yard, flips a named trigger on the
 * location, lets simulated time pass with Run, and then probes the outcome by raycast, health or
 * chest state. Time has to pass between trigger and probe because doors, crate and lid take a
 * while to move. Triggers handed to Yard are set in the setup callback instead and play the part
 * of saved state.
 */
using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Markers;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

public sealed class MechanismTests
{
    static PlayFixture Yard(params string[] savedTriggers) =>
        new(
            game => Array.ForEach(savedTriggers, id => game.LocationsManager.GetPlayerLocation().SetTrigger(id, true)),
            SceneryStages.Yard
        );

    /// <summary>
    /// Single throws unless the stage holds exactly one chest of type T, so a second one added to
    /// the stage would break the callers.
    /// </summary>
    static T Chest<T>(PlayFixture play) =>
        play.Battle.LocationController.ObjectsCollection.LocationLoots.Values.OfType<T>().Single();

    /// <summary>For each of the four doors in the row, whether something stands in its frame.</summary>
    static IEnumerable<bool> Blocked(PlayFixture play) =>
        from step in Enumerable.Range(0, 4)
        let before = new Vector3(-5 + 3 * step, 1, 7 - 3 * step)
        select play.World.Physics.Raycast(before, Angles.Direction(45), 3, Layers.Mask(Layers.Obstacle), out _);

    [Fact]
    public void DoorsFollowTheirTrigger()
    {
        using var play = Yard();
        Assert.DoesNotContain(false, Blocked(play));
        play.Battle.Location.SetTrigger("power", true);
        play.Run(1);
        Assert.DoesNotContain(true, Blocked(play));
        play.Battle.Location.SetTrigger("power", false);
        play.Run(1);
        Assert.DoesNotContain(false, Blocked(play));
    }

    [Fact]
    public void SavedTriggersRestoreMechanismsButNotPresence()
    {
        using var play = Yard("power", "occupied");
        Assert.DoesNotContain(true, Blocked(play));
        Assert.True(Chest<LocationConveyorController>(play).CheckUse);

        var location = play.Battle.Location;
        // "occupied" was saved as true, yet reads false here: it follows where the player stands,
        // not what was stored.
        Assert.False(location.CheckTrigger("occupied"));
        play.Teleport(new Vector3(12, 0, 12));
        Assert.True(location.CheckTrigger("occupied"));
        play.Teleport(default);
        Assert.False(location.CheckTrigger("occupied"));
    }

    [Fact]
    public void TrapHarmsOnlyWhileItIsOnAndThePlayerIsInside()
    {
        using var play = Yard();
        var health = play.Battle.Character.Stats["health"];
        play.Teleport(new Vector3(-6, 0, 3));
        Assert.Equal(0, DamageIn(3));
        play.Battle.Location.SetTrigger("power", true);
        Assert.InRange(DamageIn(3.1), 14, 28);
        play.Teleport(default);
        Assert.Equal(0, DamageIn(3));

        // Measures loss over its own time window, so damage from an earlier call does not count. A
        // positive result means health went down.
        double DamageIn(double seconds)
        {
            var before = health.GetAmount();
            play.Run(seconds);
            return before - health.GetAmount();
        }
    }

    [Fact]
    public void ConveyorCrateIsUsableOnlyOnceItHasArrived()
    {
        using var play = Yard();
        var conveyor = Chest<LocationConveyorController>(play);
        play.Run(5);
        Assert.False(conveyor.LootModel.UnlockModel.IsUnlocked);
        play.Battle.Location.SetTrigger("power", true);
        play.Run(2);
        // Unlocking comes before arrival: 2 s after power the crate is unlocked but still out of
        // use, and after 5 s in all it can be used.
        Assert.Equal((true, false), (conveyor.LootModel.UnlockModel.IsUnlocked, conveyor.CheckUse));
        play.Run(3);
        Assert.True(conveyor.CheckUse);
    }

    [Fact]
    public void EventChestShowsOneProgressBarAndOpensAtTheEnd()
    {
        using var play = Yard();
        var (chest, location) = (Chest<EventChestController>(play), play.Battle.Location);
        // The repeated true at the end checks that starting again while already started still
        // leaves one bar, not two.
        foreach (var started in (bool[])[true, false, true, true])
        {
            location.SetTrigger("power", started);
            play.Run(0.5);
            Assert.Equal(started ? 1 : 0, Bars());
        }
        Assert.False(chest.CheckUse);
        location.SetTrigger("drilled", true);
        play.Run(1);
        Assert.Equal((true, 0), (chest.CheckUse, Bars()));
        // Up.Y at or below 0 means the lid has turned at least 90 degrees from upright.
        Assert.InRange(chest.Container.ChestLidTransform!.Up.Y, -1, 0);

        // After the return the chest is looked up afresh, and a single 0.01 s tick leaves no time
        // for an opening animation, so the lid must start out open.
        play.Revisit();
        play.Tick(0.01);
        Assert.InRange(Chest<EventChestController>(play).Container.ChestLidTransform!.Up.Y, -1, 0);

        int Bars() =>
            play
                .World.Scenes.Append(play.World.Permanent)
                .SelectMany(scene => scene.Objects)
                .Sum(root => root.GetComponentsInChildren<LootChestProgressBarController>().Count(bar => bar.IsPlaing));
    }

    [Fact]
    public void RemovedObjectsLoseTheirViewAndStopListening()
    {
        using var play = Yard();
        var location = play.Battle.Location;
        // ToList takes a copy, because the collection shrinks while the loop runs.
        foreach (var model in location.LocationObjects.ToList())
            location.LocationObjects.RemoveItem(model);
        play.Run(0.1);
        Assert.Equal([true, false, false, false], Blocked(play));
        // Nothing is asserted after this: the test fails here if a handler left behind by a
        // removed object throws.
        location.SetTrigger("power", true);
        play.Run(0.1);
    }
}
