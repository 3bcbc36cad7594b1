using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>
/// Paints the characters' tracks into a mask over the whole location, which the terrain shader shows as trodden ground and
/// which slowly fades. Works only at the top quality level.
/// </summary>
public sealed class RoadsSystem : ControllerBase, IUpdate
{
    const string Keyword = "GROUND_PAINT";
    const int TextureSize = 512;
    const double FadeInterval = 0.2;

    /// <summary>Subtracted each interval; it rounds to one step of an 8-bit texture.</summary>
    const float FadeStep = 0.003f;

    readonly Material material = new("ground_paint");
    GameManager manager = null!;
    float worldSize;
    double nextFade;
    (RenderTexture Front, RenderTexture Back)? buffers;

    /// <summary>Null until the first stamp, and below the top quality.</summary>
    public RenderTexture? PaintMainTexture => buffers?.Front;

    bool IsAllowed => InitedController && manager.CurrentQuality.Item == GraphicsQuality.Ultra;

    public void Init(GameManager gameManager, float size)
    {
        (manager, worldSize) = (gameManager, size);
        CallInited();
    }

    /// <summary>Stamps the ground just ahead of a character.</summary>
    public void Paint(Transform walker)
    {
        if (!IsAllowed)
            return;
        if (buffers is null)
        {
            buffers = (CreateBuffer(), CreateBuffer());
            World.Graphics.SetKeyword(Keyword, true);
            Draw(strength: 0, fade: 1);
        }
        var point = (walker.Position + walker.Forward * 0.1f) / worldSize;
        material.Values.Set("_PaintUV", new Vector4(point.X + 0.5f, point.Z + 0.5f, 0, 0));
        material.Values.Set("_BrushScale", RandomSource.Cosmetic.Range(0.001f, 0.0035f));
        Draw(RandomSource.Cosmetic.Range(0.4f, 0.5f), fade: 0);

        static RenderTexture CreateBuffer() => new("ground paint", TextureSize, TextureSize) { Repeats = false };
    }

    public void Update()
    {
        if (buffers is null || World.Time.Now < nextFade)
            return;
        nextFade = World.Time.Now + FadeInterval;
        if (IsAllowed)
            Draw(strength: 0, FadeStep);
        else
            Release();
    }

    protected override void OnDispose() => Release();

    void Draw(float strength, float fade)
    {
        var (front, back) = buffers!.Value;
        material.Values.Set("_BrushStrength", strength);
        material.Values.Set("_LerpCoef", fade);
        World.Graphics.Copy(front, back, material);
        buffers = (back, front);
        World.Graphics.Values.Set("_RoadSystemBlendTex", back);
    }

    void Release()
    {
        if (buffers is not var (front, back))
            return;
        front.Release();
        back.Release();
        buffers = null;
        World.Graphics.SetKeyword(Keyword, false);
    }
}
