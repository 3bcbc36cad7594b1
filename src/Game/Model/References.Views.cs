using Emberhold.Game.Core;
using Emberhold.Game.Model.Views;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<ContentView> ContentViews { get; } = Family.Records<ContentView>("content_view");

    public Descriptions<QuestTaskViewDescription> QuestsTasksViewDescription => questTasks.Value;

    readonly SingleFamily<Descriptions<QuestTaskViewDescription>> questTasks = new(
        "content_view/quest_tasks/params",
        Description.CreateDescriptions<QuestTaskViewDescription>
    );

    public QuestsCharacterUIViewDescription QuestsCharacterUiViewDescription => questsMonitor.Value;

    readonly SingleFamily<QuestsCharacterUIViewDescription> questsMonitor = new(
        "content_view/quests_ui_monitor/params",
        node => new QuestsCharacterUIViewDescription(node)
    );
}
