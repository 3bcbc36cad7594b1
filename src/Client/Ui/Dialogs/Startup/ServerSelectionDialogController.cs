/*
 * Lists the configured servers in a fixed set of rows and reports the chosen server's name when
 * the dialog hides. The rows share one Selection: clicking a row makes it the current item, and
 * the Selected event lets ShowSelected move the highlight and update the play button.
 */
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>Lets the player choose a game server.</summary>
public sealed class ServerSelectionDialogController : ModalDialogController
{
    readonly Selection<ServerItemController> currentItem = new();
    Action<string>? onClose;

    /// <summary>Interactable only while the selected server is active.</summary>
    public Button ButtonPlay { get; set; } = null!;

    public List<ServerItemController> ServerItems { get; set; } = [];

    /// <summary>Sets the callback that receives the chosen server's name, replacing any previous one.</summary>
    public void AddOnClosed(Action<string> callback) => onClose = callback;

    /// <summary>Spare rows are hidden; servers beyond the last row are not listed.</summary>
    protected override void OnInit()
    {
        var servers = Manager.BaseRawData.GetNodeList("servers");
        for (var i = 0; i < ServerItems.Count; i++)
        {
            // With five rows and three servers, rows 0 to 2 are filled, while rows 3 and 4 are
            // hidden and never initialised.
            ServerItems[i].Object.Active = i < servers.Count;
            if (i >= servers.Count)
                continue;
            UntilDisposed.Add(ServerItems[i]).Init(i, servers[i], currentItem);
        }
        // Subscribed before the first row is selected below, so that this selection also sets the
        // highlight and the play button.
        currentItem.Selected += ShowSelected;
        UntilDisposed.Add(() => currentItem.Selected -= ShowSelected);
        if (servers.Count > 0 && ServerItems.Count > 0)
            currentItem.Item = ServerItems[0];
    }

    protected override void OnHide()
    {
        // The field is cleared before the call, so the callback runs once and may itself register
        // a new one. It receives an empty name if nothing is selected.
        var callback = onClose;
        onClose = null;
        callback?.Invoke(currentItem.Item?.ServerName ?? "");
    }

    /// <summary>
    /// Drops the callback without calling it.
    /// </summary>
    protected override void OnDispose() => onClose = null;

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }

    void ShowSelected(
        Selection<ServerItemController> selection,
        ServerItemController? oldItem,
        ServerItemController? newItem
    )
    {
        // There is no old row at the first selection.
        if (oldItem.Exists())
            oldItem.Highlight.Active = false;
        if (newItem is null)
            return;
        newItem.Highlight.Active = true;
        ButtonPlay.Interactable = newItem.IsActive;
    }
}

/// <summary>
/// One row of the server list. A click only makes the row the current item of the shared selection;
/// the dialog changes the highlight in response.
/// </summary>
public sealed class ServerItemController : ControllerBase
{
    Selection<ServerItemController>? selection;

    /// <summary>Shown while it is selected.</summary>
    public SceneObject Highlight { get; set; } = null!;

    public CustomText NameLabel { get; set; } = null!;

    public Button ItemButton { get; set; } = null!;

    /// <summary>Whether the server accepts players.</summary>
    public bool IsActive { get; set; } = true;

    public int Id { get; private set; }

    public string ServerName { get; private set; } = "";

    public int Rating { get; private set; }

    public void Init(int id, DataNode node, Selection<ServerItemController> selection)
    {
        this.selection = selection;
        Id = id;
        // Kept untranslated, because this is the name that the dialog's callback receives. Only
        // the label shows the translation.
        ServerName = node.GetString("name");
        NameLabel.Text = World.Texts.Translate(ServerName);
        Rating = node.GetInt("rating");
        UntilDisposed.OnClick(ItemButton, Select);
        CallInited();
    }

    void Select() => selection?.Item = this;
}
