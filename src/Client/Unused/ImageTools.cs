using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Shows a workbench slot's caption while neither of its first two icons is enabled.</summary>
public sealed class WorbenchUIControlOther(IReadOnlyList<Image> icons, SceneObject text) : Component, IUpdate
{
    public void Update()
    {
        if (icons.Count > 0)
            text.Active = !icons[0].Enabled && (icons.Count == 1 || !icons[1].Enabled);
    }
}

/// <summary>A profiling aid that counts the widgets being drawn.</summary>
public static class ImageCounter
{
    /// <summary>Logs and returns the number of enabled graphics on active objects under the roots.</summary>
    public static int CalculateDrawingImages(params IEnumerable<SceneObject> roots)
    {
        var count = roots
            .SelectMany(static root => root.GetComponentsInChildren<Graphic>())
            .Count(static graphic => graphic.IsOn);
        Log.Info($"DrawingImages:{count}");
        return count;
    }
}

/// <summary>Prepares whole layouts, including their inactive parts, for a shader that reads flags from colour parity.</summary>
public sealed class ImageMaterialAssigner(params IReadOnlyList<SceneObject> roots)
{
    IEnumerable<Image> Images =>
        roots.SelectMany(static root => root.GetComponentsInChildren<Image>(includeInactive: true));

    /// <param name="filter">If not empty, only images with one of these sprites are changed.</param>
    public void AssignMaterialAndColor(Material material, params HashSet<Sprite> filter)
    {
        foreach (
            var image in Images.Where(image =>
                filter.Count == 0 || image.Sprite is { } sprite && filter.Contains(sprite)
            )
        )
        {
            image.Material = material;
            image.SetNotEvenColor(image.Color);
        }
    }

    public void SetImagesColorToNotEven()
    {
        foreach (var image in Images)
            image.SetNotEvenColor(image.Color);
    }
}

/// <summary>Settings for replacing the material of a layout's images. It changes nothing at run time.</summary>
public sealed class UIImageMaterialReplacer : Component
{
    public List<SceneObject> Gos { get; init; } = [];

    public Material? Material { get; init; }

    public Texture? UI { get; init; }

    public List<Texture> TextureFilter { get; init; } = [];
}
