using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors.Pets;

/// <summary>Picks a fallback for pet colours that the static data does not define.</summary>
public static class PetColorResolver
{
    public static string GetDefaultColor(string breed) => breed is "husky" or "trex" ? "6" : "0";

    /// <summary>
    /// Returns the first defined colour among the requested one, the parents', and the breed default; otherwise the
    /// first in the table.
    /// </summary>
    public static string ResolveColorId(
        Descriptions<PetColorViewDescription> colors,
        string requested,
        IEnumerable<string>? parentColors,
        string breed
    )
    {
        string[] candidates = [requested, .. parentColors ?? [], GetDefaultColor(breed)];
        return Array.Find(candidates, colors.ContainsKey) ?? colors.Keys.FirstOrDefault("");
    }

    /// <summary>Resolves a colour and reports any fallback.</summary>
    /// <param name="stackId">The id of the pet or its box.</param>
    /// <param name="context">The caller's name, for the report.</param>
    public static string ResolveAndTrack(
        Descriptions<PetColorViewDescription> colors,
        string requested,
        IEnumerable<string>? parentColors,
        string stackId,
        string breed,
        string context
    )
    {
        var resolved = ResolveColorId(colors, requested, parentColors, breed);
        TrackFallback(requested, resolved, stackId, breed, context);
        return resolved;
    }

    /// <summary>Resolves the colour to display without changing the pet's stored colour.</summary>
    public static PetColorViewDescription ResolveRuntimeColorView(
        Descriptions<PetColorViewDescription> colors,
        IPetInventoryStackBase stack,
        string context
    ) =>
        colors[
            ResolveAndTrack(
                colors,
                stack.Color,
                (stack as ChildPetInventoryStack)?.ParentColors,
                stack.Id,
                stack.PetDescription.Breed,
                context
            )
        ];

    /// <summary>Reports a fallback if the resolved colour differs from the requested one.</summary>
    public static void TrackFallback(string requested, string resolved, string stackId, string breed, string context)
    {
        if (requested == resolved || resolved == "")
            return;
        AnalyticsService.TrackExceptionWithLog(
            new KeyNotFoundException($"Invalid pet color '{requested}' for stack '{stackId}' in '{context}'."),
            $"Pet color fallback in '{context}'. stack='{stackId}' breed='{breed}' requested='{requested}' resolved='{resolved}'"
        );
    }
}
