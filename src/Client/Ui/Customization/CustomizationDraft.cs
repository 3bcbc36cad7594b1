using Emberhold.Game.Model;

namespace Emberhold.Client.Ui.Customization;

/// <summary>The appearance and name chosen before the player entity exists.</summary>
public sealed class CustomizationDraft
{
    /// <summary>Key of the draft in the dialog's parameters.</summary>
    public const string ParamKey = "customization_draft";

    readonly Dictionary<string, int> statValues = [];
    bool applied;

    public string? Name { get; set; }

    public IReadOnlyDictionary<string, int> StatValues => statValues;

    public void SetStat(string key, int value) => statValues[key] = value;

    /// <summary>Applies the draft; later calls do nothing.</summary>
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
