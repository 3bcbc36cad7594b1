using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Client.Scene.Props;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Throwing;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

[Collection(nameof(StageRun))]
public sealed class ThrowTests : RaidFixture
{
    /// <summary>Open ground south of the hut.</summary>
    static readonly Vector3 Origin = new(0, 0, -6);

    int Left => Hero.TaggedEquip["quick"].Stack?.GetAmount() ?? 0;

    ThrowItemLocationAction Throw => Location.Actions.Current.OfType<ThrowItemLocationAction>().Single();

    [Theory]
    [InlineData("throwing_stone", 4)]
    [InlineData("throwing_stone", 9)]
    [InlineData("pitch_pot", 8)]
    public void ItemLandsAtThePointerWhereItsCurveEnds(string item, float range)
    {
        Arm(item);
        var goal = Origin + Vector3.UnitX * range;
        Input.Move(Battle.LocationCamera.WorldToScreen(goal).AsVector2());
        Input.Press(Key.Q);
        Play.Run(1);
        var curveEnd = Battle.LocationController.Object.Find("throw curve")!.Transform.Position;
        Input.Release(Key.Q);
        Play.Run(0.1);
        var thrown = Throw;
        Play.RunUntil(() => thrown.IsComplete, 3);

        Assert.InRange(curveEnd.GroundDistance(goal), 0, 0.3f);
        Assert.InRange(thrown.Item.GetPosition().GroundDistance(curveEnd), 0, 0.6f);
        Assert.Equal(2, Left);
        AssertFree();
    }

    [Fact]
    public void ItemAimedFromItsSlotGoesToTheTargetInsteadOfThePointer()
    {
        Arm("throwing_stone");
        var target = Dummy(new Vector3(6, 0, 0));
        Play.Run(0.3);
        Hero.EnemyTarget.Item = target;
        var slot = Battle.BattleUiController.Container.MainUiController.Container.QuickButtonController.Object.Rect;
        Input.Move(Play.World.Interface.WorldToScreen(slot.PointToWorld(new Vector3((slot.Min + slot.Max) / 2, 0))));
        var before = target.Health();
        Press(Key.Q, 1);
        var thrown = Throw;
        Play.RunUntil(() => thrown.IsComplete, 3);
        Assert.Equal(10, before - target.Health());
    }

    [Theory]
    [InlineData("throwing_stone", 10, 0)]
    [InlineData("pitch_pot", 28, 25)]
    public void TapHitsTheTargetAndOnlyAPotItsNeighbour(string item, int damage, int splash)
    {
        Arm(item);
        var (target, neighbour) = (Dummy(new Vector3(4.5f, 0, 0)), Dummy(new Vector3(5, 0, 1.6f)));
        Play.Run(0.3);
        Hero.EnemyTarget.Item = target;
        var before = target.Health();
        Press(Key.Q);
        Play.Run(2.5);
        Assert.Equal((damage, splash), (before - target.Health(), before - neighbour.Health()));
        Assert.Equal(100, Hero.Health());
    }

    /// <summary>With a melee weapon in hand, and its back to the target.</summary>
    [Theory]
    [InlineData("throwing_stone", "boar", 10)]
    [InlineData("throwing_stone", "deer", 10)]
    [InlineData("pitch_pot", "boar", 28)]
    public void TapHitsATargetBeyondTheWeaponsReach(string item, string avatar, int damage)
    {
        Arm(item);
        var target = Dummy(new Vector3(8.5f, 0, 0), avatar);
        Hero.Face(Hero.Position - Vector3.UnitX);
        Play.Run(0.5);
        var before = target.Health();
        Press(Key.Q);
        Play.Run(2.5);
        Assert.Equal(damage, before - target.Health());
    }

    /// <summary>Seconds from the press of one key to that of the other. A long press is an aim, which walking cancels.</summary>
    [Theory]
    [InlineData(Key.S, 0.3, 2)]
    [InlineData(Key.Q, 0.1, 2)]
    [InlineData(Key.Q, 1, 3)]
    public void TapThrowsWhenThePlayerWalksMeanwhile(Key first, double seconds, int left)
    {
        Arm("throwing_stone");
        Input.Press(first);
        Play.Run(seconds);
        Input.Press(first == Key.Q ? Key.S : Key.Q);
        Play.Run(0.1);
        Input.Release(Key.Q);
        Play.Run(1);
        Assert.Equal(left, Left);
        Assert.True(Hero.Position.GroundDistance(Origin) > 0.5f);
        Input.Release(Key.S);
        Play.Run(2);
        AssertFree();
    }

    [Fact]
    public void PotBurstsWhenItsViewFails()
    {
        Arm("pitch_pot");
        var views = Play.Game.References.LocationActionsView;
        views["throw_quick_item"] = new SimpleLocationActionViewDescription(
            "throw_quick_item",
            new DataNode { ["type"] = "throw_item" }
        );
        var target = Dummy(new Vector3(4.5f, 0, 0));
        Play.Run(0.3);
        Hero.EnemyTarget.Item = target;
        var before = target.Health();
        Press(Key.Q);
        Play.Run(2.5);
        Assert.Equal((25, 2), (before - target.Health(), Left));
        Assert.Contains(
            Play.Errors,
            error => error.StartsWith("The view of location action 'throw_quick_item' failed")
        );
        Play.Errors.Clear();
    }

    [Theory]
    [InlineData("walk")]
    [InlineData("dialog")]
    [InlineData("stun")]
    [InlineData("item moved")]
    public void InterruptionAfterAnEarlyReleaseFreesThePlayerAndThrowsNothing(string interruption)
    {
        Arm("pitch_pot");
        Press(Key.Q, 0.33);
        var thrown = Throw;
        Assert.False(thrown.IsReadyToThrow);
        var hasBurst = false;
        thrown.Item.Events.OnUse += _ => hasBurst = true;

        if (interruption == "dialog")
            Battle.OpenDialog("stats");
        else if (interruption == "item moved")
            Hero.TaggedEquip["quick"].Clear();
        else
            Hero.States.Activate(interruption == "walk" ? StateIds.ManualMove : StateIds.Stun);
        Play.Run(2.5);

        Assert.Equal((false, interruption == "item moved" ? 0 : 3), (hasBurst, Left));
        AssertFree();
    }

    [Theory]
    [InlineData(Key.Q, "quick")]
    [InlineData(Key.T, "second_quick")]
    public void KeyReleasedUnderTheQuestionWhetherToQuitThrowsNothing(Key key, string slot)
    {
        Arm("pitch_pot", slot);
        Input.Press(key);
        Play.Run(0.5);
        Press(Key.Escape);
        Input.Release(key);
        Play.Run(0.5);
        Play.Game.ModalDialogsManager!.CloseAppDialog.CancelButton.Click();
        Play.Run(2.5);
        Assert.Equal(3, Hero.TaggedEquip[slot].Stack!.GetAmount());
        AssertFree();
    }

    [Fact]
    public void WallInFrontKeepsTheItem()
    {
        Arm("pitch_pot");
        Play.Teleport(FightStages.BuildPen(Battle, 18, 14) + new Vector3(0.5f, 0, 1.3f));
        Hero.Face(Hero.Position + Vector3.UnitZ);
        Press(Key.Q);
        Assert.True(Throw.IsBlocked);
        Play.Run(2.5);
        Assert.Equal((3, 100), (Left, Hero.Health()));
        AssertFree();
    }

    [Fact]
    public void QuickThrowAtAnEnemyBehindAWallKeepsTheItem()
    {
        Arm("pitch_pot");
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(0, 0, 5.5f));
        var boar = Dummy(pen - Origin);
        Play.Run(0.5);
        Assert.Equal(boar, Hero.EnemyTarget.Item);
        Press(Key.Q);
        Play.RunUntil(() => IsShown("No clear shot"), 1);
        Play.Run(2.5);
        Assert.Equal((3, 70), (Left, boar.Health()));
        AssertFree();
    }

    [Fact]
    public void WindUpFollowsTheAimedDistance()
    {
        Arm("throwing_stone");
        Input.Press(Key.Q);
        var reach = ((float[])[3, 12])
            .Select(range =>
            {
                Input.Move(Battle.LocationCamera.WorldToScreen(Origin + Vector3.UnitX * range).AsVector2());
                Play.Run(1.5);
                return Battle.PlayerView.AnimatorController.RightHandTransform!.Position.X;
            })
            .ToList();
        Assert.True(reach[1] < reach[0] - 0.2f, $"The hand went from {reach[0]} to {reach[1]}");
    }

    void Arm(string item, string slot = "quick")
    {
        Enter();
        foreach (
            var resource in Location.ResourceObjects.Where(resource => resource.Position.GroundDistance(Origin) < 14)
        )
            resource.Amount = 0;
        Hero.TaggedEquip[slot].Add(RaidStages.CreateStack(Battle, item, 3));
        Play.Teleport(Origin);
        Play.Run(6);
    }

    CharacterModel Dummy(Vector3 offset, string avatar = "boar") =>
        Location.SpawnNpcModel(
            avatar,
            Origin + offset,
            0,
            Play.Game.Player!,
            behaviour: Play.Game.References.Avatars["pedlar"].BehaviourDescription,
            initPosition: true
        )!;

    void AssertFree()
    {
        Assert.True(Hero.States[StateIds.Default].Activated);
        Assert.Equal(0, Battle.PlayerView.AnimatorController.GetThrowingLayerWeight());
        Assert.All(
            [StateIds.Busy, StateIds.ReadyToThrow, StateIds.SneakThrow, "using_quick_dpad"],
            id => Assert.False(Hero.States[id].Activated, id)
        );
        Assert.Empty(
            Battle.Object.Scene!.Objects.SelectMany(root => root.GetComponentsInChildren<ThrowableItemController>())
        );
    }
}
