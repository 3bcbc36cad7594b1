using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>A message with a header and a body, optionally pausing the game while shown.</summary>
public class ShowMessageNotifyDialog : OkNotifyDialog, IMessageDialog
{
    const float VeilAlpha = 0.62f;
    const float PictureVeilAlpha = 1;
    const string DefaultButton = "ui_button_ok";

    string header = "";
    string body = "";
    string picturePath = "";
    string button = DefaultButton;
    bool pauseGame;

    public CustomText Header { get; set; } = null!;

    public CustomText Body { get; set; } = null!;

    /// <summary>Shows the term in the content view's "button_label", if it has one.</summary>
    public CustomText? ConfirmLabel { get; set; }

    /// <summary>Shows the content view's sprite, if it has one.</summary>
    public Image? Picture { get; set; }

    /// <summary>Covers the screen behind the window, and hides it behind a picture.</summary>
    public Image? Veil { get; set; }

    /// <summary>Ignored and reported unless the dialog is fully hidden.</summary>
    public void Setup(string viewId, bool pauseGame)
    {
        if (!CanBeUsed)
        {
            AnalyticsService.TrackClientError(
                $"ShowMessageNotifyDialog.Setup ignored - dialog already shown/animating "
                    + $"(viewId='{viewId}', pauseGame={pauseGame}, IsShow={IsShow}, IsAnimate={IsAnimate})"
            );
            return;
        }
        this.pauseGame = pauseGame;
        var view = Manager.References.ContentViews[viewId];
        SetTerm(view.Name, view.Description);
        (picturePath, button) = (view.Sprite, view.ParamsNode.GetString("button_label", DefaultButton));
    }

    public void ShowWhenFree(string viewId, bool pauseGame) => StartRoutine(ShowOnceFree(viewId, pauseGame));

    /// <summary>Takes effect on the next show.</summary>
    public void SetText(string header, string body) =>
        (this.header, this.body, picturePath, button) = (header, body, "", DefaultButton);

    public void SetTerm(string header, string body) =>
        SetText(World.Texts.Translate(header), World.Texts.Translate(body));

    protected override bool PausesGame => pauseGame;

    /// <summary>Movement never dismisses a dialog that pauses the game.</summary>
    protected override double MoveGrace => pauseGame ? double.PositiveInfinity : 1;

    protected override void OnShow()
    {
        Header.Text = header;
        Body.Text = body;
        ConfirmLabel?.Text = World.Texts.Translate(button);
        Picture?.Object.Active = picturePath != "";
        Veil?.Color = Veil.Color.WithAlpha(picturePath == "" ? VeilAlpha : PictureVeilAlpha);
        Picture?.Sprite = picturePath == "" ? null : Manager.LoadManager.GetSprite(picturePath);
    }

    protected override void OnHidden()
    {
        Header.Text = Body.Text = "";
        pauseGame = false;
    }

    /// <summary>Waits until no window is open, because the message would take its keys.</summary>
    IEnumerator ShowOnceFree(string viewId, bool pauseGame)
    {
        if (!IsFree())
            yield return Wait.Until(() => !InitedController || IsFree());
        // The scene was closed meanwhile.
        if (!InitedController)
            yield break;
        Setup(viewId, pauseGame);
        Show();

        bool IsFree() => CanBeUsed && !Manager.ModelView.DialogsModel.IsAnyOpen;
    }
}

/// <summary>A message that code can close immediately.</summary>
public sealed class ForceShowMessageNotifyDialog : ShowMessageNotifyDialog
{
    public void ForceHide()
    {
        var before = IsFastClose;
        IsFastClose = true;
        Hide();
        IsFastClose = before;
    }
}
