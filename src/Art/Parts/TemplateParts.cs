using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Parts;

/// <summary>Building blocks of location templates: meshes, obstacles and marker volumes.</summary>
public static class TemplateParts
{
    /// <summary>Walls and scenery at least this high, in metres, stop blows, shots and sight.</summary>
    public const float MinCoverHeight = 1.3f;

    /// <summary>Below the line of fire, so that blows, shots and throws pass above it in both directions.</summary>
    public const float SillHeight = 0.5f;

    static readonly System.Collections.Concurrent.ConcurrentDictionary<string, Mesh> Meshes = [];

    public static Material Lit { get; } = new("lit", "scenery");

    /// <summary>For glowing parts: embers, lamps, windows.</summary>
    public static Material Emissive { get; } = new("lit", "emissive") { Glow = 1.3f };

    public static Material Swaying { get; } = CreateSwaying();

    /// <summary>For roofs and tall scenery that may cover the player.</summary>
    public static Material SeeThrough { get; } = Lit.ToSeeThrough();

    /// <summary>Soft round glow on a <see cref="Mesh.Square"/>. The renderer's tint sets its colour and strength.</summary>
    public static Material Glow { get; } = CreateGlow();

    /// <summary>Builds the mesh once and shares it from then on. The name is the cache key.</summary>
    public static Mesh Shared(string name, Action<MeshBuilder> build) =>
        Shared(
            name,
            () =>
            {
                var builder = new MeshBuilder();
                build(builder);
                return builder.Build(name);
            }
        );

    public static Mesh Shared(string name, Func<Mesh> build) =>
        Meshes.GetOrAdd(name, static (_, build) => build(), build);

    public static SceneObject AddChild(this SceneObject parent, string name, Vector3 position = default, float yaw = 0)
    {
        var child = new SceneObject(name, parent);
        child.Transform.SetLocalPose(position, Angles.FromYaw(yaw));
        return child;
    }

    public static MeshRenderer AddMesh(
        this SceneObject parent,
        Mesh mesh,
        Vector3 position = default,
        float yaw = 0,
        float scale = 1,
        Material? material = null
    )
    {
        var child = parent.AddChild(mesh.Name, position, yaw);
        child.Transform.LocalScale = new Vector3(scale);
        return child.AddComponent(new MeshRenderer(mesh, material ?? Lit));
    }

    /// <summary>
    /// Adds a solid box that also stops blows, shots and sight. Characters fight across one lower than <see cref="MinCoverHeight"/>,
    /// but cannot use what is behind it.
    /// </summary>
    public static BoxCollider AddWallBox(this SceneObject owner, Vector3 size, Vector3 position = default)
    {
        var solid = owner.AddSolidBox(size, position);
        solid.Object.AddCover(size.Y < MinCoverHeight ? size with { Y = SillHeight } : size);
        return solid;
    }

    /// <summary>Adds a box that stops blows, shots and sight, but no movement.</summary>
    public static BoxCollider AddCover(this SceneObject parent, Vector3 size, Vector3 foot = default)
    {
        var cover = parent.AddChild("cover", foot);
        cover.Layer = Layers.AttackCollider;
        return cover.AddComponent(new BoxCollider { Center = new Vector3(0, size.Y / 2, 0), Size = size });
    }

    /// <summary>A solid box standing on <paramref name="foot"/>, which paths lead around.</summary>
    public static BoxCollider AddSolidBox(this SceneObject parent, Vector3 size, Vector3 foot = default)
    {
        var solid = AddSolid(parent, foot, size, isRound: false);
        return solid.AddComponent(new BoxCollider { Center = new Vector3(0, size.Y / 2, 0), Size = size });
    }

    /// <summary>A solid column standing on <paramref name="foot"/>, which paths lead around.</summary>
    public static CapsuleCollider AddSolidColumn(
        this SceneObject parent,
        float radius,
        float height,
        Vector3 foot = default
    )
    {
        // The caps lie below the ground and above the top, so the sides are straight.
        var solid = AddSolid(
            parent,
            foot with
            {
                Y = foot.Y - radius,
            },
            new Vector3(2 * radius, height + 2 * radius, 2 * radius),
            isRound: true
        );
        return solid.AddComponent(
            new CapsuleCollider
            {
                Center = new Vector3(0, height / 2 + radius, 0),
                Radius = radius,
                Height = height + 2 * radius,
            }
        );
    }

    /// <summary>A disabled box on the ground, used only for its bounds.</summary>
    public static BoxCollider AddArea(this SceneObject parent, float width, float depth, Vector3 center = default) =>
        parent
            .AddChild("area", center)
            .AddComponent(new BoxCollider { Size = new Vector3(width, 2, depth), Enabled = false });

    /// <summary>The trigger by which the player's target search finds a controller on the same object.</summary>
    public static SphereCollider AddUseTrigger(this SceneObject target, float radius, Vector3 center = default) =>
        target.AddComponent(
            new SphereCollider
            {
                Center = center,
                Radius = radius,
                IsTrigger = true,
            }
        );

    /// <summary>Leads paths around the space above an object's foot. It blocks no movement.</summary>
    /// <param name="size">For a round obstacle, x is the diameter.</param>
    public static NavigationObstacle AddNavigationObstacle(
        this SceneObject owner,
        Vector3 size,
        bool isRound = false
    ) =>
        owner.AddComponent(
            new NavigationObstacle
            {
                Center = new Vector3(0, size.Y / 2, 0),
                Size = size,
                IsRound = isRound,
            }
        );

    public static PointLight AddLamp(
        this SceneObject parent,
        Vector3 position,
        Color color,
        float range,
        float intensity = 2
    )
    {
        var lamp = parent.AddChild("light", position);
        var light = lamp.AddComponent(
            new PointLight
            {
                Color = color,
                Range = range,
                Intensity = intensity,
                Flicker = 0.12f,
            }
        );
        lamp.AddComponent(new Halo { Size = range / 4 });
        return light;
    }

    static SceneObject AddSolid(SceneObject parent, Vector3 foot, Vector3 size, bool isRound)
    {
        var solid = parent.AddChild("solid", foot);
        solid.Layer = Layers.Obstacle;
        solid.AddNavigationObstacle(size, isRound);
        return solid;
    }

    /// <summary>Copies a "lit" material for things that are see-through where they cover the player.</summary>
    public static Material ToSeeThrough(this Material material)
    {
        var copy = material.Copy();
        copy.SetKeyword("CUTAWAY", true);
        return copy;
    }

    static Material CreateSwaying()
    {
        var material = new Material("lit", "foliage").ToSeeThrough();
        material.SetKeyword("SWAY", true);
        return material;
    }

    static Material CreateGlow()
    {
        var material = new Material("unlit", "glow") { Blend = Blend.Additive };
        material.SetKeyword("ROUND", true);
        return material;
    }
}
