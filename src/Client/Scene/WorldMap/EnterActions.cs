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

/// <summary>
/// Draws a level on the first entry after a trip; entering again keeps it. A trip leads to a lost bag, if there is one: the
/// map shows that the place has it, not which level.
/// </summary>
public sealed class RandomLevelEnterAction(GameManager manager) : DefaultEnterAction(manager)
{
    public override void Do()
    {
        Movement.SetLocation(MapLocation, Movement.IsFirstLocationEnter ? DrawLevel() : Movement.CurrentLevel, "");
        LoadCurrentMapLocation();
    }

    int DrawLevel()
    {
        var (player, places) = (Manager.Player!, Manager.LocationsManager.GlobalMap);
        var drawn = Manager.References.Amounts[MapLocation.RandomLevelAmountId].Generate(player, MapArguments).ToInt();
        var levels = MapLocation.Levels;
        var withBag = Enumerable
            .Range(0, levels.Count)
            .Where(level => places.HasLostBag(player, levels[level]))
            .ToList();
        return withBag.Count == 0 || withBag.Contains(drawn) ? drawn : withBag[0];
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
