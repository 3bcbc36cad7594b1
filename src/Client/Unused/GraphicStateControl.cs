using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>One visual state of a control: background, text style and placement.</summary>
public sealed record GraphicState
{
    public string Name { get; init; } = "";

    /// <summary>Null clears the sprite.</summary>
    public Sprite? Sprite { get; init; }

    /// <summary>Null keeps the current material.</summary>
    public Material? SpriteMaterial { get; init; }

    /// <summary>All zero keeps the current colour.</summary>
    public Color SpriteColor { get; init; } = Color.Clear;

    /// <summary>Null keeps the current material.</summary>
    public Material? Material { get; init; }

    public Color TextColor { get; init; } = Color.White;

    public CornerColors? Gradient { get; init; }

    /// <summary>Active only in this state.</summary>
    public SceneObject? ExtraSceneObject { get; init; }

    /// <summary>Null keeps the current placement.</summary>
    public RectPlacement? Place { get; init; }
}

public readonly record struct RectPlacement(
    Vector3 LocalPosition,
    Vector2 AnchorMin,
    Vector2 AnchorMax,
    Vector2 AnchoredPosition,
    Vector2 SizeDelta,
    Vector2 Pivot
);

/// <summary>A control whose appearance is selected by a state index. Applies its initial state on awake.</summary>
public class GraphicStateControl : Component
{
    public CustomText? TextLabel { get; set; }

    public Image? Background { get; set; }

    public int State { get; set; }

    public IReadOnlyList<GraphicState> States { get; set; } = [];

    /// <summary>Callbacks by state index, invoked when that state is applied.</summary>
    public IReadOnlyList<Action?> StateChanged { get; set; } = [];

    public string? CurrentStateName => States.Count > 0 ? States[State].Name : null;

    public string Text
    {
        get => TextLabel.Exists() ? TextLabel.Text : "";
        set
        {
            if (TextLabel.Exists())
                TextLabel.Text = value;
        }
    }

    /// <summary>The index is clamped to the available states.</summary>
    public void SetState(int state)
    {
        if (States.Count == 0)
            return;
        State = Math.Clamp(state, 0, States.Count - 1);
        Apply(States[State]);
        if (State < StateChanged.Count)
            StateChanged[State]?.Invoke();
    }

    public void ApplyState() => SetState(State);

    protected override void OnAwake() => ApplyState();

    void Apply(GraphicState graphicState)
    {
        if (Background.Exists())
        {
            Background.Sprite = graphicState.Sprite;
            Background.Material = graphicState.SpriteMaterial ?? Background.Material;
            if (((Vector4)graphicState.SpriteColor).LengthSquared() >= 1e-10f)
                Background.Color = graphicState.SpriteColor;
        }
        if (TextLabel.Exists())
        {
            TextLabel.Material = graphicState.Material ?? TextLabel.Material;
            TextLabel.Color = graphicState.TextColor;
            TextLabel.Gradient = graphicState.Gradient;
        }
        foreach (var other in States)
            if (other.ExtraSceneObject.Exists())
                other.ExtraSceneObject.Active = false;
        if (graphicState.ExtraSceneObject.Exists())
            graphicState.ExtraSceneObject.Active = true;
        if (graphicState.Place is not { } placement || Transform is not RectTransform rect)
            return;
        rect.LocalPosition = placement.LocalPosition;
        rect.AnchorMin = placement.AnchorMin;
        rect.AnchorMax = placement.AnchorMax;
        rect.AnchoredPosition = placement.AnchoredPosition;
        rect.SizeDelta = placement.SizeDelta;
        rect.Pivot = placement.Pivot;
    }
}
