using System.Numerics;
using Emberhold.Art.Sounds;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Campfires;

/// <summary>Campfire template: logs in a stone ring, with flames, smoke, sparks and a point light.</summary>
public static class Campfire
{
    static readonly Material Lit = new("lit", "campfire");

    public static SceneObject Build()
    {
        var campfire = new SceneObject("campfire");
        campfire.AddComponent(new MeshRenderer(CampfireMeshes.Hearth(), Lit));
        new SceneObject("logs", campfire).AddComponent(new MeshRenderer(CampfireMeshes.Logs(), Lit));
        AddParticles(campfire, "flames", ParticleLooks.Fire, height: 0.35f);
        AddParticles(campfire, "sparks", ParticleLooks.Sparks, height: 0.7f);
        AddParticles(campfire, "smoke", ParticleLooks.Smoke, height: 1.2f);

        var light = new SceneObject("light", campfire);
        light.Transform.LocalPosition = new Vector3(0, 1.1f, 0);
        light.AddComponent(
            new PointLight
            {
                Intensity = 3,
                Range = 11,
                Flicker = 0.25f,
            }
        );
        light.AddComponent(new Halo());
        campfire.AddComponent(
            new AudioSource
            {
                Clip = NatureSounds.Fire,
                Loops = true,
                PlayOnEnable = true,
                SpatialBlend = 1,
                MaxDistance = 14,
            }
        );
        return campfire;
    }

    static void AddParticles(SceneObject campfire, string name, ParticleLook look, float height)
    {
        var part = new SceneObject(name, campfire);
        part.Transform.LocalPosition = new Vector3(0, height, 0);
        part.AddComponent(new Particles(look));
    }
}
