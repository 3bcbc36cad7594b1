using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Vault;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>Templates of resource objects and hiding bushes, under "Nature/".</summary>
public static class Gatherables
{
    static readonly Mesh Chip = TemplateParts.Shared(
        "chip",
        static builder => builder.Box(default, new Vector3(1, 0.35f, 0.6f))
    );

    static readonly ParticleLook FallDust = CharacterEffects.Dust with
    {
        Bursts = [new Burst(0, 16)],
        Area = new Vector3(1.4f, 0.2f, 1.4f),
    };

    static readonly Color Leaf = Color.FromHex("#7F9450");

    // The ground under trees.
    static readonly Color Needles = Color.FromHex("#3E3A2A");
    static readonly Color Leaves = Color.FromHex("#64532E");
    static readonly Color Hollow = Color.FromHex("#92A8C4");
    static readonly Color Peat = Color.FromHex("#36322A");

    public static void Register(AssetLibrary assets)
    {
        Add("spruce", 3, i => Trees.Spruce(11 + i), Tree(Color.FromHex("#4C6A48"), Needles, ferns: 3));
        Add("birch", 2, i => Trees.Birch(14 + i), Tree(Color.FromHex("#D09A3C"), Leaves, stump: 0.6f, loose: 60));
        Add("snowy_spruce", 3, i => Trees.Snowed(Trees.Spruce(31 + i)), Tree(Palette.Snow, Hollow));
        Add("dead_tree", 2, i => MirePlants.DeadTree(34 + i), Tree(Color.FromHex("#8A9A78"), Peat));
        Add("boulder", 2, i => Rocks.Boulder(17 + i), Rock(Palette.Stone));
        Add("snowy_boulder", 2, i => Trees.Snowed(Rocks.Boulder(17 + i)), Rock(Palette.Stone));
        Add(
            "bog_ore",
            2,
            i => Rocks.Ore(36 + i, Color.FromHex("#4A4440"), Color.FromHex("#D0682F")),
            Rock(Palette.Rust)
        );
        Add(
            "saltpetre",
            2,
            i => Rocks.Ore(38 + i, Color.FromHex("#8A8478"), Color.FromHex("#F4F0E0")),
            Rock(Palette.Bone)
        );
        Add("pebbles", 2, i => Rocks.Pebbles(19 + i), Loose(Palette.Stone));
        Add("berry_bush", 2, i => Plants.Bush(21 + i, berries: true), Loose(Leaf, 0.8f));
        Add("mushrooms", 2, i => Plants.Mushrooms(23 + i), Loose(Palette.Rust));
        Add("reeds", 2, i => MirePlants.Reeds(40 + i), Loose(Color.FromHex("#DCC884")));
        Add("deadwood", 1, _ => Trees.Deadwood(16), Loose(Timber.Cut, 0.7f));
        Add("nettles", 1, _ => Plants.Nettles(25), Loose(Leaf));
        Add(
            "rime_caps",
            1,
            _ => VaultModels.Caps(3, VaultModels.RimeGlow * 1.3f),
            Loose(VaultModels.RimeGlow, remains: static () => VaultModels.CutStalks(3))
        );
        Add("herbs", 1, _ => Plants.Herbs(26), Loose(Palette.Bone));
        foreach (var i in (int[])[0, 1])
            assets.AddTemplate(
                $"Nature/hiding_bush_{i}",
                () => Bush(TemplateParts.Shared($"thicket {i}", () => Plants.Thicket(27 + i)))
            );

        void Add(string name, int variants, Func<int, Mesh> make, Func<Mesh, SceneObject> build)
        {
            foreach (var i in Enumerable.Range(0, variants))
            {
                var path = variants == 1 ? $"Nature/{name}" : $"Nature/{name}_{i}";
                assets.AddTemplate(path, () => build(TemplateParts.Shared(path, () => make(i))));
            }
        }
    }

    static Func<Mesh, SceneObject> Tree(Color leaves, Color bed, float stump = 0.95f, int ferns = 0, int loose = 0)
    {
        var chips = Burst(Timber.Cut * 1.2f, 9);
        var fall = Burst(leaves, 12) with
        {
            Area = new Vector3(1, 0.7f, 1),
            Speed = (0.2f, 0.9f),
            Spread = 120,
            Life = (1.2f, 1.9f),
            Acceleration = new Vector3(0, -4, 0),
            Drag = 2,
            Turbulence = 0.6f,
        };
        return mesh =>
        {
            var tree = Resource(mesh, MinimapMark.Tree, 0.75f, solidRadius: 0.28f, solidHeight: 3);
            (tree.ShakeAngle, tree.DissolveSpeed) = (4, 0.33f);
            tree.HitEffects.AddRange([(chips, 1.2f), (fall, 4)]);
            tree.FallEffect = (FallDust, 2.6f);
            tree.MeshTransform.Object.AddMesh(
                TemplateParts.Shared(
                    $"tree foot {(bed, stump, ferns, loose)}",
                    () => Trees.Foot(10, bed, stump, ferns, loose)
                )
            );

            var trunk = tree.ResourceRenderer.Object;
            var height = mesh.Bounds.Max.Y * 0.8f;
            trunk.Layer = Layers.Physical;
            trunk.AddComponent(
                new CapsuleCollider
                {
                    Center = new Vector3(0, height / 2, 0),
                    Radius = 0.4f,
                    Height = height,
                    Enabled = false,
                }
            );
            tree.ResourceRigidbody = trunk.AddComponent(
                new Body
                {
                    Mass = 0.16f,
                    IsKinematic = true,
                    Enabled = false,
                }
            );
            return tree.Object;
        };
    }

    static Func<Mesh, SceneObject> Rock(Color color)
    {
        var chips = Burst(color * 1.15f, 11);
        return mesh =>
        {
            var rock = Resource(mesh, MinimapMark.Rock, 1.15f, solidRadius: 0.65f, solidHeight: 1);
            (rock.ShakeAngle, rock.DissolveSpeed) = (3, 1.8f);
            rock.HitEffects.Add((chips, 0.7f));
            return rock.Object;
        };
    }

    /// <summary>Picked by hand and walked through.</summary>
    static Func<Mesh, SceneObject> Loose(Color color, float radius = 0.55f, Func<Mesh>? remains = null)
    {
        var bits = Burst(color, 6) with { Speed = (1.5f, 2.6f) };
        return mesh =>
        {
            var loose = Resource(mesh, MinimapMark.Plant, radius);
            (loose.ShakeAngle, loose.DissolveSpeed) = (9, 3);
            loose.HitEffects.Add((bits, 0.3f));
            if (remains is not null)
                loose.MeshTransform.Object.AddMesh(remains());
            return loose.Object;
        };
    }

    static LocationResourceContainer Resource(
        Mesh mesh,
        MinimapMark mark,
        float radius,
        float solidRadius = 0,
        float solidHeight = 0
    )
    {
        var root = new SceneObject(mesh.Name);
        var material = mark == MinimapMark.Tree ? TemplateParts.Swaying : TemplateParts.Lit;
        var pivot = root.AddChild("mesh");
        var solid = solidRadius > 0 ? root.AddSolidColumn(solidRadius, solidHeight) : null;
        solid?.Object.Tag = LocationControllerBlockedSlots.BuilderObstacle;
        var container = root.AddComponent(
            new LocationResourceContainer
            {
                MeshTransform = pivot.Transform,
                ResourceRenderer = pivot.AddMesh(mesh, material: material),
                ResourceMaterial = material,
                MiniMapIconLive = root.AddMinimapIcon(mark),
                Collider = solid,
                Obstacle = solid?.GetComponent<NavigationObstacle>(),
                ColliderDistance = (Collider?)solid ?? root.AddArea(0.5f, 0.5f),
                UseCollider = root.AddUseTrigger(radius),
            }
        );
        root.AddComponent(new LocationResourceController { Container = container });
        return container;
    }

    static SceneObject Bush(Mesh mesh)
    {
        var root = new SceneObject(mesh.Name);
        var container = root.AddComponent(
            new LocationBushContainer
            {
                MeshTransform = root.AddMesh(mesh).Transform,
                Collider = root.AddComponent(
                    new SphereCollider
                    {
                        Center = new Vector3(0, 0.6f, 0),
                        Radius = 1,
                        IsTrigger = true,
                    }
                ),
                BushMaterial = TemplateParts.Lit,
            }
        );
        return root.AddComponent(new LocationBushController { Container = container }).Object;
    }

    /// <summary>Chips that fly up once and fall.</summary>
    public static ParticleLook Burst(Color color, int count) =>
        new()
        {
            Mesh = Chip,
            Material = TemplateParts.Lit,
            Loops = false,
            Duration = 0.1f,
            Bursts = [new Burst(0, count)],
            Life = (0.6f, 0.9f),
            Size = (0.1f, 0.2f),
            Speed = (2.5f, 4.5f),
            Spread = 70,
            Area = new Vector3(0.15f),
            Spin = (-600, 600),
            Acceleration = new Vector3(0, -11, 0),
            Colors = Gradient.Of(color, color * 0.85f),
        };
}
