/*
 * Lets the appearance dialog work on a live player or on a draft through one interface. The dialog
 * takes its first values from Name and GetStartValue and hands its result to CommitStats. The
 * draft target only stores that result in CustomizationDraft until ApplyTo runs, while the player
 * target changes the character at once.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;

namespace Emberhold.Client.Ui.Customization;

/// <summary>Supplies the appearance dialog's initial values and stores its result.</summary>
interface ICustomizationTarget
{
    string Name { get; set; }

    /// <summary>False for a draft at the first start.</summary>
    bool HasCurrentLook { get; }

    int GetStartValue(string statKey);

    void CommitStats(IReadOnlyDictionary<string, int> values);
}

/// <summary>The first start, when the player may not exist yet.</summary>
sealed class DraftCustomizationTarget(CustomizationDraft draft, string? initialName) : ICustomizationTarget
{
    public string Name
    {
        // An empty name set in the draft wins over initialName, because ?? only passes over null.
        get => draft.Name ?? initialName ?? "";
        set => draft.Name = value;
    }

    public bool HasCurrentLook => false;

    /// <summary>
    /// A stat not yet in the draft starts at 0.
    /// </summary>
    public int GetStartValue(string statKey) => draft.StatValues.GetValueOrDefault(statKey);

    public void CommitStats(IReadOnlyDictionary<string, int> values)
    {
        foreach (var (key, value) in values)
            draft.SetStat(key, value);
    }
}

sealed class PlayerCustomizationTarget(Player player) : ICustomizationTarget
{
    public string Name
    {
        get => player.Name;
        set => player.SetPlayerName(value);
    }

    public bool HasCurrentLook => true;

    public int GetStartValue(string statKey) => player.Character.Stats[statKey].GetAmount().ToInt();

    public void CommitStats(IReadOnlyDictionary<string, int> values)
    {
        foreach (var (key, value) in values)
            player.Character.Stats[key].SetAmount(value);
    }
}
