namespace Emberhold.Client.Scene.Locations;

/// <summary>The scene object of a collection. Its dialog calls it on closing, if the collection was completed meanwhile.</summary>
public interface ICollectionCompleteFx
{
    /// <param name="completedItems">The items whose counts were reached while the dialog was open.</param>
    void CompleteFx(List<string> completedItems);
}
