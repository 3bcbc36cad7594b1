namespace Emberhold.Game.ModelViews;

/// <summary>The part of the UI in which an item is shown; quests use it to tell the bag from a chest.</summary>
public enum UiAssistScope
{
    PlayerInventory = 0,
    Loot = 1,
    Craft = 2,
    Inbox = 3,
}

/// <summary>A fixed set of scopes, the most preferred first.</summary>
public sealed class UiAssistScopeFilter(params IReadOnlyList<UiAssistScope> scopes)
{
    public static readonly UiAssistScopeFilter AllInstance = new(UiAssistScope.PlayerInventory, UiAssistScope.Loot);

    public IReadOnlyList<UiAssistScope> ScopesByPriority => scopes;

    /// <param name="defaults">Used for unknown text; empty means all.</param>
    public static UiAssistScopeFilter Parse(string text, params IReadOnlyList<UiAssistScope> defaults) =>
        text switch
        {
            "loot" => new(UiAssistScope.Loot),
            "player_inventory" => new(UiAssistScope.PlayerInventory),
            _ => text == "all" || defaults.Count == 0 ? AllInstance : new(defaults),
        };

    public bool Contains(UiAssistScope scope) => scopes.Contains(scope);
}
