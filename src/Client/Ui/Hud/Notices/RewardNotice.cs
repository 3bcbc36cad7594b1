using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Shop.Display;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>Lists received goods in one line at the top of the screen.</summary>
static class RewardNotice
{
    /// <param name="term">Takes the list as {0}.</param>
    public static void Show(GameManager manager, string term, IEnumerable<SingleRewardInfo> rewards)
    {
        var texts = manager.World.Texts;
        var goods = rewards
            .Where(static row => row.Name != "")
            .Select(row => $"{texts.Translate(row.Name)} ×{row.GetFormattedAmount()}");
        if (string.Join(", ", goods) is { Length: > 0 } list)
            (manager.GameSceneManager.CurrentScene?.SceneController as IMainSceneController)?.UiController?.Notify(
                texts.Translate(term, list),
                NotifyHudType.Good,
                isLimited: false
            );
    }
}
