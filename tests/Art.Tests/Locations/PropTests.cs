/*
 * Tests scenery props, mostly in the PropStages.Yard stage, where one "power" trigger drives many
 * of them. Yard registers the sample props and sets that trigger in the setup callback, and Find
 * fetches the one component of a given type from the location's object tree. Tests then change a
 * trigger, a resource, an inventory or the player's position and read the prop's visible state.
 * Some reactions are checked at once, others after Run has advanced the clock. Two movement tests
 * and the quest decor test build a plain PlayFixture instead, the last with its own template and
 * data.
 */
using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Unused;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

public sealed class PropTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PropsShowATriggerThatWasSavedOrIsSetInPlay(bool isSaved)
    {
        // With a saved trigger the props are checked with no further Run, so they must come up
        // already switched; a trigger set in play gets 1.2 s to finish its animations and delays.
        using var play = Yard(isSaved);
        if (!isSaved)
        {
            Assert.DoesNotContain(true, Switched());
            play.Battle.Location.SetTrigger("power", true);
            play.Run(1.2);
        }

        Assert.DoesNotContain(false, Switched());

        // Each entry is phrased so that true means switched on. The last three are negated because
        // those objects disappear when the trigger is set.
        bool[] Switched() =>
            [
                Find<FeedbackDoorContainer>(play).TweenAnimation!.Transform.Position.Y < -2,
                Find<QuestBoxEventGate>(play).OpenAnimations[0].Transform.Position.Y > 1.7f,
                Find<TownTowerGenerator>(play).OpennedObjects[0].Active,
                Find<WatchtowerPoliceComputersContainer>(play).TerminalProgress[0].Transform.LocalScale.X == 1,
                Find<BirthdayFireworksContainer>(play).ParticleSystems[0].Object.Active,
                !Find<RoofObjectContainer>(play).RoofObjects[0].Active,
                !Find<CheckTriggerDecorContainer>(play).ClosedObjects[0].Active,
                !Find<OnOffLocationDecorController>(play).OnOffObjects[0].Active,
            ];
    }

    [Fact]
    public void WalkerSlidesPastAStumpInTheWay()
    {
        using var play = new PlayFixture();
        var stump = play
            .Battle.LocationController.ObjectsCollection.LocationDecors.Values.First(static decor =>
                decor.View.Id == "old_stump"
            )
            .Transform.Position;
        var walker = play.Battle.PlayerView;
        // The start is 2 units before the stump and 0.1 off its centre, so the walker meets it
        // almost head-on and has to be pushed sideways.
        walker.Transform.Position = stump + new Vector3(0.1f, 0, -2);

        // 90 moves of 0.07 add up to 6.3 units. Unhindered, the walker would end 4.3 past the
        // stump, so needing more than 1 leaves room for the distance lost in sliding.
        for (var step = 0; step < 90; step++)
            walker.CharacterContainer.CharacterMove!.Move(new Vector3(0, 0, 0.07f));

        Assert.True(walker.Transform.Position.Z > stump.Z + 1, $"stuck at {walker.Transform.Position - stump}");
    }

    /// <summary>The bench stands almost square to the direction in which these two keys lead.</summary>
    [Fact]
    public void PlayerSlidesPastABenchAtTheFire()
    {
        using var play = new PlayFixture();
        play.Teleport(new Vector3(-9, 0, -5));
        play.World.Input.Press(Key.W);
        play.World.Input.Press(Key.D);
        play.Run(2.5);
        // From X = -9 the player must gain more than 3 units in 2.5 s, which a body caught on the
        // bench would not.
        Assert.True(play.Battle.Character.Position.X > -6, $"stuck at {play.Battle.Character.Position}");
    }

    [Fact]
    public void ClearingTheTriggerCancelsAPendingRoofHideAndLowersTheGate()
    {
        using var play = Yard();
        play.Battle.Location.SetTrigger("power", true);
        // 0.7 s is meant to fall before the roof hides. Together with the next 0.7 s it exceeds
        // the 1.2 s by which the switching test expects the roof gone, so a hide that was not
        // cancelled would show up below.
        play.Run(0.7);
        play.Battle.Location.SetTrigger("power", false);
        play.Run(0.7);

        Assert.True(Find<RoofObjectContainer>(play).RoofObjects[0].Active);
        Assert.Equal(0, Find<QuestBoxEventGate>(play).OpenAnimations[0].Transform.Position.Y, 0.01f);
    }

    [Fact]
    public void CellarShowsOneInsertedObjectAtEachPlace()
    {
        using var play = Yard();

        // Both sides are sorted, so the order of the search does not matter. A missing keg or two
        // kegs at one place would make the sequences differ.
        Assert.Equal(
            Find<UndergroundHouseContainer>(play).InsertPlaces.Select(place => place.Position.X).Order(),
            play.Battle.LocationController.Object.GetComponentsInChildren<LyingObjectContainer>()
                .Where(prop => prop.Object.Name == "keg")
                .Select(keg => keg.Transform.Position.X)
                .Order()
        );
    }

    [Fact]
    public void GasCloudTakesItsSizeAndRunsWhileThePlayerIsInside()
    {
        using var play = Yard();
        var gas = Find<CellarsGasCloudContainer>(play);

        // 0.95 from the centre is near the edge, so the check also depends on the volume having
        // taken its configured size.
        play.Teleport(gas.Transform.Position + Vector3.UnitX * 0.95f);
        Assert.Equal((true, 20), (gas.ParticleSystem.Emits, gas.ParticleSystem.Look!.Rate));
        play.Teleport(default);
        Assert.False(gas.ParticleSystem.Emits);
    }

    [Fact]
    public void FogFadesOverTenSecondsOnceItsRequirementIsMet()
    {
        using var play = Yard();
        var fog = Find<ToxicFogController>(play).FogRenderer;
        play.Run(1);

        play.Game.Player!.Resources["mother_stump_burnt"].SetAmount(1);
        play.Run(5);
        // Half of the ten seconds gives half the tint; the tolerance of 0.02 absorbs frame steps.
        Assert.Equal(0.5f, fog.Tint.R, 0.02f);
        play.Run(5.1);
        // After 10.1 s the tint must be exactly 0, so the fade has to stop there and not run below
        // zero.
        Assert.Equal(0, fog.Tint.R);
    }

    [Fact]
    public void PetChestShowsItsItemOnlyWhileItHoldsIt()
    {
        using var play = Yard();
        var chest = Find<PetLocationItemChestController>(play);
        Assert.True(chest.Container.ClosedGo!.Active);

        // No time passes between this and the check, so the chest has to react to the inventory
        // change itself.
        chest.LootModel.Inventories.ClearCells();

        Assert.Equal((false, false), (chest.Container.ClosedGo.Active, chest.CheckUse));
    }

    [Fact]
    public void EnterVolumeTakesItsSizeAndReportsThePlayer()
    {
        using var play = Yard();
        var entries = 0;
        // The handler is attached before the teleport, since the entry it counts happens during
        // that call.
        play.Battle.Location.LocationObjects["threshold"].Single().Events.OnEnter += _ => entries++;

        play.Teleport(Find<EnterTriggerContainer>(play).Transform.Position + Vector3.UnitX * 0.95f);

        Assert.Equal(1, entries);
    }

    [Fact]
    public void FeedbackDoorAnimatesOnlyWhileThePlayerWorksOnIt()
    {
        using var play = Yard();
        var (door, references) = (Find<FeedbackDoorContainer>(play), play.Game.References);
        // Gives the door a minimal two-state animator: "opening" starts the tagged "turn" state
        // and "ActionStop" returns to "rest", so the tag tells whether the wheel is turning.
        var animator = door.Animator = door.Object.AddComponent(
            new Animator(
                new AnimatorMachine(
                    new AnimatorParameters { Triggers = ["opening", "ActionStop"] },
                    new AnimatorLayer(
                        "wheel",
                        [new("rest"), new("turn") { Tag = "turning" }],
                        [
                            new("rest", "turn", 0, Condition.Is("opening")),
                            new("turn", "rest", 0, Condition.Is("ActionStop")),
                        ]
                    )
                )
            )
        );
        var record = JsonReader.ReadNode(
            """{"type": "process_proxy", "duration": 1, "proxy_location_action_id": "deactivate_pressed_state"}"""
        );
        // The action and its view are registered under the same id that AddAction is given below;
        // the view's type selects the door feedback.
        references.LocationActions["turn"] = new ProcessProxyLocationActionDescription("turn", record);
        references.LocationActionsView["turn"] = new ProcessLocationActionViewDescription(
            "turn",
            new() { ["type"] = "feedback_process_proxy" }
        );

        play.Battle.BattleContext.AddAction(
            "turn",
            play.Battle.Character,
            play.Battle.Location.LocationObjects["hatch"].Single()
        );

        // The action lasts 1 s, so 0.5 s falls within it and the later 1.5 s falls after its end.
        play.Run(0.5);
        Assert.True(animator.HasTag(TextHash.Of("turning")));
        play.Run(1);
        Assert.False(animator.HasTag(TextHash.Of("turning")));
    }

    [Fact]
    public void QuestDecorMakesItsActionOnlyWhenPaidAndFollowsItsTrigger()
    {
        // The data chains the ids together: the decor place uses the altar view, the view names
        // the prefab and the "lit" trigger, and the content entry with the altar's ContentId names
        // the "offer" action, priced at 5 donut.
        using var play = new PlayFixture(
            static game =>
                game.World.Assets.AddTemplate(
                    "Samples/altar",
                    static () =>
                    {
                        var root = new SceneObject("altar");
                        var container = root.AddComponent(
                            new LocationDecorContainer { Collider = root.AddComponent<BoxCollider>() }
                        );
                        return root.AddComponent(new Altar { Container = container }).Object;
                    }
                ),
            """
            {
              "locations_view": {"home": {"decor_objects": {"altar": 1}, "decor_places": {"altar": [[8, 45, -5]]}}},
              "location_decor_object_views": {"altar": {"prefab": "Samples/altar", "trigger_id": "lit"}},
              "content_view": {"altar": {"params": {"action_id": "offer"}}},
              "actions": {"offer": {"requirement": {}, "price": {"type": "static_resource", "resource": "donut", "amount": 5}, "reward": {}}}
            }
            """
        );
        var (altar, amber) = (Find<Altar>(play), play.Game.Player!.Resources["donut"]);
        amber.SetAmount(7);

        altar.Activate();
        // The first activation takes 5 of 7 and leaves 2. The second cannot be paid, so the amount
        // must stay at 2.
        altar.Activate();
        Assert.Equal((2, true), (amber.GetAmount(), altar.CheckUse));
        play.Battle.Location.SetTrigger("lit", true);

        Assert.False(altar.CheckUse);
        // The leading false is reported before "lit" is set, so the decor hears the initial state
        // as well as the later change.
        Assert.Equal([false, true], altar.States);
    }

    static PlayFixture Yard(bool isPowered = false) =>
        new(
            game =>
            {
                PropStages.Register(game);
                game.LocationsManager.GetPlayerLocation().SetTrigger("power", isPowered);
            },
            PropStages.Yard
        );

    /// <summary>
    /// Throws when the stage holds none or several of T, so a prop must appear there exactly once
    /// to be found.
    /// </summary>
    static T Find<T>(PlayFixture play)
        where T : Component => play.Battle.LocationController.Object.GetComponentsInChildren<T>().Single();

    /// <summary>
    /// Records the trigger states it is told of, in order, so that the test can compare the whole
    /// sequence.
    /// </summary>
    sealed class Altar : QuestDecorControllerBase
    {
        public List<bool> States { get; } = [];

        protected override string ContentId => "altar";

        protected override void OnLocationTriggerChanged(bool state) => States.Add(state);
    }
}
