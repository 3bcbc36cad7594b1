using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>A notice whose image, caption and text come from a content view.</summary>
public class CustomNotifyDialog : OkNotifyDialog, IContentDialog
{
    public CustomText Caption { get; set; } = null!;

    public CustomText Description { get; set; } = null!;

    public Image Image { get; set; } = null!;

    public void Setup(string viewId) => Setup(Manager.References.ContentViews[viewId]);

    protected virtual void Setup(ContentView view)
    {
        Caption.Text = World.Texts.Translate(view.Name);
        Description.Text = World.Texts.Translate(view.Description);
        Image.Sprite = World.Assets.Find<Sprite>(view.Sprite);
        if (view.ParamsNode.GetBool("change_image_size", true))
        {
            Image.SetNativeSize();
            Image.Rect.LocalScale = view.ParamsNode.GetVector3("image_scale", Vector3.One);
        }
        if (BackgroundButton.Exists())
            BackgroundButton.Interactable = view.ParamsNode.GetBool("interactable_background", true);
    }
}

public sealed class CustomNotifyWarningDialog : CustomNotifyDialog
{
    public CustomText Warning { get; set; } = null!;

    /// <summary>Shown while a caller awaits the answer.</summary>
    public Button? CancelButton { get; set; }

    /// <summary>Appears while the player may still hold a movement key, which must not dismiss it.</summary>
    protected override double MoveGrace => 1;

    protected override void OnInit()
    {
        base.OnInit();
        UntilDisposed.OnClick(CancelButton, CallCancelButtonClick);
    }

    protected override void OnShow()
    {
        base.OnShow();
        CancelButton?.Object.Active = AwaitsAnswer;
    }

    protected override void Setup(ContentView view)
    {
        base.Setup(view);
        Warning.Text = World.Texts.Translate(view.ParamsNode.GetString("warning"));
    }
}
