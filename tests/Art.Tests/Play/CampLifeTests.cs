using System.Numerics;
using Emberhold.Art.Tests.Actors;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>The actions of everyday play, started with their keys in the real scene.</summary>
public sealed class CampLifeTests : IDisposable
{
    readonly PlayFixture play = new();

    CharacterModel Hero => play.Battle.Character;

    LocationModel Home => play.Battle.Location;

    public void Dispose() => play.Dispose();

    [Fact]
    public void AutoModeGathersSeveralResourcesUntilThePlayerMoves()
    {
        Give("hatchet");
        var occupied = Hero.Inventories.OccupiedCellsCount();
        Press(Key.P);
        play.RunUntil(() => Hero.Inventories.OccupiedCellsCount() >= occupied + 4, 90);
        // A strike that has begun is finished first.
        Press(Key.S, 2.5);
        Assert.False(IsActive(StateIds.Auto));
        play.RunUntil(() => Home.Actions.Current.Count == 0);
    }

    [Theory]
    [InlineData("sneak", 0.3, 0.8)]
    [InlineData("spruce_tonic", 1.15, 1.35)]
    public void WalkingSpeedChanges(string cause, double minRatio, double maxRatio)
    {
        var start = Hero.Position;
        var normal = Walk();
        if (cause == "sneak")
            Press(Key.LeftControl);
        else
            UseFromQuickSlot(cause);
        Assert.InRange(Walk() / normal, minRatio, maxRatio);

        float Walk()
        {
            Teleport(start);
            Press(Key.S, 1);
            return Vector3.Distance(start, Hero.Position);
        }
    }

    [Fact]
    public void CrateOpensTheLootScreen()
    {
        var crate = Home.LootObjects.First(loot => loot.LocationObjectId == "hut_crate");
        StandBy(crate);
        Press(Key.E);
        play.RunUntil(() => play.Game.ModelView.DialogsModel.Dialogs!.CurrentDialog is not null);
    }

    [Fact]
    public void FireCostsWoodAndWarmsOnlyWhileNear()
    {
        var fire = Home.Campfires.Single();
        Hero.Inventories.ClearCells();
        Give("wood", 3);
        Hero.Stats["cold"].SetAmount(40);
        StandBy(fire);
        Assert.False(IsActive("warming"));
        Press(Key.E);
        var dialog = play.Battle.BattleUiController.Container.OverlayDialogsController!.CampfireDialog!;
        play.RunUntil(() => dialog.IsShow);
        play.Run(1);
        Press(Key.Enter);
        play.RunUntil(() => IsActive("warming"));
        play.Run(5);
        Assert.Equal(1, Hero.Inventories.StackAmount("wood"));
        Assert.True(Hero.Stats["cold"].GetAmount() < 40);
        Teleport(Hero.Position + new Vector3(0, 0, -12));
        Assert.False(IsActive("warming"));
    }

    [Fact]
    public void HungerGrowsAndEatingFromTheQuickSlotReducesIt()
    {
        var hunger = Hero.Stats["hunger"];
        var before = hunger.GetAmount();
        play.RunUntil(() => hunger.GetAmount() > before, 45);
        UseFromQuickSlot("berries");
        Assert.True(hunger.GetAmount() < before);
        Assert.True(Hero.TaggedEquip["quick"].IsEmpty);
    }

    [Fact]
    public void SecondTonicIsKeptWhileTheFirstWorks()
    {
        UseFromQuickSlot("spruce_tonic");
        play.Run(3);
        var speed = Hero.Stats["move_speed_modifier"].GetAmount();
        UseFromQuickSlot("spruce_tonic");
        play.Run(3);
        Assert.Equal(speed, Hero.Stats["move_speed_modifier"].GetAmount());
        Assert.False(Hero.TaggedEquip["quick"].IsEmpty);
    }

    [Theory]
    [InlineData("spyglass")]
    [InlineData("zither")]
    public void ItemActionRunsWithItsViewAndEnds(string item)
    {
        UseFromQuickSlot(item);
        Assert.Contains(Home.Actions.Current, play.Battle.ActionViews.Views.ContainsKey);
        Press(Key.S, 0.3);
        play.RunUntil(() => Home.Actions.Current.Count == 0, 35);
    }

    [Theory]
    [InlineData("spyglass")]
    [InlineData("zither")]
    public void UsingTheItemAgainPutsItAway(string item)
    {
        var distance = play.Battle.CameraSystemController.TargetCameraDistance;
        UseFromQuickSlot(item);
        play.Run(0.7);
        Press(Key.Q);
        play.Run(4);
        Assert.DoesNotContain(
            Home.Actions.Current,
            action => action is ICharacterLocationAction { Character: var owner } && owner == Hero
        );
        Assert.Equal(distance, play.Battle.CameraSystemController.TargetCameraDistance);
    }

    [Theory]
    [InlineData("club", false)]
    [InlineData("crank_gun", false)]
    [InlineData("bow", true)]
    [InlineData("arbalest", true)]
    public void WolfIsKilledAndSearched(string weapon, bool auto)
    {
        Hero.Wear(weapon);
        var wolf = Home.Characters.CreateAvatar("wolf", Hero.Position + new Vector3(0, 0, -3.5f), play.Game.Player!)!;
        play.RunUntil(() => Hero.EnemyTarget.Item == wolf);
        if (auto)
            Press(Key.P);
        else
            play.World.Input.Press(Key.Space);
        play.RunUntil(() => wolf.IsDead, 15);
        play.World.Input.Release(Key.Space);
        Press(Key.S);
        play.Run(2);
        Teleport(wolf.Position + new Vector3(0, 0, -0.5f));
        Assert.Same(wolf, Hero.UseTarget.Item);
        Press(Key.E);
        play.RunUntil(() => play.Game.ModelView.DialogsModel.Dialogs!.CurrentDialog is not null);
    }

    bool IsActive(string stateId) => Hero.States[stateId].Activated;

    void Give(string item, int amount = 1) =>
        Hero.Inventories.Add(play.Game.References.InventoryStacks[item].CreateStack(amount));

    void UseFromQuickSlot(string item)
    {
        Hero.TaggedEquip["quick"].Add(play.Game.References.InventoryStacks[item].CreateStack(1));
        play.Run(0.1);
        Press(Key.Q);
    }

    void Teleport(Vector3 position)
    {
        Hero.SetPosition(position, true, true);
        play.Run(0.5);
    }

    void StandBy(ILocationObject target)
    {
        Teleport(target.GetPosition() + new Vector3(0, 0, -1.3f));
        Assert.Same(target, Hero.UseTarget.Item);
    }

    void Press(Key key, double seconds = 0.1)
    {
        play.Press(key, seconds);
        play.Run(0.2);
    }
}
