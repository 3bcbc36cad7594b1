using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.ModelViews;

/// <summary>Hosts a scene's overlay dialogs, which are drawn above everything else. A scene may lack any of them.</summary>
public interface IOverlayDialogs
{
    SceneObject? DialogsCanvas { get; }

    IContentDialog? CustomNotifyDialog => null;

    IContentDialog? CustomNotifyWarningDialog => null;

    IContentDialog? YesNoDialog => null;

    IMessageDialog? ShowMessageNotifyDialog => null;

    IGiftDialog? GoToShopGiftWeaponDialog => null;

    IOfferDialog? SpecialOfferBuyDialogController => null;

    /// <summary>Returns the dialog with this interface. Those that share one with others have a name above.</summary>
    T? Find<T>()
        where T : class, IOverlayDialog => null;
}

public interface IOverlayDialog
{
    bool IsShow { get; }

    /// <summary>False for dialogs that the player must answer.</summary>
    bool CanBeDismissedExternally { get; }

    void Hide();

    /// <summary>Handles the back key.</summary>
    void NativeReturn();
}

/// <summary>An overlay dialog that sets itself up when shown.</summary>
public interface IOfferDialog : IOverlayDialog
{
    bool CanBeUsed { get; }

    void Show();
}

/// <summary>An overlay dialog that game logic opens and waits for.</summary>
public interface IConfirmDialog : IOverlayDialog
{
    /// <summary>Raised when the next hide completes, however it was caused, then cleared.</summary>
    event Action? DialogHidden;

    /// <summary>True when fully hidden, so that it can be set up and shown.</summary>
    bool CanBeUsed { get; }

    bool ShowsConfirmButton { get; set; }

    void Show();

    /// <summary>Receives the player's answer once. Hiding the dialog from code drops the handler uncalled.</summary>
    void AddOnConfirm(Action<bool> handler);
}

public interface IContentDialog : IConfirmDialog
{
    /// <summary>Fills the dialog from a content view.</summary>
    void Setup(string contentId);
}

public interface IMessageDialog : IConfirmDialog
{
    void Setup(string viewId, bool pauseGame);

    /// <summary>Sets up and shows the dialog as soon as no other window is open.</summary>
    void ShowWhenFree(string viewId, bool pauseGame);

    void SetText(string header, string body);
}

public interface ICleanlinessDialog : IConfirmDialog
{
    /// <summary>Shows how much of an item the character has against the amount in the action's price.</summary>
    void SetAmount(CharacterModel character, ActionDescription action, string stackId);
}

public enum FloorState
{
    CurrentFloor,
    AvailableFloor,
    UnavailableFloor,
}

/// <summary>Pressing any floor button confirms it.</summary>
public interface ILiftDialog : IConfirmDialog
{
    /// <summary>Index of the button that was pressed last.</summary>
    int SelectedFloor { get; }

    void SetState(IReadOnlyList<FloorState> states);
}

/// <summary>Stays open after a confirmation and keeps its handler.</summary>
public interface IBarterDialog : IConfirmDialog
{
    void Setup(CharacterModel character, IEnumerable<ActionDescription> actions, IArguments arguments);
}

public interface ICampfireDialog : IConfirmDialog
{
    void SetPrice(CharacterModel character, string stackId, int needed);
}

public interface IStacksPayDialog : IConfirmDialog
{
    /// <param name="requirementCheck">False disables the confirm button even if the price can be paid.</param>
    void Setup(CharacterModel character, IPrice price, string contentId, bool requirementCheck);
}

public interface IGiftDialog : IOverlayDialog
{
    void Show();

    void SetContent(string contentView);
}
