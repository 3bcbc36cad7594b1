using System.Numerics;
using Emberhold.Client.Scene.Actors.Extensions;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Questing;

/// <summary>An extension of the player's view that runs while the flag-driven tutorial has steps left.</summary>
public abstract class TutorialExtensionBase : CharacterExtensionBase
{
    public const string TemplateFolder = "Prefabs/LocationScreen/Characters/Survivor/Extensions/";
    public const string SensorTemplatePath = TemplateFolder + "tutorial_object_mark_controller";

    protected TutorialDescription Tutorial => Manager.References.TutorialDescription;

    protected Player Player => Manager.Player!;

    protected IResource StepResource => Player.Resources[Tutorial.ResourceId];

    protected int Step => StepResource.GetAmount().ToInt();

    protected Vector2 HalfSize =>
        new(BattleController.LocationController.LocationScaleX, BattleController.LocationController.LocationScaleZ);

    public override void Init()
    {
        if (Tutorial.ResourceId == "" || Step >= Tutorial.EndAmount || Model.IsDead)
            return;
        Follow(StepResource, OnStepChanged);
        Begin();
    }

    protected abstract void Begin();

    protected virtual void ShowStep() { }

    protected void Follow(IResource resource, Action<double> changedBy)
    {
        resource.AmountChanged += OnChanged;
        Cleanup.Add(() => resource.AmountChanged -= OnChanged);

        void OnChanged(IResource changed, double oldAmount, double newAmount) => changedBy(newAmount - oldAmount);
    }

    protected void FollowFlag(string flagId, Action changed)
    {
        var flag = Player.BoolFlags[flagId];
        flag.Changed += changed;
        Cleanup.Add(() => flag.Changed -= changed);
    }

    protected void EverySecond(Action action)
    {
        var seconds = Manager.ModelView.SecondsRate;
        seconds.OnTick += action;
        Cleanup.Add(() => seconds.OnTick -= action);
    }

    /// <param name="parent">Defaults to the location's root.</param>
    protected T Create<T>(string templatePath, SceneObject? parent = null)
        where T : Component
    {
        var part = Controller
            .World.Assets.FindOrPlaceholder<Template>(templatePath)
            .Create<T>(parent ?? BattleController.LocationController.LocationContainer.LocationObject);
        Cleanup.Add(part.Object.Destroy);
        return part;
    }

    void OnStepChanged(double difference)
    {
        if (Step >= Tutorial.EndAmount)
            Dispose();
        else if (difference != 0)
            ShowStep();
    }
}

/// <summary>Stores the number of leading flags that are set as the current step.</summary>
sealed class TutorialCharacterExtension : TutorialExtensionBase
{
    int step;

    public override void Init()
    {
        if (Tutorial.ResourceId != "")
            Count();
        base.Init();
    }

    protected override void Begin() => Tutorial.TutorFlagIds.ForEach(flagId => FollowFlag(flagId, Count));

    void Count()
    {
        while (step < Tutorial.TutorFlagIds.Count && Player.BoolFlags[Tutorial.TutorFlagIds[step]].IsActive)
            step++;
        StepResource.SetAmount(step);
    }
}

/// <summary>Marks the nearest object of the current step, and points an arrow at it or at the way out.</summary>
sealed class TutorialPlayerCharacterExtension : TutorialExtensionBase
{
    readonly List<ITargetController> inRange = [];
    TutorialTargetController marker = null!;
    TutorialExitController arrow = null!;
    ITargetController? target;
    bool usesHudPointer;

    protected override void Begin()
    {
        marker = Create<TutorialTargetController>(TutorialTargetController.TemplatePath);
        arrow = Create<TutorialExitController>(TutorialExitController.TemplatePath);
        var sensor = Create<MarckController>(SensorTemplatePath, Controller.Object);
        sensor.TriggerEnter += OnEnter;
        sensor.TriggerExit += OnExit;
        Cleanup.Add(sensor).Init();
        Cleanup.Add(StopHudPointer);
        EverySecond(FindTarget);
        ShowStep();
    }

    protected override void ShowStep() => SetTarget(null);

    void OnEnter(Collider other)
    {
        if (other.GetComponent<ITargetController>() is { } found && found.LocationObject != Model)
            inRange.Add(found);
    }

    void OnExit(Collider other) => inRange.Remove(other.GetComponent<ITargetController>()!);

    void FindTarget()
    {
        var ids = Tutorial.ObjectIds.ElementAtOrDefault(Step) ?? [];
        var nearest = inRange
            .Where(listed =>
                listed is { IsInitialized: true, LocationObject: { } candidate }
                && ids.Contains(candidate.LocationObjectId)
                && listed.CheckUse
            )
            .MinBy(listed => Vector3.DistanceSquared(listed.Transform.Position, Model.Position));
        if (nearest != target)
            SetTarget(nearest);
    }

    void SetTarget(ITargetController? next)
    {
        target = next;
        marker.Hide();
        arrow.Hide();
        StopHudPointer();
        if (Tutorial.ExitSteps.Contains(Step))
            ShowArrow(new LocationExitAngleRotator(HalfSize));
        if (next is null)
            return;

        var look = Tutorial.GetDescription(next.LocationObject!.LocationObjectId);
        marker.SetEnableArrow(look.Arrow);
        marker.SetOffset(look.Offset);
        marker.SetText(Tutorial.StepText.ElementAtOrDefault(Step) ?? "");
        marker.SetColor(look.Color);
        marker.Show(next, Vector3.One);
        if (!Tutorial.ArrowSteps.Contains(Step))
            return;
        usesHudPointer = Tutorial.IsUiArrow;
        if (usesHudPointer)
            BattleController.BattleUiController.Container.FollowPointer.Follow(next.Transform, hideIfVisible: true);
        else
            ShowArrow(new TargetAngleRotator(next.Transform));
    }

    void ShowArrow(IAngleRotator rotator)
    {
        arrow.SetAngleRotator(rotator);
        arrow.Show(Controller.Transform, Vector3.One);
        arrow.UpdateArrow();
    }

    void StopHudPointer()
    {
        if (usesHudPointer)
            BattleController.BattleUiController.Container.FollowPointer.Stop();
        usesHudPointer = false;
    }
}

/// <summary>Keeps a label on the border next to the player during exit steps.</summary>
sealed class TutorialExitCharacterExtension : TutorialExtensionBase
{
    const float BeyondBorder = 2;

    static readonly Vector3 StartPosition = new(0, 0, 50);

    TutorialExitLabelTargetController label = null!;

    protected override void Begin()
    {
        label = Create<TutorialExitLabelTargetController>(TutorialExitLabelTargetController.TemplatePath);
        label.SetText(Tutorial.LocationExitTerm);
        if (Tutorial.ExitSteps.Contains(Step))
            label.Show(StartPosition);
        EverySecond(Place);
    }

    protected override void ShowStep() => label.Hide();

    void Place()
    {
        var (position, size) = (Model.Position, HalfSize);
        var gap = Vector2.Abs(Vector2.Abs(new Vector2(position.X, position.Z)) - size);
        if (
            !Tutorial.ExitSteps.Contains(Step)
            || Math.Min(gap.X, gap.Y) >= label.Delta
            || (label.ShowOnTarget && Vector3.Distance(position, label.Root.Transform.Position) <= label.Delta)
        )
            return;
        var isSideBorder = gap.X < gap.Y;
        label.Rotate(isSideBorder ? -90 : 0);
        label.Show(
            isSideBorder
                ? new Vector3(MathF.CopySign(size.X + BeyondBorder, position.X), 0, position.Z)
                : new Vector3(position.X, 0, MathF.CopySign(size.Y + BeyondBorder, position.Z))
        );
        label.PlayAnimation();
    }
}
