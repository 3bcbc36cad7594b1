/*
 * Declares the pet tables and the hunter boxes. The initialisers run before the body of the
 * References constructor, which finds the families by scanning the private instance fields. Build
 * later fills them by key.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<PetPerkDescription> PetPerks { get; } = Family.Records<PetPerkDescription>("pet_perks");

    public Descriptions<PetFeedItemDescription> PetFeedItems { get; } =
        Family.Records<PetFeedItemDescription>("pet_feed_items");

    public Descriptions<PetEggItemDescription> PetEggItems { get; } =
        Family.Records<PetEggItemDescription>("pet_egg_items");

    public Descriptions<PetColorDescription> PetColors { get; } = Family.Records<PetColorDescription>("pet_colors");

    public Descriptions<PetColorViewDescription> PetColorsView { get; } =
        Family.Records<PetColorViewDescription>("pet_colors_view");

    public Descriptions<HunterBoxDescription> HunterBoxDescriptions { get; } =
        Family.Records<HunterBoxDescription>("hunters_box");

    public PetNamesViewDescription PetNamesView => petNames.Value;

    /// <summary>
    /// PetNamesView has no storage of its own, so the scan can reach this family only because the
    /// field holds it.
    /// </summary>
    readonly SingleFamily<PetNamesViewDescription> petNames = new(
        "pet_names_view",
        node => new PetNamesViewDescription(node)
    );
}
