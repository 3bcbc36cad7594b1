/*
 * Declares the tables for item sources, errands, research, recipes, perk slots, reward tracks,
 * quests, versions and contracts. Definitions and their views are separate families that load
 * independently, so a recipe can be present although its view was skipped. The recipe views are
 * created in the constructor, the rest by initialisers here.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Players;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Model.Progression.Supplies;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<ItemSourceDescription> ItemSources { get; } =
        Family.Records<ItemSourceDescription>("item_sources");

    public Descriptions<ErrandGuideDescription> ErrandGuides { get; } =
        Family.Records<ErrandGuideDescription>("errand_guides");

    public Descriptions<ResearchDescription> Researches { get; } = Family.Records<ResearchDescription>("researches");

    public Descriptions<RecipeDescription> Recipes { get; } = Family.Records<RecipeDescription>("recipes");

    /// <summary>
    /// It has no initialiser because its factory passes on this References, which an initialiser
    /// cannot name. The constructor must assign it before computing Families: a field that is still
    /// null drops out at OfType and would not be loaded.
    /// </summary>
    public Descriptions<RecipeViewDescription> RecipesView { get; }

    public Descriptions<PlayerPerkSlotDescription> PlayerPerkSlots { get; } =
        Family.Records<PlayerPerkSlotDescription>("player_perk_slots");

    /// <summary>
    /// RewardTrackResolver treats a track that is missing here, or has no steps, as unusable and
    /// passes over the rules that name it.
    /// </summary>
    public Descriptions<RewardTrackDescription> RewardTracks { get; } =
        Family.Records<RewardTrackDescription>("reward_tracks");

    /// <summary>
    /// RewardTrackResolver tries rules in list order: if the first names a finished one-time track
    /// and the second an open one whose requirement holds, the second wins.
    /// </summary>
    public Descriptions<RewardTrackSelectorDescription> RewardTrackSelectors { get; } =
        Family.Records<RewardTrackSelectorDescription>("reward_track_selector");

    public Descriptions<QuestDescription> Quests { get; } = Family.Records<QuestDescription>("quests");

    public Descriptions<VersionDescription> Versions { get; } = Family.Records<VersionDescription>("versions");

    public Descriptions<ContractDescription> ContractDescriptions { get; } =
        Family.TypedRecords<ContractDescription>("contracts");

    public Descriptions<ContractViewDescription> ContractViewDescriptions { get; } =
        Family.TypedRecords<ContractViewDescription>("contracts_view");

    public Descriptions<ContractBoardDescription> ContractBoardDescriptions { get; } =
        Family.TypedRecords<ContractBoardDescription>("contract_boards");

    public Descriptions<ContractBoardViewDescription> ContractBoardsViewDescriptions { get; } =
        Family.TypedRecords<ContractBoardViewDescription>("contract_boards_view");
}
