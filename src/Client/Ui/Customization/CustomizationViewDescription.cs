/*
 * Describes which stat each picker writes and which values it offers, either read from a data node
 * or generated from the appearance catalogue. Both ways fill the same map, keyed by picker name.
 * Several pickers can write one stat: hair_man and hair_woman both write hair, with the haircuts
 * of gender 0 and 1. Generated colour and beard lists count from 0, so three skin colours give 0,
 * 1, 2.
 */
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Framework.Data;

namespace Emberhold.Client.Ui.Customization;

/// <param name="Stat">The character stat that the picker writes.</param>
/// <param name="Keys">The values that it steps through; -1 means none.</param>
public sealed record CustomizationStatViewDescription(string Stat, List<int> Keys);

/// <summary>The choices of the looks dialog, by picker name.</summary>
public sealed record CustomizationViewDescription(
    string StatGender,
    IReadOnlyDictionary<string, CustomizationStatViewDescription> Stats
)
{
    /// <summary>
    /// Each child of the stats node becomes one entry: its name is the picker's key, and its stat
    /// and list fields supply the rest.
    /// </summary>
    public CustomizationViewDescription(DataNode node)
        : this(
            node.GetString("stat_gender"),
            node.TryGetNode("stats")
                .ToMap(
                    static (stats, name) =>
                        new CustomizationStatViewDescription(
                            stats.GetNode(name).GetString("stat"),
                            stats.GetNode(name).GetIntList("list")
                        )
                )
        ) { }

    /// <summary>Offers every colour, haircut and beard in the catalogue.</summary>
    public static CustomizationViewDescription FromGenerationContainer(
        CharacterGenerationContainerSO catalogue,
        string statGender
    ) =>
        new(
            statGender,
            new Dictionary<string, CustomizationStatViewDescription>
            {
                ["skin_color"] = new("skin_color", [.. Enumerable.Range(0, catalogue.SkinColors.Count)]),
                ["hair_color"] = new("hair_color", [.. Enumerable.Range(0, catalogue.HaircutColors.Count)]),
                ["hair_man"] = new("hair", [-1, .. catalogue.GetHaircutStyleIndices(gender: 0)]),
                ["hair_woman"] = new("hair", [-1, .. catalogue.GetHaircutStyleIndices(gender: 1)]),
                ["beard"] = new("beard", [-1, .. Enumerable.Range(0, catalogue[BodyPartGroup.Beard].Bodyparts.Count)]),
            }
        );
}
