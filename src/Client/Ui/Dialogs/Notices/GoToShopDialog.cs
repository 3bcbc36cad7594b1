using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Data;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>Suggests opening the shop for something the player lacks.</summary>
public sealed class GoToShopDialog : ModalDialogController, IGiftDialog
{
    public Button SkipButton { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    public CustomText Title { get; set; } = null!;

    public CustomText Description { get; set; } = null!;

    public CustomText ButtonTitle { get; set; } = null!;

    /// <summary>The shop tab to open.</summary>
    public string ShopTabKey { get; set; } = "equipment";

    public void SetContent(string contentView)
    {
        var view = Manager.References.ContentViews[contentView];
        Icon.Sprite = World.Assets.Find<Sprite>(view.Sprite);
        Title.Text = World.Texts.Translate(view.Name);
        Description.Text = World.Texts.Translate(view.Description);
        ButtonTitle.Text = World.Texts.Translate(view.ParamsNode.GetString("button_text"));
    }

    protected override void OnInit() => UntilDisposed.OnClick(SkipButton, CallCancelButtonClick);

    protected override void OnConfirmButtonClick()
    {
        Manager.ModelView.DialogsModel.Open("shop", new Dictionary<string, object?> { ["category"] = ShopTabKey });
        base.OnConfirmButtonClick();
    }

    protected override void OnNativeReturn() => OnBackgroundButtonClick();
}
