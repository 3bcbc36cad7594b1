using Emberhold.Client.App;
using Emberhold.Client.Common.States;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>One tab of a <see cref="TabBar"/>.</summary>
public sealed class TabView : UiSelectView
{
    /// <summary>State 0 is the normal appearance, 1 the selected one.</summary>
    public StateElementBase States { get; set; } = null!;

    public override void Select(bool isSelected) => States.State = isSelected ? 1 : 0;

    public override void Enable(bool isEnabled) => Object.Active = isEnabled;
}

/// <summary>A row of tabs of which one is selected.</summary>
public class TabBar : Component
{
    /// <summary>Raised with a tab's id when the player clicks it while it is not selected.</summary>
    public event Action<string>? Requested;

    public List<TabView> Tabs { get; set; } = [];

    public string SelectedId
    {
        get;
        set
        {
            field = value;
            foreach (var tab in Tabs)
                tab.Select(tab.Id == value);
        }
    } = "";

    protected virtual void OnRequested(string id) => Requested?.Invoke(id);

    protected override void OnAwake()
    {
        foreach (var tab in Tabs)
            tab.Clicked += e =>
            {
                if (e.Button != PointerButton.Primary || tab.Id == SelectedId)
                    return;
                GameManager.Instance?.PlaySound(UiSounds.Click);
                OnRequested(tab.Id);
            };
    }
}

/// <summary>Tabs that switch between screen dialogs; each tab's id is a dialog id.</summary>
public sealed class DialogTabBar : TabBar
{
    protected override void OnRequested(string id) => GameManager.Instance?.ModelView.DialogsModel.Open(id);
}
