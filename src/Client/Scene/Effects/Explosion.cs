using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>The flash, smoke, bang and tremor of a powder charge.</summary>
public static class Explosion
{
    public const string TemplatePath = "Prefabs/LocationScreen/Characters/Construct/DestructionSFX";

    const float ShakeRange = 15;

    /// <summary>The shake weakens with the player's distance from the blast.</summary>
    public static void Play(BattleController battle, Vector3 position, float shakePower)
    {
        var effect = battle
            .World.Assets.FindOrPlaceholder<Template>(TemplatePath)
            .Create(battle.LocationController.Object);
        effect.Transform.Position = position + new Vector3(0, 0.5f, 0);
        battle.Manager.SoundManager?.PlaySound("sounds_weapons_grenade_m32_hit", effect.Transform);
        var falloff = Math.Max(0, 1 - Vector3.Distance(position, battle.Character.Position) / ShakeRange);
        battle.CameraSystemController.Shake(falloff * shakePower, amplitude: 0.15f, frequency: 10);
    }
}
