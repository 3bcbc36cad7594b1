using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.ModelViews;

/// <summary>
/// Shows a content view as a message, as soon as no other window is open. Does nothing in a scene without a message
/// dialog.
/// </summary>
public sealed class ShowMessageDialogReward(DataNode node) : Reward(node)
{
    [DslField(type: "content_view")]
    readonly string contentViewId = node.GetString("content_view_id");

    readonly bool pauseGame = node.GetBool("pause_game");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        if (entity.Context.ModelView.DialogsModel.OverlayDialogsController?.ShowMessageNotifyDialog is { } dialog)
            dialog.ShowWhenFree(contentViewId, pauseGame);
        return EmptyResult();
    }
}

sealed class DialogRewardTypes : TypeTable<IReward>
{
    public DialogRewardTypes() => Add<ShowMessageDialogReward>("show_message_dialog");
}
