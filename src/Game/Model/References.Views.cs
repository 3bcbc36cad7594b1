/*
 * Declares the location action views and the content views, and reads several typed objects out of
 * the same "content_view" data. The constructor groups families by the part of the key before the
 * first slash, so one pass of Build serves the whole group. GetTaskTerm and TutorialDescription
 * depend on the loaded data and belong after Build. The tutorial is kept from its first read, so
 * an early read would fix it as empty.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Presentation;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<LocationActionViewDescriptionBase> LocationActionsView { get; } =
        Family.TypedRecords<LocationActionViewDescriptionBase>("location_actions_view");
    /// <summary>
    /// Holds the records of "content_view" in general form, including those whose parameters the
    /// fields below turn into types of their own.
    /// </summary>
    public Descriptions<ContentView> ContentViews { get; } = Family.Records<ContentView>("content_view");

    /// <summary>
    /// An id without a record here is allowed for: GetTaskTerm("chop_wood") then gives
    /// "ui_chop_wood".
    /// </summary>
    public Descriptions<QuestTaskViewDescription> QuestsTasksViewDescription => questTasks.Value;

    /// <summary>
    /// The key is a path to the "params" of the record "quest_tasks". Its first part,
    /// "content_view", is what Keys has to list.
    /// </summary>
    readonly SingleFamily<Descriptions<QuestTaskViewDescription>> questTasks = new(
        "content_view/quest_tasks/params",
        Description.CreateDescriptions<QuestTaskViewDescription>
    );

    /// <summary>
    /// Returns the term of a quest's text: that of its record in "quest_tasks", or else its id after "ui_".
    /// </summary>
    public string GetTaskTerm(string viewDescriptionId) =>
        QuestsTasksViewDescription.TryGetValue(viewDescriptionId, out var view)
            ? view.Description
            : $"ui_{viewDescriptionId}";

    public QuestsCharacterUIViewDescription QuestsCharacterUiViewDescription => questsMonitor.Value;

    readonly SingleFamily<QuestsCharacterUIViewDescription> questsMonitor = new(
        "content_view/quests_ui_monitor/params",
        node => new QuestsCharacterUIViewDescription(node)
    );

    /// <summary>The parameters of the content view "tutorial"; empty without one.</summary>
    public TutorialDescription TutorialDescription =>
        field ??= new(ContentViews.GetValueOrDefault("tutorial")?.ParamsNode ?? EmptyRaw.Default);

    /// <summary>Chest colours in display order.</summary>
    public Descriptions<ChestPaintView> ChestPaintViews => chestColors.Value;

    readonly SingleFamily<Descriptions<ChestPaintView>> chestColors = new(
        "content_view/chest_colors/params",
        Description.CreateDescriptions<ChestPaintView>
    );

    public RareAvatarColorsViewDescription RareAvatarColors => rareAvatarColors.Value;

    /// <summary>
    /// Build sets the document's "content_view" entry to null after the loop over its group, so a
    /// family built under a later key could no longer read from it.
    /// </summary>
    readonly SingleFamily<RareAvatarColorsViewDescription> rareAvatarColors = new(
        "content_view/rare_avatar_colors/params",
        node => new RareAvatarColorsViewDescription(node)
    );
}
