using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Art.Tests.Actors;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Traps;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Unused;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

/// <summary>Trigger volumes and traps, each alone at one spot that the player enters and leaves.</summary>
public sealed class VolumeTests : IDisposable
{
    const string Data = """
        {
          "locations": {"home": {"resource_objects": {}, "bush_objects": {}, "avatars": {}}},
          "requirements": {"never": {"type": "not", "requirement": {"type": "true"}}},
          "traps": {
            "chill": {"type": "state_activator", "state": "hidden", "avatars": ["player"]},
            "hare_only": {"type": "state_activator", "state": "hidden", "avatars": ["hare"]}
          },
          "location_decor_object_views": {
            "chill": {}, "spikes": {"damage": 9, "trigger_size": [2, 2, 2], "trigger_avatars": ["player"]},
            "boxes": {
              "type": "multi_trigger", "trigger_id": "flag", "trigger_avatars": ["player"],
              "colliders": [{"center": [0, 0, 0], "size": [2, 2, 2]}, {"center": [2, 0, 0], "size": [2, 2, 2]}]
            }
          }
        }
        """;

    static readonly Vector3 Spot = new(-14, 0, -14);
    static readonly Vector3 Outside = new(-14, 0, -10);

    readonly PlayFixture play = new(data: Data);

    CharacterModel Hero => play.Battle.Character;

    LocationController Location => play.Battle.LocationController;

    bool Flag => play.Battle.Location.CheckTrigger("flag");

    public void Dispose() => play.Dispose();

    [Theory]
    [InlineData("exit", "", false, true)]
    [InlineData("exit", "never", false, false)]
    [InlineData("state", "never", false, false)]
    [InlineData("collider", "", true, false)]
    [InlineData("collider without player", "", false, false)]
    public void TriggerFollowsThePlayer(string kind, string requirement, bool inside, bool afterwards)
    {
        LocationTriggerController trigger = kind switch
        {
            "exit" => new ExitTriggerController(),
            "state" => new StateTriggerController(),
            _ => new ColliderLocationTriggerController { IgnoresPlayer = kind != "collider" },
        };
        AddVolume(trigger).Init(Location, "flag", requirement, "");

        Assert.Equal((inside, afterwards), Visit(() => Flag));
    }

    [Fact]
    public void StandingFireWarmsThePlayerNearby()
    {
        var fire = AddVolume(new WarmthArea());
        Assert.Equal((true, false), Visit(() => Hero.States[StateIds.Warming].Activated));
        var other = AddVolume(new WarmthArea());
        play.Teleport(Spot);
        other.Object.Active = false;
        Assert.True(Hero.States[StateIds.Warming].Activated);
        fire.Object.Destroy();
        play.Run(0.1);
        Assert.False(Hero.States[StateIds.Warming].Activated);
    }

    [Fact]
    public void AccumulativeTriggerListsWhoIsInside()
    {
        var trigger = AddVolume(new AccumulativeLocationTriggerController());
        trigger.Init(Location, "", "", "");

        Assert.Equal((Hero, null), Visit(trigger.Characters.SingleOrDefault));
    }

    [Theory]
    [InlineData("chill", true)]
    [InlineData("hare_only", false)]
    public void TrapActivatesItsStateForGoodOnListedAvatars(string trapId, bool isActivated)
    {
        AddVolume(new StateActivatorController { TrapId = trapId }).Init(Location);

        Assert.Equal((isActivated, isActivated), Visit(() => Hero.States["hidden"].Activated));
    }

    [Fact]
    public void BogSlowsOnlyWhileThePlayerIsInside()
    {
        AddVolume(new SpeedTrapController { TrapId = "bog" }).Init(Location);
        var free = Hero.GetMaximumMoveBlend();

        Assert.Equal((free * 0.45f, free), Visit(Hero.GetMaximumMoveBlend));
    }

    [Fact]
    public void DecorKeepsItsStateOnlyWhileThePlayerIsInside()
    {
        AddDecor("chill", container => new LocationStateActivatorController { Container = container });

        Assert.Equal((true, false), Visit(() => Hero.States["hidden"].Activated));
    }

    [Fact]
    public void DamageTriggerHurtsOncePerEntry()
    {
        AddDecor("spikes", container => new LocationDamageTriggerController { Container = container });

        Assert.Equal((91, 91), Visit(Health));
        Assert.Equal((82, 82), Visit(Health));
    }

    [Fact]
    public void MultiTriggerStaysSetFromBoxToBox()
    {
        AddDecor("boxes", container => new LocationMultiTriggerController { Container = container });

        play.Teleport(Spot);
        play.Teleport(Spot + Vector3.UnitX);
        play.Teleport(Spot + Vector3.UnitX * 2.8f);
        Assert.True(Flag);
        play.Teleport(Outside);
        Assert.False(Flag);
    }

    [Fact]
    public void GatedUseObjectIsATargetOnlyWhileItsTriggerIsSet()
    {
        var bounds = Location.Object.AddChild("bounds", Spot).AddSolidBox(new Vector3(0.3f));
        var target = AddVolume(
            new UseOnTriggerObject
            {
                ControllerTag = "vault_lift",
                Collider = bounds,
                TriggerId = "flag",
            }
        );
        target.Init(Location);

        play.Teleport(Spot + Vector3.UnitX);
        Assert.Null(Hero.UseTarget.Item);
        play.Battle.Location.SetTrigger("flag", true);
        play.Run(0.5);
        Assert.Same(target.LocationObject, Hero.UseTarget.Item);
    }

    [Theory]
    [InlineData("snare", 5, true)]
    [InlineData("hung_bait", 8, false)]
    public void SprungTrapHurtsAndThenLetsGo(string id, int damage, bool stuns)
    {
        var decor = play.World.Assets.Find<Template>($"Decor/{id}")!.Create<LocationDecorController>(Location.Object);
        decor.Transform.Position = Spot;
        decor.Init(Location, play.Game.References.LocationDecorObjectViews[id]);

        play.Teleport(Spot + Vector3.UnitX * (stuns ? 0 : 0.9f));
        Assert.InRange(100 - Health(), damage, damage + 2);
        Assert.Equal(stuns, Hero.States["stun"].Activated);
        var health = Health();
        play.Run(5);
        Assert.True(Health() < health, "The wound bleeds.");
        Assert.False(Hero.States["stun"].Activated);

        Hero.Stats["health"].SetAmount(0);
        var effects = Hero.Effects.EffectsData.Count();
        play.Teleport(Outside);
        play.Teleport(Spot + Vector3.UnitX * (stuns ? 0 : 0.9f));
        Assert.InRange(Hero.Effects.EffectsData.Count(), 0, effects);
    }

    double Health() => Hero.Health();

    (T Inside, T Afterwards) Visit<T>(Func<T> read)
    {
        play.Teleport(Spot);
        var inside = read();
        play.Teleport(Outside);
        return (inside, read());
    }

    T AddVolume<T>(T controller)
        where T : Component
    {
        var volume = Location.Object.AddChild("volume", Spot);
        volume.AddComponent(new BoxCollider { Size = new Vector3(2), IsTrigger = true });
        return volume.AddComponent(controller);
    }

    void AddDecor(string viewId, Func<LocationDecorContainer, LocationDecorController> create)
    {
        var container = AddVolume(new LocationDecorContainer());
        container.Collider = container.GetComponent<BoxCollider>();
        container
            .Object.AddComponent(create(container))
            .Init(Location, play.Game.References.LocationDecorObjectViews[viewId]);
    }
}
