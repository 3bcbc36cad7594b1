using Emberhold.Game.Net.Session;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>Reports that the server session ended and offers to reconnect.</summary>
public sealed class ConnectionLostDialogController : ModalDialogController
{
    IBtlConnectManager? btlConnectManager;

    public TermText Header { get; set; } = null!;

    public TermText Text { get; set; } = null!;

    /// <summary>Subscribes so that the dialog shows when the session closes and hides when a new one starts.</summary>
    public void InitBtlConnect(IBtlConnectManager btlConnectManager)
    {
        Unsubscribe();
        IsFastClose = true;
        this.btlConnectManager = btlConnectManager;
        btlConnectManager.OnClosed += ShowReason;
        btlConnectManager.OnAuthenticated += CheckHide;
        btlConnectManager.OnStartAuthenticated += CheckHide;
        btlConnectManager.OnUserConnecting += CheckHide;
    }

    /// <summary>Shows the dialog if the session is already closed, e.g. on entering a scene.</summary>
    public void CheckClosed()
    {
        if (!IsShow && btlConnectManager?.UdpUserWrapper.ConnectState == UdpConnectState.Closed)
            ShowReason("");
    }

    public void CheckHide()
    {
        if (IsShow)
            Hide();
    }

    protected override void OnDispose() => Unsubscribe();

    protected override void OnConfirmButtonClick()
    {
        Reconnect();
        base.OnConfirmButtonClick();
    }

    protected override void OnBackgroundButtonClick()
    {
        Reconnect();
        CheckHide();
    }

    protected override void OnNativeReturn() => CallBackgroundButtonClick();

    /// <summary>Sets the header and text for a disconnect reason.</summary>
    public void SetReason(string reason) =>
        (Header.Term, Text.Term) = reason switch
        {
            "already_connected" => ("sync_dialog_error_title", "udp_error_already_connected"),
            "unauthenticated" => ("sync_dialog_error_title", "udp_error_unauthenticated"),
            "not_authorize" => ("sync_dialog_error_title", "sync_already_login"),
            "too_many_services" => ("ui_connection_overload_dialog_caption", "ui_connection_overload_dialog_message"),
            "restarting" => ("ui_connection_reload_dialog_caption", "ui_connection_reload_dialog_message"),
            _ => ("ui_connection_lost_dialog_caption", "ui_connection_lost_dialog_message"),
        };

    void ShowReason(string reason)
    {
        SetReason(reason);
        Show();
    }

    void Reconnect()
    {
        btlConnectManager?.ResetConnection();
        Manager.AuthenticationManager?.Connect();
    }

    void Unsubscribe()
    {
        if (btlConnectManager is null)
            return;
        btlConnectManager.OnClosed -= ShowReason;
        btlConnectManager.OnAuthenticated -= CheckHide;
        btlConnectManager.OnStartAuthenticated -= CheckHide;
        btlConnectManager.OnUserConnecting -= CheckHide;
        btlConnectManager = null;
    }
}

/// <summary>Shown while authentication is in progress.</summary>
public sealed class ConnectionWaitDialogController : ModalDialogController
{
    IBtlConnectManager? btlConnectManager;

    public void InitBtlConnect(IBtlConnectManager btlConnectManager)
    {
        Unsubscribe();
        IsFastClose = true;
        this.btlConnectManager = btlConnectManager;
        btlConnectManager.OnStartAuthenticated += Show;
        btlConnectManager.OnAuthenticated += CheckHide;
        btlConnectManager.OnClosed += HideOnClose;
    }

    public void CheckHide()
    {
        if (IsShow)
            Hide();
    }

    protected override void OnDispose() => Unsubscribe();

    protected override void OnNativeReturn() => CallBackgroundButtonClick();

    void HideOnClose(string reason) => CheckHide();

    void Unsubscribe()
    {
        if (btlConnectManager is null)
            return;
        btlConnectManager.OnStartAuthenticated -= Show;
        btlConnectManager.OnAuthenticated -= CheckHide;
        btlConnectManager.OnClosed -= HideOnClose;
        btlConnectManager = null;
    }
}
