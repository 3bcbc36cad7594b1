using Emberhold.Client.App;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>Takes the player from the map into the current map location.</summary>
public interface IEnterAction
{
    void Do();
}

public class DefaultEnterAction(GameManager manager) : IEnterAction
{
    protected GameManager Manager => manager;

    protected GlobalMapMovement Movement => manager.Player!.GlobalMapMovement;

    protected GlobalMapLocationDescription MapLocation => Movement.GlobalMapLocationDescription;

    protected Arguments MapArguments => new() { ["global_map"] = manager.LocationsManager.GlobalMap };

    public virtual void Do() => LoadCurrentMapLocation();

    protected void LoadCurrentMapLocation()
    {
        manager.LoadManager.SetLocationScreen(isLocation: true);
        manager.GameSceneManager.SwitchLevel(manager.References.LocationsView[Movement.GetLocation().Id].Scene);
    }
}

public sealed class RewardEnterAction(GameManager manager) : DefaultEnterAction(manager)
{
    public override void Do()
    {
        Manager.References.Rewards[MapLocation.BeforeEnterRewardId].Award(Manager.Player!, MapArguments);
        LoadCurrentMapLocation();
    }
}

/// <summary>Draws a level on the first entry after a trip; entering again keeps it.</summary>
public sealed class RandomLevelEnterAction(GameManager manager) : DefaultEnterAction(manager)
{
    public override void Do()
    {
        var level = Movement.IsFirstLocationEnter
            ? Manager
                .References.Amounts[MapLocation.RandomLevelAmountId]
                .Generate(Manager.Player!, MapArguments)
                .ToInt()
            : Movement.CurrentLevel;
        Movement.SetLocation(MapLocation, level, "");
        LoadCurrentMapLocation();
    }
}

/// <summary>Shows a warning and enters only if it is confirmed.</summary>
public sealed class NotifyEnterAction(GameManager manager) : DefaultEnterAction(manager)
{
    public override void Do()
    {
        if (
            Manager.ModelView.DialogsModel.OverlayDialogsController?.CustomNotifyWarningDialog
            is not { CanBeUsed: true } warning
        )
            return;
        warning.Setup(MapLocation.NotifyContentId);
        warning.AddOnConfirm(isConfirmed =>
        {
            if (isConfirmed)
                LoadCurrentMapLocation();
        });
        warning.Show();
    }
}

sealed class EnterActionTypes : TypeTable<IEnterAction>
{
    public EnterActionTypes()
    {
        Add<DefaultEnterAction>("default");
        Add<RewardEnterAction>("reward");
        Add<NotifyEnterAction>("notify");
        Add<RandomLevelEnterAction>("random_level");
    }
}
