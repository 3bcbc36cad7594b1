using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Shop.Display;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>Lists received goods in one line at the top of the screen.</summary>
static class RewardNotice
{
    /// <param name="term">Takes the list as {0}.</param>
    /// <param name="emptyTerm">Shown if there is nothing to list; empty for no notice.</param>
    public static void Show(
        GameManager manager,
        string term,
        IEnumerable<SingleRewardInfo> rewards,
        string emptyTerm = ""
    )
    {
        var list = List(manager, rewards);
        if (manager.World.Texts.Translate(list == "" ? emptyTerm : term, list) is { Length: > 0 } text)
            (manager.GameSceneManager.CurrentScene?.SceneController as IMainSceneController)?.UiController?.Notify(
                text,
                NotifyHudType.Reward,
                isLimited: false
            );
    }

    /// <summary>Returns the goods' names and amounts, those of one name together.</summary>
    public static string List(GameManager manager, IEnumerable<SingleRewardInfo> rewards) =>
        string.Join(
            ", ",
            from row in rewards
            where row.Name != ""
            group row by row.Name into rows
            let total = rows.First() with
            {
                Amount = rows.Sum(static row => row.Amount),
            }
            let text = $"{manager.World.Texts.Translate(total.Name)} ×{total.GetFormattedAmount()}"
            select total.IsInInbox ? manager.World.Texts.Translate("notify_reward_in_inbox", text) : text
        );
}
