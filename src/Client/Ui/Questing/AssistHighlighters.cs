using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Moves one shared highlight between targets. It is rebuilt if it was destroyed with a target.</summary>
/// <param name="cacheRoot">Holds the highlight while it is unused.</param>
public abstract class AssistHighlighterBase<T>(string templatePath, SceneObject cacheRoot)
    where T : class
{
    public event Action? ActiveTargetChanged;

    public SceneObject? Instance { get; private set; }

    public T? ActiveTarget
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            ActiveTargetChanged?.Invoke();
        }
    }

    /// <returns>False if the template is missing or the highlight cannot be attached.</returns>
    public bool Show(T target)
    {
        if (!Instance.Exists())
        {
            ActiveTarget = null;
            Instance = World.Current.Assets.Has<Template>(templatePath)
                ? World.Current.Assets.Find<Template>(templatePath)!.Create(cacheRoot)
                : null;
            Instance?.Active = false;
        }
        if (Instance is null || !TryAttach(target, Instance))
            return false;
        ActiveTarget = target;
        Instance.Active = true;
        return true;
    }

    /// <returns>False if the target is not the highlighted one.</returns>
    public bool Hide(T target)
    {
        if (ActiveTarget != target)
            return false;
        HideAll();
        return true;
    }

    public void HideAll()
    {
        ActiveTarget = null;
        if (!Instance.Exists())
            return;
        Instance.Active = false;
        // An inactive parent may be in the middle of its own deactivation.
        if (Instance.Parent is { ActiveInHierarchy: true } && cacheRoot.Exists())
            Instance.SetParent(cacheRoot);
    }

    protected abstract bool TryAttach(T target, SceneObject instance);
}

/// <summary>The marker over a location on the world map.</summary>
public sealed class MapAssistMarker(SceneObject parent)
    : AssistHighlighterBase<Transform>(MarkerTemplatePath, new SceneObject("MapAssistMarkerRoot", parent))
{
    public const string MarkerTemplatePath = "Prefabs/GlobalMapScreen/FX/MapMarker";

    protected override bool TryAttach(Transform target, SceneObject instance)
    {
        instance.SetParent(target.Object);
        var pose = instance.Transform;
        (pose.LocalPosition, pose.LocalRotation, pose.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        return true;
    }
}

/// <summary>The frame around a widget. It stays with the first target until that releases it.</summary>
public sealed class UiAssistHighlighter(SceneObject parent)
    : AssistHighlighterBase<UiAssistTarget>(
        HighlightTemplatePath,
        SceneObject.Rectangle("UiAssistHighlightRoot", parent)
    )
{
    public const string HighlightTemplatePath = "Prefabs/Ui/Tutorial/TutorialPawn";

    protected override bool TryAttach(UiAssistTarget target, SceneObject instance)
    {
        if (ActiveTarget.Exists() && ActiveTarget != target)
            return false;
        instance.SetParent(target.HighlightAnchor ?? target.Object);
        instance.Rect.Stretch();
        instance.Rect.AnchoredPosition = target.HighlightPadding;
        // Below key caps and captions that lie across the edge.
        instance.MoveToFirst();
        return true;
    }
}
