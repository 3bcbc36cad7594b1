using System.Numerics;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Tweens;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Markers;

/// <summary>A pooled ground marking. Its setters take effect at the next <see cref="SetPropertyBlock"/>.</summary>
public abstract class SelectAreaView : PoolItemController
{
    readonly ShaderValues applied = new();

    public required MeshRenderer MeshRenderer { get; init; }

    /// <summary>Grows the marking.</summary>
    public BaseNumberAnimation Animation { get; set; } = null!;

    protected ShaderValues Values { get; } = new();

    /// <summary>Starts a use with the material's own values.</summary>
    public virtual void Init() => Values.Clear();

    public void SetColor(Color color) => Values.Set("_Color", color);

    public void SetBorderWidth(float value) => Values.Set("_BorderWidth", value);

    public void SetBorderAlpha(float value) => Values.Set("_BorderAlpha", value);

    public void SetPropertyBlock()
    {
        applied.CopyFrom(Values);
        MeshRenderer.Overrides = applied;
    }

    /// <summary>Sets the local x and z.</summary>
    public void SetPosition(Vector2 position) =>
        Transform.LocalPosition = new Vector3(position.X, Transform.LocalPosition.Y, position.Y);

    public void SetRotation(float angle) => Transform.LocalRotation = Angles.FromYaw(angle);

    public void SetParent(Transform parent) => Object.SetParent(parent.Object);

    public override void Prepare() => Animation.Stop();

    protected void Grow(float duration, float from, float to)
    {
        (Animation.From, Animation.To, Animation.Duration) = (from, to, duration);
        Animation.Play(immediately: false);
    }
}

/// <summary>A disc, ring or sector, centred on the forward axis.</summary>
public sealed class CircleSelectAreaView : SelectAreaView
{
    public const string PoolKey = "circle_select_area";

    /// <summary>Half the side of the quad, in metres.</summary>
    public const int MaxRadius = 10;

    float outerRadius;

    public override void Init()
    {
        base.Init();
        outerRadius = 0;
    }

    /// <summary>Animates the outer radius from its current value.</summary>
    public void Play(float duration, float radius) => Grow(duration, outerRadius, radius);

    public void SetAngle(int angle) => Values.Set("_Angle", angle);

    /// <param name="innerRadius">A fraction of <paramref name="radius"/>.</param>
    public void SetInnerRadius(float innerRadius, float radius, float borderWidth) =>
        Values.Set("_InnerRadius", Math.Max(innerRadius * radius / MaxRadius * 0.5f - borderWidth, 0));

    public void SetOuterRadius(float radius) => Values.Set("_OuterRadius", (outerRadius = radius) / MaxRadius * 0.5f);

    public void SetMultiply(float value) => Values.Set("_Multiply", value);
}

/// <summary>A lane along the forward axis.</summary>
public sealed class LineSelectAreaView : SelectAreaView
{
    public const string PoolKey = "line_select_area";

    /// <summary>The width of the quad, in metres.</summary>
    public const int MaxWidth = 2;

    float length;

    public override void Init()
    {
        base.Init();
        length = 0;
    }

    /// <summary>Animates the length from its current value.</summary>
    public void Play(float duration, float targetLength) => Grow(duration, length, targetLength);

    public void SetLength(float value) => Values.Set("_Length", length = value);

    public void SetWidth(float value) => Values.Set("_Width", value / MaxWidth);
}

public sealed class CircleSelectAreaAnimation(CircleSelectAreaView view) : BaseNumberAnimation
{
    protected override void SetNumber(float value)
    {
        view.SetOuterRadius(value);
        view.SetPropertyBlock();
    }
}

public sealed class LineSelectAreaAnimation(LineSelectAreaView view) : BaseNumberAnimation
{
    protected override void SetNumber(float value)
    {
        view.SetLength(value);
        view.SetPropertyBlock();
    }
}

/// <summary>A circle marking that follows its own properties every frame, for tuning its look.</summary>
public sealed class CircleSelectAreaCustomView(MeshRenderer renderer) : Component, IUpdate
{
    readonly ShaderValues values = new();

    public int Angle { get; set; } = 360;

    public Color Color { get; set; } = Color.White;

    public float Radius { get; set; } = 1;

    public float BorderWidth { get; set; }

    public float BorderAlpha { get; set; } = 1;

    /// <summary>A fraction of <see cref="Radius"/>.</summary>
    public float InnerRadius { get; set; }

    /// <summary>A fraction of <see cref="Radius"/>.</summary>
    public float OuterRadius { get; set; } = 1;

    public float Multiply { get; set; } = 1;

    public void Update()
    {
        values.Set("_Angle", Angle);
        values.Set("_Color", Color);
        values.Set("_BorderAlpha", BorderAlpha);
        values.Set("_BorderWidth", BorderWidth);
        values.Set("_OuterRadius", OuterRadius * 0.5f);
        values.Set("_InnerRadius", InnerRadius * 0.5f);
        values.Set("_Multiply", Multiply);
        renderer.Overrides = values;
        var scale = Radius / CircleSelectAreaView.MaxRadius;
        Transform.LocalScale = new Vector3(scale, 1, scale);
    }
}
