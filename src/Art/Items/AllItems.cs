using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Construction;
using Emberhold.Art.Parts;
using Emberhold.Art.Pets;
using Emberhold.Art.Vault;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Items;

/// <summary>
/// Inventory item models and icons. Both share one path: the template is the model, and the sprite is rendered from it.
/// </summary>
static class AllItems
{
    const string Path = "Icons/Items/";

    /// <summary>In UI units.</summary>
    const float IconSize = 96;

    static readonly Material[] ItemMaterials = [new("lit", "items"), new("unlit", "flames")];

    // Icon camera angles: upright items from the front and above, flat ones from high above, long ones from the side
    // with the tip up.
    static readonly Vector3 Standing = new(26, -28, 0);
    static readonly Vector3 Hanging = new(10, -18, 0);
    static readonly Vector3 Lying = new(62, 0, 0);
    static readonly Vector3 Long = new(8, 285, -45);

    static readonly (string Name, Action<MeshBuilder> Draw, Vector3 CameraAngles)[] List =
    [
        ("wood", Materials.Wood, Standing),
        ("bark", Materials.Bark, Standing),
        ("stone", Materials.Stone, Standing),
        ("flint", Materials.Flint, Standing),
        ("fibre", Materials.Fibre, Long),
        ("resin", Materials.Resin, Lying),
        ("charcoal", Materials.Charcoal, Standing),
        ("bone", Materials.Bone, Long),
        ("feather", Materials.Feather, Long),
        ("fat", Materials.Fat, Standing),
        ("sinew", Materials.Sinew, Lying),
        ("hide", Materials.Hide, Lying),
        ("leather", Materials.Leather, Standing),
        ("rope", Materials.Rope, Standing),
        ("cloth", Materials.Cloth, Standing),
        ("berries", Food.Berries, Standing),
        ("mushrooms", Food.Mushrooms, Standing),
        ("roasted_mushrooms", Food.RoastedMushrooms, Long),
        ("raw_meat", Food.RawMeat, Lying),
        ("cooked_meat", Food.CookedMeat, Long),
        ("dried_meat", Food.DriedMeat, Hanging),
        ("broth", Food.Broth, Standing),
        ("herbs", Food.Herbs, Hanging),
        ("herbal_tea", Food.HerbalTea, Standing),
        ("waterskin", Food.Waterskin, Hanging),
        ("full_waterskin", Food.FullWaterskin, Hanging),
        ("bandage", Food.Bandage, Standing),
        ("poultice", Food.Poultice, Standing),
        ("hatchet", Tools.Hatchet, Long),
        ("pickaxe", Tools.Pickaxe, Long),
        ("knife", Tools.Knife, Long),
        ("club", Tools.Club, Long),
        ("spear", Tools.Spear, Long),
        ("bow", Tools.Bow, Long),
        ("torch", Tools.Torch, Long),
        ("arrow", Tools.Arrow, Long),
        ("throwing_stone", SiegeGear.ThrowingStone, Standing),
        ("pitch_pot", SiegeGear.PitchPot, Hanging),
        ("iron_axe", SiegeGear.IronAxe, Long),
        ("c4_explosive", SiegeGear.Charge, Hanging),
        ("saltpetre", SiegeGear.Saltpetre, Standing),
        ("punched_card", SiegeGear.PunchedCard, Hanging),
        ("powder", SiegeGear.Powder, Standing),
        ("barbed_spear", Weapons.BarbedSpear, Long),
        ("scythe", Weapons.Scythe, Long),
        ("arbalest", Weapons.Arbalest, new(60, 215, 0)),
        ("scattergun", Weapons.Scattergun, Long),
        ("signal_pistol", Weapons.SignalPistol, Long),
        ("mortar", Weapons.Mortar, Long),
        ("crank_gun", Weapons.CrankGun, Long),
        ("masterwork_bow", Weapons.MasterworkBow, Long),
        ("masterwork_scattergun", Weapons.MasterworkScattergun, Long),
        ("masterwork_mortar", Weapons.MasterworkMortar, Long),
        ("bolt", Weapons.Bolts, Long),
        ("barbed_bolt", Weapons.BarbedBolts, Long),
        ("spruce_tonic", Gear.SpruceTonic, Standing),
        ("salve", Gear.Salve, Standing),
        ("spyglass", Gear.Spyglass, Long),
        ("zither", Gear.Zither, Lying),
        ("snare", Snare.Draw, Lying),
        ("cloth_cap", Clothes.ClothCap, Hanging),
        ("cloth_shirt", Clothes.ClothShirt, Hanging),
        ("cloth_trousers", Clothes.ClothTrousers, Hanging),
        ("bark_shoes", Clothes.BarkShoes, Standing),
        ("cloth_mittens", Clothes.ClothMittens, Hanging),
        ("fur_cap", Clothes.FurCap, Hanging),
        ("fur_coat", Clothes.FurCoat, Hanging),
        ("mail_coat", Clothes.MailCoat, Hanging),
        ("fur_trousers", Clothes.FurTrousers, Hanging),
        ("fur_boots", Clothes.FurBoots, Standing),
        ("fur_mittens", Clothes.FurMittens, Hanging),
        ("satchel", Clothes.Satchel, Hanging),
        ("backpack", Clothes.Backpack, Hanging),
        ("plank", Materials.Planks, Standing),
        ("bog_ore", Metals.BogOre, Standing),
        ("iron", Metals.Iron, Standing),
        ("steel", Metals.Steel, Standing),
        ("rusty_gear", Metals.RustyGear, Hanging),
        ("gear", Metals.Gear, Hanging),
        ("fuse", VaultItems.Fuse, new(20, 0, -35)),
        ("rime_cap", VaultItems.RimeCap, Standing),
        ("spore_mask", VaultItems.SporeMask, new(10, 155, 0)),
        ("barley", VaultItems.Barley, new(5, 0, -25)),
        ("bread", VaultItems.Bread, Standing),
        ("boar_skull", Trophies.BoarSkull, Standing),
        (
            "pup_hound",
            static mesh => KennelModels.PupInBasket(mesh, Hounds.Coats[0], isSpitz: false),
            Hounds.PortraitAngles
        ),
        (
            "pup_spitz",
            static mesh => KennelModels.PupInBasket(mesh, Hounds.Coats[2], isSpitz: true),
            Hounds.PortraitAngles
        ),
        (
            "pup_ember",
            static mesh => KennelModels.PupInBasket(mesh, Hounds.Coats[3], isSpitz: true),
            Hounds.PortraitAngles
        ),
        ("foundling", KennelModels.Foundling, Hounds.PortraitAngles),
        ("berry_dye", Trophies.BerryDye, Standing),
        ("amber", Trophies.Amber, Hanging),
        .. StructureModels.Furniture.Select(model => (model.Id, (Action<MeshBuilder>)model.DrawComplete, Standing)),
    ];

    public static IEnumerable<string> Paths => List.Select(static item => Path + item.Name);

    public static void Register(AssetLibrary assets)
    {
        foreach (var (name, draw, cameraAngles) in List)
            Add(assets, Path, name, draw, cameraAngles);
    }

    /// <summary>Registers a model and the icon rendered from it.</summary>
    public static void Add(
        AssetLibrary assets,
        string folder,
        string name,
        Action<MeshBuilder> draw,
        Vector3 cameraAngles
    )
    {
        var mesh = new Lazy<Mesh>(() => Build(name, draw));
        assets.AddTemplate(folder + name, () => CreateObject(mesh.Value));
        assets.Add(
            folder + name,
            () => ModelPicture.SharedIcon(folder + name, IconSize, () => mesh.Value, cameraAngles)
        );
    }

    static Mesh Build(string name, Action<MeshBuilder> draw)
    {
        var builder = new MeshBuilder();
        draw(builder);
        return builder.Build(name);
    }

    static SceneObject CreateObject(Mesh mesh)
    {
        var item = new SceneObject(mesh.Name);
        item.AddComponent(new MeshRenderer(mesh, ItemMaterials.AsSpan(0, mesh.SubMeshCount)));
        return item;
    }
}
