/*
 * Describes a human body as plain indices, which CharacterGenerationController turns into a mesh
 * and an atlas. The description comes either from a character's stats and equipment or, through
 * OfDummy, from the items on a stand. Both ways split the single head slot into headgear or mask
 * and replace a missing torso, legs or feet with part 0, so that the body has no gaps. Optional
 * parts use -1, which the generator skips.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.ModelViews;

namespace Emberhold.Client.Scene.Actors.Appearance;

/// <summary>
/// Texture size depends only on whether the type is Player; Npc and Monster are treated alike
/// there.
/// </summary>
public enum CharacterType
{
    Player,
    Npc,
    Monster,
}

/// <summary>The context in which a body is shown, which decides its texture size.</summary>
public readonly record struct CharacterVisualContext(bool IsPreview, CharacterType CharacterType)
{
    public static CharacterVisualContext World(CharacterType type) => new(false, type);

    public static CharacterVisualContext Preview(CharacterType type) => new(true, type);
}

/// <summary>Body part index per clothing group; -1 is an empty slot.</summary>
public readonly record struct ClothesSlots(
    int Head,
    int Mask,
    int Torso,
    int Legs,
    int Feet,
    int Backpack,
    int Hands = -1
)
{
    /// <summary>
    /// Torso, legs and feet point at entry 0 of their groups, not at -1, because the bare body is
    /// itself made of those parts.
    /// </summary>
    public static readonly ClothesSlots Naked = new(-1, -1, 0, 0, 0, -1);

    /// <summary>The clothing groups in generation order.</summary>
    public static IReadOnlyList<BodyPartGroup> Groups { get; } =
    [
        BodyPartGroup.Head,
        BodyPartGroup.Mask,
        BodyPartGroup.Torso,
        BodyPartGroup.Legs,
        BodyPartGroup.Feet,
        BodyPartGroup.Backpack,
        BodyPartGroup.Hands,
    ];

    /// <summary>
    /// Haircut and Beard throw because they are stored in CharacterGenerationData. A new clothing
    /// group needs an arm here as well as an entry in Groups, since the generator looks up each
    /// listed group.
    /// </summary>
    public int this[BodyPartGroup group] =>
        group switch
        {
            BodyPartGroup.Head => Head,
            BodyPartGroup.Mask => Mask,
            BodyPartGroup.Torso => Torso,
            BodyPartGroup.Legs => Legs,
            BodyPartGroup.Feet => Feet,
            BodyPartGroup.Backpack => Backpack,
            BodyPartGroup.Hands => Hands,
            _ => throw new ArgumentOutOfRangeException(nameof(group), $"ClothesSlots does not contain group {group}"),
        };
}

/// <summary>Describes a human body as indices into the catalogue; -1 means none.</summary>
/// <param name="Gender">0 for a man, 1 for a woman.</param>
public readonly record struct CharacterGenerationData(
    int Gender,
    int SkinColor,
    int HaircutColor,
    int Haircut,
    int Beard,
    ClothesSlots Clothes
)
{
    /// <summary>A character's saved looks and worn equipment.</summary>
    public CharacterGenerationData(CharacterModelView character, bool hideBackpack = false)
        : this(
            Stat(character, "gender", 0),
            Stat(character, "skin_color"),
            Stat(character, "hair_color"),
            Stat(character, "hair"),
            Stat(character, "beard"),
            Worn(character, hideBackpack)
        ) { }

    /// <summary>A hairless figure in the clothes that a stand holds.</summary>
    public static CharacterGenerationData OfDummy(DummyBuilding dummy)
    {
        // Headgear and mask share one slot, so at most one of the two indices is set; with the
        // slot empty both are -1.
        var head = Worn("head");
        var clothes = new ClothesSlots(
            head is { IsHeadMask: false } ? head.Bodypart : -1,
            head is { IsHeadMask: true } ? head.Bodypart : -1,
            Worn("chest")?.Bodypart ?? 0,
            Worn("legs")?.Bodypart ?? 0,
            Worn("boots")?.Bodypart ?? 0,
            Worn("backpack")?.Bodypart ?? -1,
            Worn("hands")?.Bodypart ?? -1
        );
        return new(dummy.Gender, SkinColor: 0, HaircutColor: 0, Haircut: -1, Beard: -1, clothes);

        // If several cells carry the same tag, the last one counts. A missing cell and an empty
        // one both give null, which the callers above turn into 0 or -1.
        InventoryStackView? Worn(string tag) =>
            dummy.Inventories.Cells.OfType<TagInventoryCell>().LastOrDefault(cell => cell.Tag == tag)?.Stack
                is { } stack
                ? dummy.Context.References.InventoryStackViews[stack.Id]
                : null;
    }

    /// <summary>
    /// A stat that the character lacks gives the fallback. The default of -1 means no hair or
    /// beard, and for a colour no tint; gender falls back to 0 because it is used as a position in
    /// the path lists.
    /// </summary>
    static int Stat(CharacterModelView character, string id, int fallback = -1) =>
        character.Model.Stats.TryGetValue(id, out var stat) ? Numbers.ToInt(stat.GetAmount()) : fallback;

    static ClothesSlots Worn(CharacterModelView character, bool hideBackpack)
    {
        var headgear = character.Equip.GetValueOrDefault("head")?.Stack;
        var isMask =
            headgear is not null && character.Model.Context.References.InventoryStackViews[headgear.Id].IsHeadMask;
        // A mask with body part 4 thus gives Head -1 and Mask 4, while a helmet with the same
        // number gives Head 4 and Mask -1.
        var head = headgear is null ? -1 : Part("head");
        return new ClothesSlots(
            isMask ? -1 : head,
            isMask ? head : -1,
            // A body is never drawn without a torso, legs or feet.
            Math.Max(Part("chest"), 0),
            Math.Max(Part("legs"), 0),
            Math.Max(Part("boots"), 0),
            hideBackpack ? -1 : Part("backpack"),
            Part("hands")
        );

        // The tag is checked first, so an unworn slot gives -1 without asking for its body part.
        int Part(string tag) => character.Equip.ContainsKey(tag) ? character.GetBodypartId(tag) : -1;
    }
}
