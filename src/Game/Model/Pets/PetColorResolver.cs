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

    /// <summary>How a pet looks. Its own colour stays what it is.</summary>
    /// <param name="context">Who asks, for the report.</param>
    public static PetColorViewDescription ResolveRuntimeColorView(
        Descriptions<PetColorViewDescription> colors,
        IPetInventoryStackBase stack,
        string context
    )
    {
        var breed = stack.PetDescription.Breed;
        var parentColors = (stack as ChildPetInventoryStack)?.ParentColors;
        var resolved = ResolveColorId(colors, stack.Color, parentColors, breed);
        TrackFallback(stack.Color, resolved, stack.Id, breed, context);
        return colors[resolved];
    }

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
