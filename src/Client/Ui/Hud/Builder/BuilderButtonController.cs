/*
 * A click on this HUD button ends in one of three ways: a raid notice, the opened builder panel,
 * or nothing while a dialog is open.
 */
using Emberhold.Client.App;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Client.Ui.Hud.Builder;

/// <summary>Enters build mode. Shown at home only.</summary>
public sealed class BuilderButtonController : UiPushButtonController
{
    /// <summary>
    /// Also the key of the content view that holds the raid notice's term, so both must change
    /// together.
    /// </summary>
    public override string KeyId => "builder_button";

    /// <summary>
    /// Looked up anew on each use; the cast throws if the current scene has another kind of
    /// controller.
    /// </summary>
    BattleController Battle => (BattleController)Manager.GameSceneManager.CurrentScene!.SceneController!;

    protected override void OnInit() => Container.Root.Active = Battle.IsHome;

    protected override void OnClick()
    {
        if (BuilderModel.IsRaided(Player))
        {
            var term = Manager.References.ContentViews[KeyId].ParamsNode.GetString("raid_notify");
            Battle.BattleUiController.FollowNotify(World.Texts.Translate(term), NotifyHudType.Bad, isLimited: true);
        }
        else if (Battle.DialogsController.CurrentDialog is null)
            Battle.BattleUiController.Container.BuilderUiController.Open();
    }
}
