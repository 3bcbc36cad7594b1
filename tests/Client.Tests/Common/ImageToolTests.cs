/*
 * Checks small helpers around Image: a caption tied to icons, a scrolling material, counting and
 * recolouring of images, sizing to a sprite, and pointer hits. Most tests hang their images under
 * the common root with AddImage and let the TestWorld run briefly where a component works per
 * frame.
 */
using System.Numerics;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class ImageToolTests : IDisposable
{
    readonly TestWorld test = new();
    readonly SceneObject root;

    public ImageToolTests() => root = SceneObject.Rectangle("root", test.World.Scene.Create("canvas"));

    public void Dispose() => test.Dispose();

    /// <summary>
    /// Each character is one icon, + for enabled and - for disabled. In the last case the third
    /// icon is on, but only the first two count, so the caption stays.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("+", false)]
    [InlineData("-+", false)]
    [InlineData("--+", true)]
    public void CaptionShowsWhileTheFirstTwoIconsAreOff(string icons, bool isShown)
    {
        var caption = SceneObject.Rectangle("caption", root);
        root.AddComponent(
            new WorbenchUIControlOther([.. icons.Select(state => AddImage(isEnabled: state == '+'))], caption)
        );
        test.Run(0.1);
        Assert.Equal(isShown, caption.Active);
    }

    [Fact]
    public void ScrollingWrapsAndLeavesTheSharedMaterialAlone()
    {
        var (image, shared) = (AddImage(), new Material(ParalaxEffect.Shader));
        image.Material = shared;
        root.AddComponent(new ParalaxEffect(image) { Period = 2 });
        test.Run(2.5);
        // 2.5 seconds at a period of 2 make 1.25 rounds; the whole round drops out and -0.25
        // remains, where an unwrapped offset would be -1.25.
        Assert.Equal(-0.25, image.Material.Values.GetVector("_MainTex_ST").Z, 0.02);
        // The effect must write to a material of the image's own, since other images could be
        // using the shared one.
        Assert.Equal(default, shared.Values.GetVector("_MainTex_ST"));
    }

    [Fact]
    public void HiddenImagesGetTheMaterialButAreNotCounted()
    {
        var (plain, disabled, hidden) = (AddImage(), AddImage(isEnabled: false), AddImage());
        hidden.Object.Active = false;
        hidden.Sprite = new Sprite("mark", Vector2.One, static _ => { });
        hidden.Color = Color.Black;
        // Only plain counts: disabled has its component off and hidden has its object off.
        Assert.Equal(1, ImageCounter.CalculateDrawingImages(root));
        var material = new Material("widget");
        new ImageMaterialAssigner(root).AssignMaterialAndColor(material, hidden.Sprite);
        // Images are matched by sprite, whether active or not. Only hidden carries this sprite, so
        // the other two keep a null material.
        Assert.Equal((null, null, material), (plain.Material, disabled.Material, hidden.Material));
        // Black does not stay at zero: its red channel ends up at 1/255.
        Assert.Equal(1 / 255f, hidden.Color.R, 0.001);
    }

    [Fact]
    public void NativeSizeImageFollowsItsSprite()
    {
        var image = root.AddComponent(new NativeSizeImage());
        // The second size is narrower but taller, so the rectangle must be replaced on each
        // assignment and not merely grown.
        foreach (var size in (Vector2[])[new(30, 20), new(8, 64)])
        {
            image.Sprite = new Sprite("mark", size, static _ => { });
            Assert.Equal(size, root.Rect.Size);
        }
    }

    [Fact]
    public void PointerIsOverTheUiOnlyAboveATarget()
    {
        test.World.Screen.Resize(new Vector2(1920, 1080));
        var canvas = SceneObject.Rectangle("canvas", test.World.Scene.Create("ui"));
        canvas.AddComponent<Canvas>();
        var panel = SceneObject.Rectangle("panel", canvas);
        panel.Rect.Size = new Vector2(100);
        panel.AddComponent<Image>();
        // The panel is 100 units wide around the screen's centre at (960, 540). The canvas also
        // spans (100, 100), but it has no image there to hit.
        Assert.Equal([true, false], ((Vector2[])[new(960, 540), new(100, 100)]).Select(IsOver));

        bool IsOver(Vector2 position)
        {
            test.World.Input.Move(position);
            // The interface needs a few frames to notice the moved pointer before AnyOver can
            // answer.
            test.Run(0.05);
            return UIUtility.AnyOver();
        }
    }

    Image AddImage(bool isEnabled = true) =>
        SceneObject.Rectangle("image", root).AddComponent(new Image { Enabled = isEnabled });
}
