using Emberhold.Art.Actors;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Unused;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

/// <summary>A boar whose view has every optional extension.</summary>
public sealed class CharacterExtensionTests : IDisposable
{
    const string Data = """
        {"avatars_view": {"boar": {
            "prefabs_location": [{"man": "extended"}],
            "extension_controllers": ["follow_marker", "notify", "character_chest", "visual_states", "shield_armed"]
        }}}
        """;

    readonly PlayFixture play = new(static game => game.World.Assets.AddTemplate("extended", BuildView), Data);
    readonly CharacterController view;

    public CharacterExtensionTests() => view = play.Spawn("boar", distance: 25);

    CharacterModel Model => view.Model;

    public void Dispose() => play.Dispose();

    [Fact]
    public void MarkersFollowTheirStatesUntilDeath()
    {
        Assert.Equal((false, false), Markers());
        Model.States.Activate("npc_notify");
        Model.States.Activate("nps_follow_marker");
        Assert.Equal((true, true), Markers());
        Model.Stats["health"].SetAmount(0);
        Assert.Equal((false, false), Markers());

        (bool, bool) Markers() =>
            (
                play.Battle.Object.GetComponentsInChildren<NotifyMarkerController>()
                    .Exists(static marker => marker.IsShow),
                play.Battle.BattleUiController.Container.HealerFollowPointer.PointerIcon.Enabled
            );
    }

    [Fact]
    public void ChestOpensWhenEmptied()
    {
        var opened = ((CharacterChestContainer)view.CharacterContainer).OpenedGo!;
        Model.Inventories.Give("hatchet", 1);
        Assert.False(opened.Active);
        Model.Inventories.ClearCells();
        Assert.True(opened.Active);
    }

    [Theory]
    [InlineData(0.6, "whole")]
    [InlineData(0.5, "cracked")]
    public void LookFollowsHealth(double fraction, string look)
    {
        Model.Stats["health"].SetAmount(Model.Stats["health"].GetAmount() * fraction);
        var states = view.GetComponent<VisualStatesCharacterExtensionContainer>()!.States;
        Assert.Equal(look, states.Single(static state => state.StateRootGo.Active).StateRootGo.Name);
    }

    [Theory]
    [InlineData(1, 0, true)]
    [InlineData(-1, 0, false)]
    [InlineData(1, 5, false)]
    public void OnlyHarmlessFrontalHitsGlanceOffTheShield(float side, int damage, bool glances)
    {
        var (source, bow) = (Model.Position + Model.Forward * side, play.Game.References.Weapons["bow"]);
        Model.Hit(damage, CharacterDamageHit.Unowned(DamageDeliveryKind.Weapon, "bow", source, bow));
        Assert.Equal(glances, view.GetComponent<ShieldCharacterExtensionContainer>()!.ReflectBulletSfx.IsPlaying);
    }

    static SceneObject BuildView()
    {
        var view = CharacterViews.Build<CharacterController, CharacterChestContainer>(Boar.Figure);
        ((CharacterChestContainer)view.CharacterContainer).OpenedGo = new SceneObject("opened", view.Object);
        view.Object.AddComponent<VisualStatesCharacterExtensionContainer>()
            .States.AddRange([
                new(50, new SceneObject("cracked", view.Object)),
                new(100, new SceneObject("whole", view.Object)),
            ]);
        view.Object.AddComponent<ShieldCharacterExtensionContainer>().ReflectBulletSfx = CharacterViews.AddEffect(
            view.Object,
            "dust"
        );
        return view.Object;
    }
}
