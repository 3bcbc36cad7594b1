using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Questing;

/// <summary>Steers the tutorial's arrow.</summary>
public interface IAngleRotator
{
    /// <summary>Returns the yaw, in degrees, at which the arrow points from a position.</summary>
    float UpdateAngle(Vector3 position);

    float GetDistance(Vector3 position);
}

/// <summary>Points at the nearest border of a location that is centred on the origin.</summary>
public sealed class LocationExitAngleRotator(Vector2 halfSize) : IAngleRotator
{
    public float UpdateAngle(Vector3 position) =>
        Gaps(position) is var gaps && gaps.X < gaps.Y ? (position.X >= 0 ? 90 : -90) : (position.Z >= 0 ? 0 : 180);

    public float GetDistance(Vector3 position) => Math.Min(Gaps(position).X, Gaps(position).Y);

    Vector2 Gaps(Vector3 position) => halfSize + new Vector2(0.5f) - Vector2.Abs(new Vector2(position.X, position.Z));
}

public sealed class TargetAngleRotator(Transform target) : IAngleRotator
{
    public float UpdateAngle(Vector3 position) => Angles.YawOf(target.Position - position);

    public float GetDistance(Vector3 position) => Vector3.Distance(position, target.Position);
}

/// <summary>An arrow at the player's feet that turns towards the goal.</summary>
public sealed class TutorialExitController : TargetController, IUpdate
{
    public const string TemplatePath = TutorialExtensionBase.TemplateFolder + "tutorial_pointer_controller";

    const float DegreesPerSecond = 100;

    IAngleRotator? rotator;

    public required Transform ArrowTransform { get; init; }

    /// <summary>The arrow shows only while the goal is farther than this.</summary>
    public float Distance { get; init; } = 3;

    public float CurrentAngle { get; private set; }

    public void SetAngleRotator(IAngleRotator source) => rotator = source;

    /// <summary>Turns the arrow at once.</summary>
    public void UpdateArrow() => Turn(maxDegrees: 180);

    public void Update()
    {
        if (ShowOnTarget)
            Turn(DegreesPerSecond * World.Time.Delta);
    }

    void Turn(float maxDegrees)
    {
        if (rotator is null)
            return;
        var position = Root.Transform.Position;
        ArrowTransform.Object.Active = rotator.GetDistance(position) > Distance;
        var difference = MathF.IEEERemainder(rotator.UpdateAngle(position) - CurrentAngle, 360);
        CurrentAngle = MathF.IEEERemainder(CurrentAngle + Math.Clamp(difference, -maxDegrees, maxDegrees), 360);
        ArrowTransform.LocalRotation = Angles.FromYaw(CurrentAngle);
    }
}

/// <summary>A label with an arrow over the tutorial's target.</summary>
public sealed class TutorialTargetController : TargetController
{
    public const string TemplatePath = TutorialExtensionBase.TemplateFolder + "tutorial_notify_controller";

    public required Transform RootView { get; init; }

    public required TermText Text { get; init; }

    public required CustomText Label { get; init; }

    public required Renderer ArrowRenderer { get; init; }

    public void SetText(string term) => Text.Term = term;

    public void SetEnableArrow(bool isEnabled) => ArrowRenderer.Object.Active = isEnabled;

    public void SetOffset(Vector2 offset) => RootView.LocalPosition = new Vector3(offset, RootView.LocalPosition.Z);

    public void SetColor(Color color) => Label.Color = ArrowRenderer.Tint = color;
}

/// <summary>A label on the ground at the location's border.</summary>
public sealed class TutorialExitLabelTargetController : TargetController
{
    public const string TemplatePath = TutorialExtensionBase.TemplateFolder + "tutorial_exit_notify_controller";

    public required TermText Text { get; init; }

    public required Transform RootTransform { get; init; }

    public required TweenAnimation TextAnimation { get; init; }

    /// <summary>Metres: the label appears within this distance of a border and moves once the player is farther from it.</summary>
    public float Delta { get; init; } = 8;

    public void SetText(string term) => Text.Term = term;

    public void Rotate(int degrees) => RootTransform.LocalAngles = new Vector3(0, 0, degrees);

    public void PlayAnimation() => TextAnimation.Play(false);
}
