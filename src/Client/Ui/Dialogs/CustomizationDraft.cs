using Emberhold.Game.Model.Players;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>The looks and the name that a player chose before there was a survivor to wear them.</summary>
public sealed class CustomizationDraft
{
    /// <summary>Under this key the dialog finds it.</summary>
    public const string ParamKey = "customization_draft";

    readonly Dictionary<string, int> statValues = [];
    bool applied;

    public string? Name { get; set; }

    public void SetStat(string key, int value) => statValues[key] = value;

    /// <summary>Does something once.</summary>
    public void ApplyTo(Player player)
    {
        if (applied)
            return;
        applied = true;
        foreach (var (key, value) in statValues)
            player.Character.Stats[key].SetAmount(value);
        if (Name is not null)
            player.SetPlayerName(Name);
    }
}
