/*
 * Lists the body parts and colours that a human can be assembled from and publishes them as
 * assets. Register adds two meshes per part, one for each gender, and then a container that
 * describes every group, with its atlas cell and its parts, next to the skin and hair palettes.
 * Both come from the same Parts table, so the paths in the container match the meshes registered.
 * The drawing itself is done by Heads and Garments and baked by BodyPartMesh.
 */
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using static Emberhold.Client.Scene.Actors.Appearance.BodyPartGroup;

namespace Emberhold.Art.Actors.Wardrobe;

/// <summary>Registers the parts from which humans are assembled.</summary>
static class BodyCatalogue
{
    const string Folder = "Prefabs/LocationScreen/Characters/Survivor/Parts/";

    sealed record Part(BodyPartGroup Group, string Id, Action<MeshBuilder, bool> Draw)
    {
        /// <summary>
        /// For parts whose drawing ignores gender. They are still registered under both paths, with
        /// equal shapes.
        /// </summary>
        public Part(BodyPartGroup group, string id, Action<MeshBuilder> draw)
            : this(group, id, (body, _) => draw(body)) { }

        /// <summary>
        /// Set for headgear that must not be worn together with a haircut, such as the fur cap.
        /// </summary>
        public bool DisableHaircut { get; init; }

        public GenderAvailability Gender { get; init; } = GenderAvailability.Both;

        /// <summary>
        /// The order matters: Register takes index 0 as the man and index 1 as the woman.
        /// </summary>
        public string[] Paths => [$"{Folder}{Id}_man", $"{Folder}{Id}_woman"];
    }

    /// <summary>A part's position within its group is its index in saves and item records: only append.</summary>
    static readonly Part[] Parts =
    [
        new(Head, "brimmed_hat", Heads.BrimmedHat),
        new(Head, "cloth_cap", Heads.ClothCap),
        new(Head, "fur_cap", Heads.FurCap) { DisableHaircut = true },
        new(Head, "goggle_cap", Heads.GoggleCap),
        new(Head, "headscarf", Heads.Headscarf),
        new(BodyPartGroup.Mask, "spore_mask", Heads.SporeMask),
        new(Torso, "tunic", Garments.Tunic),
        new(Torso, "nettle_shirt", Garments.NettleShirt),
        new(Torso, "fur_coat", Garments.FurCoat),
        new(Torso, "lined_jacket", Garments.LinedJacket),
        new(Torso, "smith_apron", Garments.SmithApron),
        new(Torso, "herb_dress", Garments.HerbDress),
        new(Torso, "mail_coat", Garments.MailCoat),
        new(Legs, "breeches", Garments.Breeches),
        new(Legs, "nettle_trousers", Garments.NettleTrousers),
        new(Legs, "fur_trousers", Garments.FurTrousers),
        new(Feet, "foot_wraps", Garments.FootWraps),
        new(Feet, "bark_shoes", Garments.BarkShoes),
        new(Feet, "fur_boots", Garments.FurBoots),
        new(Backpack, "pedlar_pack", Garments.PedlarPack),
        new(Backpack, "satchel", Garments.Satchel),
        new(Backpack, "backpack", Garments.Backpack),
        new(Hands, "cloth_mittens", Garments.ClothMittens),
        new(Hands, "fur_mittens", Garments.FurMittens),
        new(Haircut, "short_hair", Heads.ShortHair),
        new(Haircut, "long_hair", Heads.LongHair),
        new(Haircut, "bun", Heads.Bun),
        new(Haircut, "braid", Heads.OneBraid),
        new(Haircut, "two_braids", Heads.TwoBraids) { Gender = GenderAvailability.Woman },
        new(Beard, "full_beard", Heads.FullBeard),
        new(Beard, "goatee", Heads.Goatee),
        new(Beard, "braided_beard", Heads.BraidedBeard),
    ];

    /// <summary>
    /// Characters refer to skin and hair colours by index, as the costumes in Villagers do, so
    /// inserting or reordering entries recolours them.
    /// </summary>
    static readonly string[] SkinColors = ["#D2A07C", "#EBC3A4", "#B98158", "#8D5B3C", "#62402C"];
    static readonly string[] HairColors = ["#4A3428", "#24211F", "#8A5A30", "#D4B06A", "#A8482A", "#C9C6BE"];

    public static void Register(AssetLibrary assets)
    {
        // A part limited to one gender still gets both meshes: two_braids_man exists although
        // Describe marks the part as Woman. The loop variables are fresh in each pass, so each
        // lambda keeps its own part and gender.
        foreach (var part in Parts)
        foreach (var (gender, path) in part.Paths.Index())
            assets.Add(path, () => BodyPartMesh.Bake(part.Id, part.Group, body => part.Draw(body, gender == 1)));
        assets.Add(
            CharacterGenerationContainerSO.DefaultPath,
            static () =>
                new CharacterGenerationContainerSO(
                    Array.ConvertAll(Enum.GetValues<BodyPartGroup>(), Describe),
                    Array.ConvertAll(SkinColors, Color.FromHex),
                    Array.ConvertAll(HairColors, Color.FromHex)
                )
        );
    }

    /// <summary>
    /// The filter keeps the order of the table, which makes the position in this list the part's
    /// index: "fur_coat" is the third Torso entry and so gets index 2. A group without parts gets
    /// an empty list.
    /// </summary>
    static CharacterGenerationBodypartsGroup Describe(BodyPartGroup group) =>
        new(
            group.ToString(),
            BodyPartMesh.AtlasCell(group),
            [
                .. Parts
                    .Where(part => part.Group == group)
                    .Select(static part => new CharacterGenerationBodypart(part.Id, part.Paths)
                    {
                        DisableHaircut = part.DisableHaircut,
                        Gender = part.Gender,
                    }),
            ]
        );
}
