/*
 * Builds two kinds of camp fire as scene objects. Build returns one that burns from the start,
 * with its looping sound, while BuildFirepit returns one whose flames hang under a child object
 * that the container lists among the objects to enable. Both take their meshes from CampfireMeshes
 * and their flames, sparks, smoke and light from AddFire, so a change there shows in both.
 * AddWarmth hangs a trigger volume on a fire that is handed to it.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Sounds;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Campfires;

/// <summary>Campfire template: logs in a stone ring, with flames, smoke, sparks and a point light.</summary>
public static class Campfire
{
    /// <summary>
    /// Radius of the trigger sphere that BuildFirepit hangs on its root; AddWarmth takes a radius
    /// of its own and does not read this one.
    /// </summary>
    public const float WarmthRadius = 4;

    static readonly Material Lit = new("lit", "campfire");

    public static SceneObject Build()
    {
        var campfire = new SceneObject("campfire");
        campfire.AddComponent(new MeshRenderer(CampfireMeshes.Hearth(), Lit));
        new SceneObject("logs", campfire).AddComponent(new MeshRenderer(CampfireMeshes.Logs(), Lit));
        AddFire(campfire);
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

    /// <summary>The fire ring that players light.</summary>
    public static SceneObject BuildFirepit()
    {
        var root = new SceneObject("firepit");
        root.AddMesh(TemplateParts.Shared("hearth", CampfireMeshes.Hearth));
        root.AddMesh(TemplateParts.Shared("campfire logs", CampfireMeshes.Logs));
        root.AddSolidColumn(0.7f, 1);
        // A hint that the fire can be lit, too dim to be taken for one that burns.
        root.AddMesh(TemplateParts.Shared("last embers", LastEmbers), material: TemplateParts.Emissive);
        // This child must exist before the container below, whose initializer adds the
        // CampfireArea to it, beside the sphere trigger.
        var area = root.AddChild("warmth");
        area.AddComponent(new SphereCollider { Radius = WarmthRadius, IsTrigger = true });
        // C# runs the initializer before it calls AddComponent, so the use trigger, icon, area and
        // ember mesh are in place when the container joins the root.
        var container = root.AddComponent(
            new CampfireContainer
            {
                UseCollider = root.AddUseTrigger(1),
                MiniMapIconLive = root.AddMinimapIcon(MinimapMark.Fire),
                ResourceChecker = root.AddArea(2.2f, 2.2f),
                CampfireArea = area.AddComponent<CampfireArea>(),
                LightRenderer = root.AddMesh(TemplateParts.Shared("embers", Embers)),
            }
        );
        // The whole fire sits under one child, so a single entry in EnableObjects covers
        // particles, light and halo.
        var fire = root.AddChild("fire");
        AddFire(fire);
        container.EnableObjects.Add(fire);
        return root.AddComponent(new CampfireController { Container = container }).Object;
    }

    /// <summary>Adds flames, sparks, smoke and their light.</summary>
    public static void AddFire(SceneObject campfire)
    {
        // Heights are local to the fire. The logs reach up to 0.62, so flames start among them and
        // sparks at 0.7, just over their tips.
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
    }

    /// <summary>Adds the volume in which a fire warms people while its object is active.</summary>
    public static void AddWarmth(SceneObject fire, float radius)
    {
        var area = fire.AddChild("warmth");
        area.AddComponent(new SphereCollider { Radius = radius, IsTrigger = true });
        area.AddComponent<WarmthArea>();
    }

    static void Embers(MeshBuilder builder)
    {
        builder.Color = Palette.Rust;
        // Turning by 137.5 degrees a step lays nine rocks in a loose spiral, from 0.1 to 0.1 + 8 *
        // 0.04 = 0.42 off the centre, well inside the stones at 0.72.
        for (var i = 0; i < 9; i++)
            builder.Rock(
                Angles.Direction(i * 137.5f) * (0.1f + i * 0.04f) + new Vector3(0, 0.08f, 0),
                new Vector3(0.14f),
                i,
                detail: 0
            );
    }

    static void LastEmbers(MeshBuilder builder)
    {
        // Five rocks fan over one side, from 170 to 170 + 4 * 28 = 282 degrees. Even ones are
        // lighter and lie 0.36 out, odd ones 0.48, and the sizes run 0.2, 0.17, 0.14 and start
        // again.
        for (var i = 0; i < 5; i++)
        {
            builder.Color = Color.FromHex(i % 2 == 0 ? "#8C3A1E" : "#6B2718");
            builder.Rock(
                Angles.Direction(170 + i * 28) * (0.36f + i % 2 * 0.12f) + new Vector3(0, 0.1f, 0),
                new Vector3(0.2f - i % 3 * 0.03f),
                30 + i,
                detail: 0
            );
        }
    }

    static void AddParticles(SceneObject campfire, string name, ParticleLook look, float height)
    {
        var part = new SceneObject(name, campfire);
        part.Transform.LocalPosition = new Vector3(0, height, 0);
        part.AddComponent(new Particles(look));
    }
}
