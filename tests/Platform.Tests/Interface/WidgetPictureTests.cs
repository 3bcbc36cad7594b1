/*
 * Draws widgets, signs and models into a small window and compares chosen pixels with color names.
 * Put places a widget by pixels, and Sample runs a frame, takes one picture and has Name turn the
 * color at each point into a word. Several tests sample, change a property and sample again, which
 * also checks that the change reaches the picture. Tests of world canvases add a camera through
 * PutCamera. The Window collection keeps xUnit from running these tests in parallel with others of
 * that collection.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using Xunit;

namespace Emberhold.Platform.Tests.Interface;

/// <summary>Pixel tests on a 320×180 screen, at six UI units per pixel.</summary>
[Collection("Window")]
public sealed class WidgetPictureTests : IDisposable
{
    static readonly Color Red = new(1, 0, 0);
    static readonly Color Green = new(0, 1, 0);
    static readonly Color Blue = new(0, 0, 1);

    readonly TestWindow test = new();
    readonly SceneObject canvas = SceneObject.Rectangle("canvas");

    public WidgetPictureTests()
    {
        // The factor 6 in Put holds for this size. After another resize, the same widget covers
        // other pixels.
        test.World.Screen.Resize(new Vector2(320, 180));
        canvas.AddComponent<Canvas>();
        canvas.MoveTo(test.World.Scene);
    }

    public void Dispose() => test.Dispose();

    /// <summary>Position and size are in pixels from the bottom left corner.</summary>
    static SceneObject Put(SceneObject parent, int x, int y, int width, int height, Component? component = null)
    {
        var created = SceneObject.Rectangle("widget", parent);
        // A widget at 10 with a width of 30 covers the pixels 10 to 39; the sampling points rely
        // on this.
        created.Rect.Pin(Vector2.Zero, new Vector2(x, y) * 6, new Vector2(width, height) * 6);
        if (component is not null)
            created.AddComponent(component);
        return created;
    }

    /// <summary>
    /// The ranges leave room for rounding and do not overlap. A color between them, such as red at
    /// 0.7, falls through to its own text, so a failed comparison shows the value.
    /// </summary>
    static string Name(Color color) =>
        color switch
        {
            { R: > 0.8f, G: < 0.4f, B: < 0.4f } => "red",
            { R: < 0.4f, G: > 0.8f, B: < 0.4f } => "green",
            { R: < 0.4f, G: < 0.4f, B: > 0.8f } => "blue",
            { R: > 0.4f and < 0.6f, G: < 0.1f, B: < 0.1f } => "half red",
            { R: < 0.1f, G: < 0.1f, B: < 0.1f } => "black",
            _ => $"{color}",
        };

    /// <summary>
    /// Points count from the bottom left, as in Put, and all are read from the same picture.
    /// </summary>
    string Sample(params ReadOnlySpan<(int X, int Y)> points)
    {
        test.Tick();
        var picture = test.TakePicture();
        var seen = new List<string>();
        foreach (var (x, y) in points)
            seen.Add(Name(picture[x, y]));
        return string.Join(", ", seen);
    }

    [Fact]
    public void WidgetsArePixelAccurate()
    {
        Put(canvas, 10, 20, 30, 40, new Image { Color = Red });
        // The first two points are opposite corners inside the widget. The other four lie one
        // pixel outside, one on each side.
        Assert.Equal(
            "red, red, black, black, black, black",
            Sample((10, 20), (39, 59), (9, 20), (10, 19), (40, 59), (39, 60))
        );
        // The canvas rescales with the window.
        test.World.Screen.Resize(new Vector2(160, 90));
        // At half the size a pixel holds 12 units, so 10 to 39 becomes 5 to 19 and 20 to 59
        // becomes 10 to 29.
        Assert.Equal("red, red, black, black", Sample((5, 10), (19, 29), (4, 10), (20, 29)));
    }

    [Fact]
    public void DrawOrderHoldsAcrossNestedCanvases()
    {
        // Red covers x from 0 to 99, green 20 to 119 and blue 40 to 139, each lying over the one
        // before.
        var first = Put(canvas, 0, 0, 100, 20, new Image { Color = Red });
        var inner = Put(canvas, 20, 0, 100, 20, new Image { Color = Green });
        inner.AddComponent<Canvas>();
        Put(canvas, 40, 0, 100, 20, new Image { Color = Blue });
        Assert.Equal("red, green, blue", Sample((10, 10), (30, 10), (50, 10)));
        inner.GetComponent<Canvas>()!.Enabled = false;
        // The green image is on the same object as the canvas and vanishes with it, so red shows
        // at 30.
        Assert.Equal("red, red, blue", Sample((10, 10), (30, 10), (50, 10)));
        inner.GetComponent<Canvas>()!.Enabled = true;
        first.MoveToLast();
        // Red is now the last sibling and covers everything up to 99. At 110 green and blue
        // remain, and blue is still on top.
        Assert.Equal("red, red, red, blue", Sample((10, 10), (30, 10), (50, 10), (110, 10)));
        var overlay = SceneObject.Rectangle("overlay");
        // The overlay is a root of its own, so its place above red does not come from the order of
        // siblings in the first canvas.
        overlay.AddComponent(new Canvas { Kind = CanvasKind.Overlay });
        Put(overlay, 0, 0, 20, 20, new Image { Color = Green });
        overlay.MoveTo(test.World.Scene);
        Assert.Equal("green, red", Sample((10, 10), (30, 10)));
    }

    [Fact]
    public void GroupsFadeAndClipsMaskChildren()
    {
        var faded = Put(canvas, 0, 0, 20, 20, new Group { Alpha = 0.5f });
        Put(faded, 0, 0, 20, 20, new Image { Color = Red });
        // 120 units are 20 pixels, half the side of 40, so the clip is a full circle around (60,
        // 20).
        var round = Put(canvas, 40, 0, 40, 40, new Clip { CornerRadius = 120 });
        // Reaches from x = 20 to 119, past the clip on both sides, so black at 39 and 80 proves
        // the cut.
        var wide = Put(round, -20, 0, 100, 40, new Image { Color = Blue });
        // (42, 2) lies in the clip's square but about 25 pixels from its center, outside the
        // radius of 20.
        Assert.Equal(
            "half red, black, black, blue, blue, black",
            Sample((10, 10), (39, 20), (42, 2), (41, 20), (60, 39), (80, 20))
        );
        wide.GetComponent<Image>()!.Color = Green;
        // 60 units shift the circle by 10 pixels, to x from 50 to 89, and the child moves along.
        round.Rect.AnchoredPosition += new Vector2(60, 0);
        Assert.Equal("black, green, green", Sample((49, 20), (51, 20), (89, 20)));
    }

    [Theory]
    [InlineData(FillMethod.FromLeft, "red, black, red, black")]
    [InlineData(FillMethod.FromRight, "black, red, black, red")]
    [InlineData(FillMethod.FromBottom, "black, black, red, red")]
    [InlineData(FillMethod.FromTop, "red, red, black, black")]
    [InlineData(FillMethod.Clockwise, "black, red, black, red")]
    [InlineData(FillMethod.Counterclockwise, "red, black, red, black")]
    public void FillMethodRevealsExpectedSide(FillMethod method, string expected)
    {
        var image = new Image
        {
            Color = Red,
            FillMethod = method,
            FillAmount = 0.5f,
        };
        Put(canvas, 0, 0, 40, 40, image);
        // The points are the upper left, upper right, lower left and lower right of the widget.
        Assert.Equal(expected, Sample((10, 30), (30, 30), (10, 10), (30, 10)));
        image.FillAmount = 0.25f;
        // Both turning methods start at the top middle, so a quarter fills one upper corner. The
        // straight methods give null and skip the second check.
        var quarter = method switch
        {
            FillMethod.Clockwise => "black, red, black, black",
            FillMethod.Counterclockwise => "red, black, black, black",
            _ => null,
        };
        if (quarter is not null)
            Assert.Equal(quarter, Sample((10, 30), (30, 30), (10, 10), (30, 10)));
    }

    [Fact]
    public void TexturesAndSpritesAreNotFlipped()
    {
        // Rows from the bottom up: blue below, red above.
        byte[] pixels = [0, 0, 255, 255, 255, 0, 0, 255];
        // Without smoothing the two pixels stay two flat halves instead of blending into each
        // other.
        var texture = new Texture("flag", 1, 2, pixels) { Smooth = false, Repeats = false };
        Put(canvas, 0, 0, 20, 20, new Image { Texture = texture });
        var sprite = Sprite.FromPicture("flag", new Vector2(120), new Picture(1, 2, pixels));
        Put(canvas, 40, 0, 20, 20, new Image { Sprite = sprite });
        // The first two points test the texture, the last two the sprite, each time the upper half
        // before the lower.
        Assert.Equal("red, blue, red, blue", Sample((10, 17), (10, 2), (50, 17), (50, 2)));

        // These colors are already multiplied by their alpha. ToTexture has to divide it out
        // again, 128 * 255 / 128 = 255, and keep the alpha of 128.
        byte[] halfClear = [0, 0, 128, 128, 128, 0, 0, 128];
        sprite = Sprite.FromPicture("flag", new Vector2(6), new Picture(1, 2, halfClear));
        // Eight bytes are two pixels, both from the bottom row and therefore blue.
        Assert.Equal([0, 0, 255, 128, 0, 0, 255, 128], sprite.ToTexture(2).Pixels[..8].ToArray());
    }

    [Fact]
    public void CustomMaterialKeepsSpriteShape()
    {
        Put(canvas, 0, 0, 40, 40, new Image { Color = Blue });
        var disc = new Image
        {
            Sprite = Shapes.Disc,
            Color = Red,
            Material = new Material("interface"),
        };
        Put(canvas, 0, 0, 40, 40, disc);
        // The corner at (2, 2) lies outside the disc. A material that ignored the sprite would
        // paint it red.
        Assert.Equal("red, blue", Sample((20, 20), (2, 2)));
    }

    [Fact]
    public void UnrenderedTextureIsTransparent()
    {
        Put(canvas, 0, 0, 20, 20, new Image { Color = Blue });
        // Nothing has been rendered into this texture, so the blue below must stay visible, and
        // the red widget after it must still be drawn.
        Put(canvas, 0, 0, 20, 20, new Image { Texture = new RenderTexture("empty", 8, 8, samples: 4) });
        Put(canvas, 20, 0, 20, 20, new Image { Color = Red });
        // Takes the picture without a tick before it, unlike Sample.
        var picture = test.TakePicture();
        Assert.Equal(("blue", "red"), (Name(picture[10, 10]), Name(picture[30, 10])));
    }

    [Fact]
    public void OverlappingModelViewsShowOnlyTheirOwnModels()
    {
        // World lighting and fog must not affect model views.
        (test.World.Graphics.Sky.LightFromAbove, test.World.Graphics.Fog.End) = (Color.Black, 1);
        Put(canvas, 0, 0, 40, 40, new Image { Color = Blue });
        var below = Show(new Vector3(0, 1, 0), Red);
        var above = Show(new Vector3(0, 1.6f, 0), Green);
        // Both views fill the same square and are clear where they have no model, so red shows
        // through the view on top.
        Assert.Equal("blue, red, green, blue", Sample((2, 20), (20, 19), (20, 32), (39, 39)));
        above.Object.Active = false;
        // A box 0.6 higher appears at y = 32 instead of about 20, so moving this one 0.6 to the
        // right brings red to x = 32.
        below.ModelRoot.Transform.LocalPosition = new Vector3(0.6f, 0, 0);
        Assert.Equal("blue, blue, red", Sample((20, 32), (10, 20), (32, 20)));

        ModelView Show(Vector3 position, Color color)
        {
            var view = Widgets.Model(canvas);
            view.Rect.Pin(Vector2.Zero, Vector2.Zero, new Vector2(40 * 6));
            var builder = new MeshBuilder();
            builder.Box(position, new Vector3(0.5f));
            // The box hangs under the root of its own view, which is what keeps it out of the
            // other one.
            var box = new SceneObject("box", view.ModelRoot);
            box.AddComponent(new MeshRenderer(builder.Build("box"), new Material("lit") { Color = color }));
            return view;
        }
    }

    [Fact]
    public void ClippedModelViewDisablesItsCamera()
    {
        var window = Put(canvas, 0, 0, 40, 40, new Clip());
        var view = Widgets.Model(window);
        // The window is 40 * 6 = 240 units high, and the view reaches from 300 to 400, entirely
        // above it.
        view.Rect.Pin(Vector2.Zero, new Vector2(0, 300), new Vector2(100));
        test.Tick();
        Assert.False(view.Camera.IsOn);
        // From 200 to 300, the lowest 40 units are inside the window, which is enough to turn the
        // camera on.
        view.Rect.AnchoredPosition = new Vector2(0, 200);
        test.Tick();
        Assert.True(view.Camera.IsOn);
    }

    [Fact]
    public void GlyphLargerThanAtlasPageIsDrawn()
    {
        // The font size comes to 4000 pixels on a screen 180 high, so the stroke of the letter
        // covers the middle pixel.
        var letter = new Label
        {
            Text = "I",
            FontSize = 6 * 4000,
            Alignment = TextAlignment.Centered,
            Wraps = false,
            Color = Red,
        };
        Put(canvas, 0, 0, 320, 180, letter);
        Assert.Equal("red", Sample((160, 90)));
    }

    /// <summary>Draws the top half of a sprite rotated by 180 degrees, and a solid square beside it.</summary>
    sealed class Patchwork(Sprite sprite) : Graphic
    {
        protected override void Paint(WidgetPainter painter)
        {
            // Corners go from the sprite's bottom left over top left and top right to bottom
            // right. The first lands at (60, 60), the upper right of the square, which turns the
            // picture around. The range from 0.5 to 1 picks the upper half.
            painter.Draw(
                sprite,
                [new(60, 60), new(60, 0), new(0, 0), new(0, 60)],
                new(0, 0.5f),
                Vector2.One,
                Color.White
            );
            // Without a sprite the shape is filled with the plain color, so the texture range can
            // stay empty.
            painter.Draw(null, [new(60, 0), new(60, 60), new(120, 60), new(120, 0)], default, default, Green);
        }
    }

    [Fact]
    public void PainterDrawsSpriteSubregions()
    {
        // From the bottom up: black, black, blue, red.
        byte[] pixels = [0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 255, 255, 255, 0, 0, 255];
        var sprite = Sprite.FromPicture("flag", new Vector2(6, 240), new Picture(1, 4, pixels));
        var patchwork = Put(canvas, 0, 0, 20, 20, new Patchwork(sprite));
        // Puts the origin of the painted coordinates in the bottom left corner of the widget, so
        // 60 units end at pixel 10.
        patchwork.Rect.Pivot = Vector2.Zero;
        // The upper half of the sprite has red above blue. Turned around, red fills y from 0 to 4
        // and blue 5 to 9.
        Assert.Equal("blue, red, green, black", Sample((5, 7), (5, 1), (15, 5), (15, 15)));
    }

    /// <summary>Adds a 2×1 m world canvas on the z axis.</summary>
    SceneObject PutSign(Color color, float z)
    {
        var sign = SceneObject.Rectangle("sign");
        sign.AddComponent(new Canvas { Kind = CanvasKind.World });
        sign.Rect.Size = new Vector2(200, 100);
        sign.Rect.LocalScale = new Vector3(0.01f);
        sign.Rect.LocalPosition = new Vector3(0, 0, z);
        sign.AddComponent(new Image { Color = color });
        sign.MoveTo(test.World.Scene);
        return sign;
    }

    Camera PutCamera()
    {
        var camera = test.World.Scene.Create("camera").AddComponent<Camera>();
        // The camera looks along +z, so a larger z is farther away.
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Backdrop = Backdrop.Color;
        return camera;
    }

    [Fact]
    public void WorldCanvasesSortByOrderThenDistance()
    {
        PutCamera();
        var near = PutSign(Red, z: 0);
        PutSign(Blue, z: 2);
        Assert.Equal("red", Sample((160, 90)));
        // Red is now 14 m from the camera and blue 12 m, so blue covers it.
        near.Transform.Position = new Vector3(0, 0, 4);
        Assert.Equal("blue", Sample((160, 90)));
        // A higher order wins although red is still farther away.
        near.GetComponent<Canvas>()!.Order = 1;
        Assert.Equal("red", Sample((160, 90)));
    }

    [Fact]
    public void WorldCanvasIsDepthTested()
    {
        var camera = PutCamera();
        // Fog could tint the colors and push them out of the ranges in Name.
        test.World.Graphics.Fog.Enabled = false;
        var sign = PutSign(Red, z: 0);

        // The sign covers x from -1 to 1 and y from -0.5 to 0.5, so the third point lies beside
        // it.
        Assert.Equal("red, red, black", Sample(At(new(-0.9f, 0.4f, 0)), At(new(0.9f, -0.4f, 0)), At(new(1.2f, 0, 0))));
        sign.Transform.Position = new Vector3(1, 0, 0);
        // The sign now covers x from 0 to 2, so its old left end is black.
        Assert.Equal("black, red", Sample(At(new(-0.9f, 0.4f, 0)), At(new(1.9f, 0.4f, 0))));

        var builder = new MeshBuilder();
        builder.Box(default, new Vector3(1));
        var box = test.World.Scene.Create("box");
        box.Transform.Position = new Vector3(1, 0, -1);
        box.AddComponent(new MeshRenderer(builder.Build("box"), new Material("lit") { Color = Blue, Glow = 1 }));
        // The box spans x from 0.5 to 1.5 with its front at z = -1.5, nearer than the sign, and
        // hides it there. At 1.9 the sign stays visible.
        Assert.Equal("blue, red", Sample(At(new(1, 0, -1.5f)), At(new(1.9f, 0.4f, 0))));

        (int, int) At(Vector3 point)
        {
            var position = camera.WorldToScreen(point);
            // The cast drops the fraction, which leaves the index of the pixel that holds the
            // point.
            return ((int)position.X, (int)position.Y);
        }
    }
}
