/*
 * Attaches three helper components to live objects and checks what they change: a key-driven bench
 * on a raider, a layer changer on a small object tree and a checker that regenerates a weapon's
 * view. Each test gets its own PlayFixture, because xUnit constructs the class anew per test. The
 * target is built first, then the component is added, and only running the fixture or calling the
 * component makes it act.
 */
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Unused;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public sealed class DeveloperToolTests : IDisposable
{
    readonly PlayFixture play = new();

    public void Dispose() => play.Dispose();

    [Fact]
    public void BenchDrivesWeaponsToolsAndTheRagdoll()
    {
        var view = play.Spawn("raider", 12);
        view.Object.AddComponent(new CharacterAnimatorControllerTest(view.AnimatorController));
        for (var key = Key.Digit1; key <= Key.Digit9; key++)
            Tap(key);
        Tap(Key.A);
        Assert.Equal(("pickaxe", true), (view.Holding(), view.IsWorking()));
        Tap(Key.W);
        Tap(Key.S);
        Assert.Equal("hatchet", view.Holding());
        // The first Tab must switch the animator off and the second must switch it on again, so
        // the order of the two values matters.
        foreach (var isAnimated in (bool[])[false, true])
        {
            Tap(Key.Tab);
            Assert.Equal(isAnimated, view.AnimatorController.Animator.Enabled);
        }

        void Tap(Key key)
        {
            play.Press(key, 0.2);
            play.Run(0.05);
        }
    }

    [Fact]
    public void LayerChangerActsOnceAndSkipsInactiveParts()
    {
        var body = play.World.Scene.Create("body");
        var arm = new SceneObject("arm", body) { Layer = Layers.Ragdoll };
        var hidden = new SceneObject("hidden", body) { Layer = Layers.Ragdoll, Active = false };
        body.AddComponent(new CharacterRagdollLayerChangerTest { ChangeLayer = true });
        play.Run(0.1);
        // Activated only after the changer has had its run. If the changer acted again in the
        // second run, this part would leave the Ragdoll layer too.
        hidden.Active = true;
        play.Run(0.1);
        Assert.Equal((Layers.Default, Layers.EnemyRagdoll, Layers.Ragdoll), (body.Layer, arm.Layer, hidden.Layer));
    }

    [Fact]
    public void CheckerRebuildsAViewAsAnotherWeapon()
    {
        play.Battle.Character.Wear("club");
        var weapon = play.Battle.PlayerView.AnimatorController.WeaponContainer!;
        var checker = weapon.Object.AddComponent(
            new WeaponGenerationChecker(weapon.WeaponGenerationView!) { WeaponId = "mortar" }
        );
        checker.Generate();
        checker.PlaySfx();
        play.Run(0.03);
        Assert.Equal("mortar", weapon.WeaponGenerationView!.MeshFilter!.Mesh!.Name);
        Assert.True(weapon.WeaponAttackSfx!.Particles.IsAlive);
    }
}
