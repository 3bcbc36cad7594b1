using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Kit;

[Collection("Window")]
public class CombineSpriteTests
{
    static readonly Color Red = new(1, 0, 0);
    static readonly Color Green = new(0, 1, 0);
    static readonly Color Blue = new(0, 0, 1);

    /// <summary>A bar on the left, a rotated bar on the right, and a square over the latter's lower end.</summary>
    static readonly CombineSprite Picture = new(
        new Vector2(100),
        new CombineSpritePart(null, new Vector2(-30, 0), new Vector2(20, 80), Red),
        new CombineSpritePart(null, new Vector2(30, 0), new Vector2(80, 20), Green, 90),
        new CombineSpritePart(null, new Vector2(30, -30), new Vector2(20), Blue)
    );

    sealed class Sign(int mask) : Stage
    {
        public override string Name => "sign";

        public override void Build(World world)
        {
            var camera = world.Scene.Create("eye").AddComponent<Camera>();
            (camera.Backdrop, camera.Background) = (Backdrop.Color, Color.Black);
            var screen = SceneObject.Rectangle("screen");
            screen.AddComponent<Canvas>();
            var sign = SceneObject.Rectangle("sign", screen);
            sign.Rect.Size = new Vector2(1600, 800);
            sign.AddComponent(
                new CombineSpriteImage
                {
                    Sprite = Picture,
                    DrawingMask = mask,
                    PreservesAspect = true,
                }
            );
            screen.MoveTo(world.Scene);
        }
    }

    /// <summary>
    /// Samples the left, upper right and lower right; the sprite keeps its aspect ratio in a wide rectangle.
    /// </summary>
    [Theory]
    [InlineData(-1, "red green blue")]
    [InlineData(0b101, "red - blue")]
    [InlineData(0b010, "- green green")]
    public void DrawingMaskHidesParts(int mask, string expected)
    {
        var picture = StageRun.Photograph(new Sign(mask), 640, 360, after: 0.1);
        Assert.Equal(expected, $"{At(-30, 0)} {At(30, 30)} {At(30, -30)}");

        string At(int x, int y)
        {
            var pixels = picture.Height * 8 / 1080f;
            var color = picture[picture.Width / 2 + (int)(x * pixels), picture.Height / 2 + (int)(y * pixels)];
            return color.R > 0.5f ? "red"
                : color.G > 0.5f ? "green"
                : color.B > 0.5f ? "blue"
                : "-";
        }
    }

    [Theory]
    [InlineData(5, 1, false)]
    [InlineData(5, 34, true)]
    public void DrawingMaskHasOneBitPerPart(int mask, int part, bool expected)
    {
        Assert.Equal(expected, CombineSpriteImage.IsDrawing(mask, part));
        var changed = CombineSpriteImage.SetDrawingMaskByIndex(mask, part, !expected);
        Assert.Equal(!expected, CombineSpriteImage.IsDrawing(changed, part));
        Assert.Equal(mask, CombineSpriteImage.SetDrawingMaskByIndex(changed, part, expected));
    }
}
