using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Props;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Combat.Sieges;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Works on a structure with a destruct tool in hand.</summary>
abstract class SiegeToolLocationActionView<TAction> : CharacterActionView<TAction>
    where TAction : SiegeToolLocationAction
{
    protected List<string> ToolSounds => Manager.References.ToolsView[Action.Tool!.Description.Id].SoundGathering;

    protected void StartWork(ITool tool, int animationIndex)
    {
        AnimatorController.SetTool(tool.Description.Id, Character);
        AnimatorController.GatherSpeed = CharacterAnimatorController.SpeedToStrikeAfter(Action.WindUpTime);
        AnimatorController.Gather(animationIndex);
        FollowSpeed();
    }
}

sealed class SiegeLocationActionView : SiegeToolLocationActionView<SiegeLocationAction>
{
    StructureView Structure => BattleController.BuilderController.GetBuildingStructureView(Action.Building);

    protected override void OnInit()
    {
        if (Action.Tool is not { } tool)
            return;
        StartWork(tool, Structure.SiegeAnimationIndex);
        Action.OnDamaged += OnDamaged;
        UntilEnd.Add(() => Action.OnDamaged -= OnDamaged);
    }

    void OnDamaged(bool isBroken, ITool tool)
    {
        if (Structure.SiegeToolsSounds.TryGetValue(tool.Description.Id, out var sound))
            Character.PlaySound(sound);
        else
            Character.Sounds.PlayRandom(ToolSounds);
        if (tool.IsBroken && Character.IsPlayer)
        {
            NotifyToolBroken(tool);
            Character.PlaySound("sounds_tools_break");
        }
        Character.ResourceGather(tool.IsBroken);
    }
}

sealed class StartSiegeC4LocationActionView : SiegeToolLocationActionView<StartSiegeC4LocationAction>
{
    protected override void OnInit()
    {
        if (Action.Tool is not { } tool)
            return;
        StartWork(tool, animationIndex: 0);
        // The charge holds the character until its fuse is lit.
        ShowProgress(Action.WindUpTime);
        Character.Sounds.PlayRandom(ToolSounds);
        UntilEnd.Add(() => AnimatorController.SetTool(null));
    }

    protected override void OnActionComplete() => Character.UpdateCurrentWeapon();
}

/// <summary>The planted charge and its blast. A structure that breaks plays its own debris and sound.</summary>
sealed class SiegeC4LocationActionView : CharacterActionView<SiegeC4LocationAction>
{
    C4PlantedController charge = null!;

    protected override void OnInit()
    {
        var structure = BattleController.BuilderController.GetBuildingController(Action.Building);
        var angle = structure is null
            ? 0
            : Angles.FromRotation(structure.Container.RotatorController.Transform.Rotation).Y;
        charge = UntilDisposed.Add(Take<C4PlantedController>(C4PlantedController.PoolKey));
        charge.Object.SetParent(BattleController.LocationController.Object);
        charge.Init(Manager, Action.Position, angle, Model.Rotation);
        UntilEnd
            .Add(Take<CircleAreaFieldController>(CircleAreaFieldController.PoolKey))
            .Init(Action.Position, default, Action.BlastDelay, Action.Radius, angle: 360, follow: null);
        if (Character.IsPlayer)
            NotifyBad("notify_fuse_lit");
        Action.OnBeforeHit += OnBeforeHit;
        UntilEnd.Add(() => Action.OnBeforeHit -= OnBeforeHit);
    }

    /// <summary>The planter has long moved on to other actions.</summary>
    protected override void OnAborted() { }

    void OnBeforeHit(bool willBreak)
    {
        charge.Prepare();
        Explosion.Play(BattleController, Action.Position, shakePower: willBreak ? 1 : 0.6f);
    }
}

sealed class SiegeViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public SiegeViewTypes()
    {
        Add<SiegeLocationActionView>("siege");
        Add<StartSiegeC4LocationActionView>("start_siege_c4");
        Add<SiegeC4LocationActionView>("siege_c4");
    }
}
