using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Feeds the shader values of an area-of-attack indicator on the same object, every frame.</summary>
public abstract class SplashIndicatorController : Component, IUpdate
{
    static readonly int ColorId = ShaderValues.Id("_Color");
    private protected static readonly int BorderWidthId = ShaderValues.Id("_BorderWidth");
    private protected static readonly int BorderAlphaId = ShaderValues.Id("_BorderAlpha");

    readonly ShaderValues values = new();

    public Color Color { get; set; } = Color.White;

    /// <summary>Draw order among overlapping indicators.</summary>
    public int QueueShift { get; set; }

    public MeshRenderer MR { get; private set; } = null!;

    public void Update()
    {
        values.Set(ColorId, Color);
        Write(values);
        (MR.Overrides, MR.Order) = (values, QueueShift);
    }

    protected abstract void Write(ShaderValues values);

    protected override void OnAwake()
    {
        MR = GetComponent<MeshRenderer>()!;
        Update();
    }
}

/// <summary>A ring or sector indicator. Radii are fractions of the quad's half size.</summary>
public sealed class SplashAttackShaderController : SplashIndicatorController
{
    static readonly int AngleId = ShaderValues.Id("_Angle");
    static readonly int OuterRadiusId = ShaderValues.Id("_OuterRadius");
    static readonly int InnerRadiusId = ShaderValues.Id("_InnerRadius");
    static readonly int MultiplyId = ShaderValues.Id("_Multiply");

    /// <summary>Width of the sector as a fraction of a full turn.</summary>
    public float Angle { get; set; } = 0.25f;

    public float BorderWidth { get; set; } = 0.005f;

    public float BorderAlpha { get; set; } = 1;

    public float OuterRadius { get; set; } = 0.5f;

    public float InnerRadius { get; set; }

    /// <summary>Opacity of the area inside the border.</summary>
    public float AlphaMultiply { get; set; }

    protected override void Write(ShaderValues values)
    {
        values.Set(AngleId, Angle);
        values.Set(BorderWidthId, BorderWidth * 0.1f);
        values.Set(BorderAlphaId, BorderAlpha);
        values.Set(OuterRadiusId, OuterRadius * 0.5f);
        values.Set(InnerRadiusId, InnerRadius * 0.5f);
        values.Set(MultiplyId, AlphaMultiply);
    }
}

/// <summary>A rectangular indicator. Width and length are fractions of the quad.</summary>
public sealed class SplashAttackRectShaderController : SplashIndicatorController
{
    static readonly int LengthId = ShaderValues.Id("_Length");
    static readonly int WidthId = ShaderValues.Id("_Width");

    public float Width { get; set; } = 0.25f;

    public float Length { get; set; }

    public float BorderWidth { get; set; } = 0.5f;

    public float BorderAlpha { get; set; } = 0.5f;

    protected override void Write(ShaderValues values)
    {
        values.Set(BorderWidthId, BorderWidth);
        values.Set(BorderAlphaId, BorderAlpha);
        values.Set(LengthId, Length);
        values.Set(WidthId, Width);
    }
}
