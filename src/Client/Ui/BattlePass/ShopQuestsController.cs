/*
 * Shows the tasks of a pass as a list behind tabs, one tab per part, with a lock text in place of
 * the list while a part is closed. Init comes first, since it stores the manager, pass and view
 * that selecting a tab reads. Activate and a tab click both lead to Select, which awards the
 * pass's quest rewards, decides whether the part is open and passes its entries to ShowQuestItems.
 * That method looks up the player's quests and binds them to reused rows. The parts already seen
 * open are remembered in the device preferences.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Passes;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.BattlePass;

/// <summary>One task: its text, progress and points.</summary>
public sealed class ShopAbonementQuestListItemController : Component
{
    const float FreeAlpha = 0.85f;

    public required QuestSimpleViewController QuestView { get; init; }

    public required CustomText PointsLabel { get; init; }

    public required Image ProgressFill { get; init; }

    /// <summary>State 1 while the premium track is active.</summary>
    public required StateElementBase PremiumState { get; init; }

    public required Group QuestCanvasGroup { get; init; }

    /// <summary>
    /// Rows are reused for other quests, so each call has to set both the premium and the free
    /// look.
    /// </summary>
    public void Init(GameManager manager, Quest quest, bool isPremium)
    {
        QuestCanvasGroup.Alpha = isPremium ? 1 : FreeAlpha;
        QuestView.Init(manager, quest);
        var task = quest.CurrentTask;
        // A counter of 3 out of 4 fills 0.75 and 9 out of 4 stops at 1. The lower bound of 1
        // avoids a division by zero when CompleteAmount is 0.
        ProgressFill.FillAmount = Math.Min((float)quest.Counter / Math.Max(task.CompleteAmount, 1), 1);
        // Only the first entry of the reward is shown; a reward without entries leaves the label
        // blank.
        PointsLabel.Text = RewardInfo.GetInfo(manager.Player!, task.CompleteReward) is [var points, ..]
            ? $"{points.Amount}"
            : "";
        PremiumState.State = isPremium ? 1 : 0;
    }
}

/// <summary>A separator in the list of tasks.</summary>
/// <param name="PremiumState">State 1 while the premium track is active.</param>
public sealed record ShopAbonementQuestDelimiterItemController(SceneObject Root, StateElementBase PremiumState);

/// <param name="Button">Disabled while its tab is selected.</param>
/// <param name="Notification">The dot of a newly opened part.</param>
public sealed record ShopQuestsTabController(ButtonContainer Button, SceneObject Notification);

/// <summary>The pass's tasks, one tab per part. Showing a tab starts the tasks that are open.</summary>
public sealed class ShopQuestsController : Component
{
    /// <summary>
    /// Only grows. Rows beyond the current part's entries are hidden and kept for a longer part.
    /// </summary>
    readonly List<ShopAbonementQuestListItemController> rows = [];
    GameManager manager = null!;
    ShopQuestsBoxDescription pass = null!;
    ShopQuestsBoxViewDescription view = null!;
    /// <summary>
    /// Survives Deactivate, so Activate returns to the last tab; Init sets it back to the first.
    /// </summary>
    int selectedPart;

    public required IReadOnlyList<ShopQuestsTabController> Tabs { get; init; }

    public required SceneObject List { get; init; }

    public required IReadOnlyList<ShopAbonementQuestDelimiterItemController> Delimiters { get; init; }

    public required Template RowTemplate { get; init; }

    /// <summary>Replaces the list while the part is closed.</summary>
    public required CustomText BeginText { get; init; }

    Player Player => manager.Player!;

    /// <summary>Returns true if a part has opened since the last visit.</summary>
    public bool Init(
        GameManager gameManager,
        ShopQuestsBoxDescription description,
        ShopQuestsBoxViewDescription passView
    )
    {
        (manager, pass, view, selectedPart) = (gameManager, description, passView, 0);
        foreach (var (part, tab) in Tabs.Index())
            tab.Button.Root.Active = part < view.Quests.Count;
        return MarkNewParts();
    }

    /// <summary>Puts a dot on each part that this device sees open for the first time. Returns whether there was one.</summary>
    public bool MarkNewParts()
    {
        var found = false;
        foreach (var (part, tab) in Tabs.Index())
        {
            var key = $"battle_pass{part}";
            // A closed part stores nothing, so it is tested again on the next call. Once stored, a
            // part no longer counts as new, even if its dot is still showing.
            if (World.Preferences.GetInt(key) != 0 || !view.IsPartOpen(Player, part))
                continue;
            World.Preferences.SetInt(key, 1);
            tab.Notification.Active = found = true;
        }
        return found;
    }

    public void Activate()
    {
        Object.Active = true;
        Select(selectedPart);
    }

    public void Deactivate() => Object.Active = false;

    protected override void OnAwake()
    {
        // Each handler captures its own part index, but reads manager only when clicked, so Init
        // may run after this.
        foreach (var (part, tab) in Tabs.Index())
            tab.Button.Button.Clicked += () =>
            {
                manager.PlaySound(UiSounds.Click);
                Select(part);
            };
    }

    void Select(int part)
    {
        selectedPart = part;
        Tabs[part].Notification.Active = false;
        foreach (var (index, tab) in Tabs.Index())
            tab.Button.ChangeInteractable(index != part);
        // Awarding precedes the list below, which reads Player.Quests, so quests added here
        // already appear in it. It depends on the pass's requirement, not on whether the selected
        // part is open.
        if (pass.ActiveRequirement.Check(Player))
        {
            pass.QuestsReward.Award(Player);
            pass.QuestNoteReward.Award(Player);
        }
        // The count check protects the index into view.Quests further down.
        var isOpen = view.IsPartOpen(Player, part) && part < view.Quests.Count;
        BeginText.Object.Active = !isOpen;
        if (!isOpen)
            BeginText.Text = GetLockText(part);
        ShowQuestItems(isOpen ? view.Quests[part] : []);
    }

    string GetLockText(int part)
    {
        // With a start of 1000 and a current time of 400 the wait is 600. A part without a start
        // entry gets 0 and thus the general lock text, as does one whose start has passed.
        var wait =
            part < view.PartsBeginAmounts.Count
                ? manager.References.Amounts[view.PartsBeginAmounts[part]].Generate(Player) - Player.TimeNow
                : 0;
        return wait > 0
            ? World.Texts.Translate("ui_seasons_new_challenges", TextHelper.ParsTime(wait))
            : World.Texts.Translate(view.QuestsListLockText);
    }

    void ShowQuestItems(List<ShopAbonementQuestViewDescription> entries)
    {
        var isPremium = pass.PremiumActiveRequirement.Check(Player);
        foreach (var delimiter in Delimiters)
            (delimiter.Root.Active, delimiter.PremiumState.State) = (entries.Count > 0, isPremium ? 1 : 0);
        while (rows.Count < entries.Count)
            rows.Add(RowTemplate.Create<ShopAbonementQuestListItemController>(List));
        // Runs over the rows rather than the entries, so that surplus rows are hidden too.
        foreach (var (index, row) in rows.Index())
        {
            // A quest the player does not have also gives null, which hides its row.
            var quest = index < entries.Count ? Player.Quests.GetValueOrDefault(entries[index].QuestId) : null;
            row.Object.Active = quest is not null;
            if (quest is not null)
                row.Init(manager, quest, isPremium);
        }
    }
}
