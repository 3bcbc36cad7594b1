/*
 * Turns gains of the listed resources into a HUD message and a sound. The constructor subscribes
 * one handler per quest entry whose resource the player has, and Dispose removes them, so the
 * owner must dispose the monitor before it drops the HUD.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Ui.Hud;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Client.Ui.BattlePass;

/// <summary>Announces every increase of the resources that "quests_ui_monitor" lists.</summary>
public sealed class BattlePassQuestMonitor : IDisposable
{
    readonly Cleanup cleanup = new();

    public BattlePassQuestMonitor(GameManager manager, BattleUiController hud)
    {
        foreach (var quest in manager.References.QuestsCharacterUiViewDescription.QuestsDescriptions)
        {
            if (!manager.Player!.Resources.TryGetValue(quest.ResourceId, out var resource))
                continue;
            resource.AmountChanged += Announce;
            // The local function captures this iteration's quest and resource, so each undo step
            // removes exactly its own handler.
            cleanup.Add(() => resource.AmountChanged -= Announce);

            void Announce(IResource changed, double oldAmount, double newAmount)
            {
                // Spending or resetting a resource also raises the event and stays silent.
                if (newAmount <= oldAmount)
                    return;
                hud.FollowNotify(TextHelper.Translate(quest.Notification), NotifyHudType.Good, isLimited: false);
                manager.PlaySound(quest.Sound);
            }
        }
    }

    public void Dispose() => cleanup.Dispose();
}
