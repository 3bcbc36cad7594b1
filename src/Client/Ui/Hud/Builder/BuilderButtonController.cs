using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players;

namespace Emberhold.Client.Ui.Hud.Builder;

/// <summary>Enters build mode. Shown at home only.</summary>
public sealed class BuilderButtonController : UiPushButtonController
{
    const string Id = "builder_button";

    public override string KeyId => Id;

    BattleController Battle => (BattleController)Manager.GameSceneManager.CurrentScene!.SceneController!;

    /// <summary>Nothing can be built while another player raids the home.</summary>
    public static bool IsRaided(Player player) =>
        !player
            .References.Requirements[player.References.ContentViews[Id].ParamsNode.GetString("raid_notify_requirement")]
            .Check(player);

    protected override void OnInit() => Container.Root.Active = Battle.IsHome;

    protected override void OnClick()
    {
        if (IsRaided(Player))
        {
            var term = Manager.References.ContentViews[KeyId].ParamsNode.GetString("raid_notify");
            Battle.BattleUiController.FollowNotify(World.Texts.Translate(term), NotifyHudType.Bad, isLimited: true);
        }
        else if (Battle.DialogsController.CurrentDialog is null)
            Battle.BattleUiController.Container.BuilderUiController.Open();
    }
}
