using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Pets;

/// <summary>Finds a colour for a pet whose own one the data does not know.</summary>
public static class PetColorResolver
{
    public static string GetDefaultColor(string breed) => breed is "husky" or "trex" ? "6" : "0";

    /// <summary>The wanted colour, or else that of a parent, that of the breed, or the first that there is.</summary>
    public static string ResolveColorId(
        Descriptions<PetColorViewDescription> colors,
        string requested,
        IEnumerable<string>? parentColors,
        string breed
    )
    {
        string[] wanted = [requested, .. parentColors ?? [], GetDefaultColor(breed)];
        return Array.Find(wanted, colors.ContainsKey) ?? colors.Keys.FirstOrDefault("");
    }

    /// <summary>The same, with a report when it is not the wanted one.</summary>
    /// <param name="stackId">The pet, or the box with it.</param>
    /// <param name="context">Who asks.</param>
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

    /// <summary>How a pet looks. Its own colour stays what it is.</summary>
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

    /// <summary>Reports that a pet has to do with another colour than its own.</summary>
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
