/*
 * Lays out the four storeys of the vault as scenery: rooms, lifts, lamps, furniture and growth.
 * Register hands Decor one builder per storey under a location name, along with the machine
 * templates and the lift dialog. Each builder sets out its rooms with a FloorPlan first and then
 * furnishes them from fixed x and z coordinates, so those numbers only make sense against the
 * rooms above them. Lights, doors, steam and the camera are tied to the game by trigger names,
 * which have to match the ones the content sets. The builders keep no state between calls.
 */
using System.Numerics;
using Emberhold.Art.Locations;
using Emberhold.Art.Locations.Places;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Scene.Props;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Vault;

/// <summary>The four storeys of the Seed Vault. Doors, machines with a state, chests and creatures are placed by the content.</summary>
static class SeedVault
{
    /// <summary>
    /// Trigger passed to the steam jets in the nursery. The lever template does not name it: a
    /// lever sets the trigger of its record, so that record has to use this same string.
    /// </summary>
    const string LeverPulled = "vault_lever_pulled";
    /// <summary>
    /// Shared by the lights of the rime buds and by the camera in the root hall, so that both
    /// respond to the same moment.
    /// </summary>
    const string BossFight = "boss_fight";

    static readonly Color Tiles = Color.FromHex("#6C737A");
    /// <summary>
    /// Blended, because the mesh is a patch of light laid over the snow; drawn opaque, it would
    /// cover the ground.
    /// </summary>
    static readonly Material Spill = new("unlit", "light on snow") { Blend = Blend.Transparent, Order = -20 };
    static readonly Color Spores = Color.FromHex("#B48CD8");

    /// <summary>
    /// Asks for the mesh by its key at each use, so this class holds no mesh of its own and the
    /// gatehouse and the storerooms go through the same key.
    /// </summary>
    static Mesh Shelf => TemplateParts.Shared("seed shelf", VaultModels.Shelf);

    public static void Register(AssetLibrary assets)
    {
        VaultMachines.Register(assets);
        // Handed over as a function, so this line describes how to build the dialog and does not
        // build it itself.
        assets.AddTemplate("Prefabs/Ui/LiftDialog", static () => VaultDialogs.Lift().Object);
        // The part after "vault_" is the floor name that VaultDialogs.Lift uses for its texts
        // (gatehouse, stores, nursery, root_hall). A renamed storey needs both places changed.
        Decor.Register(assets, "vault_gatehouse", Gatehouse);
        Decor.Register(assets, "vault_stores", Storerooms);
        Decor.Register(assets, "vault_nursery", Nursery);
        Decor.Register(assets, "vault_root_hall", RootHall);
    }

    static void Gatehouse(Decor decor)
    {
        // The one storey that is not underground. The room runs from x -6 to 6 and z 2 to 12, and
        // the gap at (0, 2) is the mouth in the middle of its front wall.
        new FloorPlan(decor, "gatehouse").Room(-6, 2, 6, 12, Tiles).Gap(0, 2).Finish(isUnderground: false);
        decor.KeepClear(0, 2, 20, 30);
        decor.AddEntranceMark(-10, "vault board", EntranceMarks.Vault);
        decor.AddTrail(Color.FromHex("#9AA6B2"), new(0, 2, 1), new(-0.6f, 1.5f, -9), new(0.5f, 1.3f, -24));
        // AddLift expects a wall at +z, and each storey puts the lift 1.1 in front of it: here the
        // wall is at 12 and the lift at 10.9, further down 8 and 6.9, 8 and 6.9, and -4 and -5.1.
        decor.AddLift(-2.5f, 10.9f);
        decor.AddComputer(3, 10.9f);
        decor.AddSolid(Shelf, 5.1f, 6, 90);
        decor.AddSolid(Landmarks.Crate, -4.8f, 3.6f, 15);

        // The parts added to this volume go with its HideTop component, so whatever should vanish
        // with the top has to be added here and not to the root. The volume stands at z 6, and the
        // offset of -6 on each mesh takes that back, because the models are drawn around the
        // origin of the storey.
        var top = decor.AddVolume(0, 6, 12, 12);
        top.AddMesh(TemplateParts.Shared("vault prow", VaultModels.Prow), new Vector3(0, 0, -6));
        top.AddMesh(
            TemplateParts.Shared("vault emblem", VaultModels.Emblem),
            new Vector3(0, 0, -6),
            material: TemplateParts.Emissive
        );
        top.AddComponent<HideTop>();
        top.AddMesh(TemplateParts.Shared("vault portal", VaultModels.Portal), new Vector3(0, 0, -6));
        top.AddMesh(
            TemplateParts.Shared("vault portal light", VaultModels.PortalLight),
            new Vector3(0, 0, -6),
            material: TemplateParts.Emissive
        );
        // Solid sides of the portal. Each box is 1 wide and centred 2.6 from the middle, which
        // leaves a passage from -2.1 to 2.1, 4.2 wide.
        foreach (var x in (ReadOnlySpan<float>)[-2.6f, 2.6f])
            decor.Root.AddSolidBox(new Vector3(1, 3, 2.6f), new Vector3(x, 0, 0.5f));
        // Added to the root and not to the top, so the light on the snow stays when the top is
        // hidden. As light it must not cast a shadow.
        decor
            .Root.AddMesh(TemplateParts.Shared("vault light on snow", VaultModels.Spill), material: Spill)
            .CastsShadow = false;
        top.AddMesh(TemplateParts.Shared("vault overgrowth", VaultModels.Overgrowth), new Vector3(0, 0, -6));
        decor.Root.AddLamp(new Vector3(0, 1.7f, 0.4f), VaultModels.RimeGlow, 9, 1.6f);
        AddRocks(decor);

        // A line of lamps along the trail leads to the mouth.
        var lamps = (((float X, float Z)[])[(-3.9f, -1.6f), (-3.4f, -7), (-2.2f, -12.5f)])
            .Select(at => decor.AddWorkLamp(at.X, at.Z, range: 5))
            .ToList();
        // Pairs each lamp with the next, so three lamps give two cables and the last starts none.
        // The list above has to be made with ToList: Zip reads it twice, and a lazy Select would
        // build a second set of lamps.
        foreach (var (from, to) in lamps.Zip(lamps.Skip(1)))
            decor.AddCable(from, to);
        // AddWorkLamp returns the transform of the light and not of the stand, so the wire runs
        // from the hook at height 5.6 down to the lamp head at 2.6.
        decor.HangWire(
            decor.Root.AddChild("roof hook", new Vector3(6.2f, 5.6f, 3)).Transform,
            decor.AddWorkLamp(10.5f, -4.5f, range: 5)
        );
        decor.Add(VaultModels.Roots(9, 6), 4, 1.5f);
        AddGrowth(decor, (4.4f, 0.6f), (-6.9f, 3));
    }

    /// <summary>The hill around the gatehouse. Solid, but without areas of its own: other objects keep their places.</summary>
    static void AddRocks(Decor decor)
    {
        // The sign of x picks one of two crags, so the two sides of the hill differ. The angle is
        // mixed from the position to vary the look without a random source: (-7.7, 4.2) gives -308
        // + 126 = -182 degrees at each build.
        foreach (
            var (x, z, size) in ((float, float, float)[])
                [
                    (-7.7f, 4.2f, 1),
                    (-7.9f, 8, 1.3f),
                    (-6.4f, 12.6f, 1.4f),
                    (-1.5f, 13.8f, 1.5f),
                    (3.4f, 13.6f, 1.3f),
                    (7.9f, 10, 1.4f),
                    (7.7f, 5.6f, 1.1f),
                ]
        )
            decor
                .Add(WolfFell.Crag(x > 0 ? 3 : 4), x, z, x * 40 + z * 30, size * 0.62f)
                .AddSolidBox(new Vector3(2.6f, 2, 2.4f));
    }

    static void Storerooms(Decor decor)
    {
        // The gaps lie on walls that two rooms share: (-4, 2) on the wall at x -4, and (6, -8) on
        // the wall at z -8 that leads to the roofed back room. Moving a room means moving its gaps
        // too.
        new FloorPlan(decor, "stores")
            .Room(-16, -4, -4, 8, Tiles)
            .Room(-4, -8, 14, 8, Color.FromHex("#666A6C"))
            .Room(0, -16, 12, -8, Color.FromHex("#6A5E54"), isRoofed: true)
            .Gap(-4, 2)
            .Gap(6, -8, VaultMachines.Power)
            .Finish();
        decor.AddLift(-10, 6.9f);
        // With yaw 0 the shelves stand along the wall at z 8 or in rows across the room; with 90
        // they stand along the walls on the right, at x 14 and x 12.
        foreach (
            var (x, z, yaw) in ((float, float, float)[])
                [
                    (-1.6f, 7.1f, 0),
                    (6.6f, 7.1f, 0),
                    (13.1f, 0.5f, 90),
                    (13.1f, -3, 90),
                    (-0.5f, -2.4f, 0),
                    (-0.5f, -5.4f, 0),
                    (8.5f, -2.4f, 0),
                    (11.1f, -11, 90),
                ]
        )
            decor.AddSolid(Shelf, x, z, yaw);
        foreach (var (x, z) in ((float, float)[])[(-14.6f, 6.6f), (-13.3f, 6.8f), (-5.4f, -2.6f), (1.4f, -9.4f)])
            decor.AddSolid(Landmarks.Crate, x, z, x * 40);
        decor.AddSolid(Landmarks.Barrel, -5.3f, 6.6f);
        decor.Add(Landmarks.Sack, 10.6f, -14.6f);
        decor.AddFire(5, -13);
        // Same point as the gap to the back room, so the lantern hangs over that doorway and
        // lights the side towards +z.
        decor.AddDoorLantern(6, -8);

        // These lamps wait for the same trigger as the gap at (6, -8), so light and passage both
        // depend on the power. Four lamps in this order give three cables.
        var lamps = (((float X, float Z)[])[(-3, 5), (8.6f, 4.4f), (11.6f, -6), (2.4f, -6.6f)])
            .Select(at => decor.AddWorkLamp(at.X, at.Z, VaultMachines.Power))
            .ToList();
        foreach (var (from, to) in lamps.Zip(lamps.Skip(1)))
            decor.AddCable(from, to);
        // Same spot as one of the shelves above, so the roots grow around it. Move the two
        // together.
        decor.Add(VaultModels.Roots(9, 6), 8.5f, -2.4f);
        AddGrowth(decor, (10.6f, -1.8f), (-2.8f, -7));
    }

    static void Nursery(Decor decor)
    {
        // The corridor from x -8 to 4 joins the lift room to the large planted room, with a gap in
        // each end wall. The fourth room touches the large one along x 4 between z -12 and -6, and
        // its gap at z -10 lies within that stretch.
        new FloorPlan(decor, "nursery")
            .Room(-18, -4, -8, 8, Tiles)
            .Room(-8, -2, 4, 2, Color.FromHex("#6E625A"), isRoofed: true)
            .Room(4, -12, 18, 10, Color.FromHex("#5E7468"), isRoofed: true)
            .Room(-6, -14, 4, -6, Color.FromHex("#8C9A9E"), isRoofed: true)
            .Gap(-8, 0, VaultMachines.NurseryOpen)
            .Gap(4, 0)
            .Gap(4, -10, VaultMachines.OnPlate)
            .Finish();
        decor.AddLift(-14, 6.9f);
        decor.AddSolid(Landmarks.Barrel, -16.8f, -2.8f);
        // Three jets, 3 apart, on the middle line of the corridor, which is 4 wide, so the way to
        // the planted room leads past each of them.
        foreach (var x in (ReadOnlySpan<float>)[-5, -2, 1])
            decor.AddSteamJet(x, 0, LeverPulled);
        // Both beacons sit on the wall at x 4, at equal distances on either side of the gap at (4,
        // 0).
        decor.AddBeacon(4, 4);
        decor.AddBeacon(4, -4);
        foreach (
            var (x, z) in ((float, float)[])
                [
                    (7.5f, 8.6f),
                    (11.6f, 8.6f),
                    (10.5f, 3.4f),
                    (15.4f, 3.4f),
                    (6.8f, -4.4f),
                    (15.4f, -4.4f),
                    (15.4f, -10.6f),
                ]
        )
            decor.AddSolid(TemplateParts.Shared("planter", VaultModels.Planter), x, z);
        decor.AddCloud("spores", 11, -4.6f, Spores);
        decor.AddCloud("spores", 13.4f, 6, Spores);
        decor.AddGraspingRime(10, -0.4f);
        decor.AddGraspingRime(8.6f, -8.6f);
        decor.AddWorkLamp(-1, -7);
        decor.AddWorkLamp(-3.5f, 1.4f);
        AddGrowth(decor, (16.8f, 0), (5.2f, 6.4f), (12.4f, -10.8f));
    }

    static void RootHall(Decor decor)
    {
        // The two rooms share the wall at x -10 from z -14 to -4, and the gap at z -10 is the way
        // from the lift into the hall.
        new FloorPlan(decor, "root hall")
            .Room(-18, -14, -10, -4, Tiles)
            .Room(-10, -14, 16, 12, Color.FromHex("#62647A"))
            .Gap(-10, -10)
            .Finish();
        decor.AddLift(-14, -5.1f);
        decor.Add(VaultModels.Roots(15, 12), 5, 1);
        // The x values are whole numbers, so x * 90 gives only quarter turns: -3 gives -270 and 4
        // gives 360.
        foreach (var (x, z) in ((float, float)[])[(-3, -6), (-3, 6), (4, -9), (12, -6), (12, 8), (4, 9)])
            decor.AddSolid(TemplateParts.Shared("root pillar", VaultModels.Pillar), x, z, x * 90);
        // AddSwitchedLight returns the light itself, which is why its intensity can be set at the
        // end of the chain.
        foreach (var (x, z) in ((float, float)[])[(2.4f, -2), (8, -1.4f), (7.2f, 4), (2, 3.4f)])
            decor
                .Add(TemplateParts.Shared("rime buds", VaultModels.Buds), x, z, x * 50, 1, TemplateParts.Emissive)
                .AddSwitchedLight(new Vector3(0, 2, 0), VaultModels.RimeGlow, 9, BossFight)
                .Intensity = 1.1f;
        decor.Root.AddComponent(new CameraTriggerController { Trigger = BossFight, Distance = 30 });
        decor.Add(Landmarks.Bones, -6, -9, 40);
        decor.Add(Landmarks.Bones, 1, -4, 200);
        AddGrowth(decor, (-4.2f, -4.8f), (15.2f, 2), (7.6f, 11.2f), (-9.2f, 11.2f), (10.6f, -5));
    }

    /// <summary>Large mushrooms that light their surroundings.</summary>
    static void AddGrowth(Decor decor, params (float X, float Z)[] places)
    {
        // The mesh is the same at each place and only the angle differs, x * 70. The lamp hangs on
        // the root and not on the caps, so its height of 1.9 is not doubled by their scale of 2.
        foreach (var (x, z) in places)
        {
            var caps = decor.Add(VaultModels.Caps(1, Spores * 0.58f), x, z, x * 70, 2, TemplateParts.Emissive);
            caps.AddSolidBox(new Vector3(0.6f, 1, 0.6f));
            decor.Root.AddLamp(new Vector3(x, 1.9f, z), Spores, 9, 1.5f);
        }
    }
}
