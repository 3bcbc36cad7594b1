using System.Numerics;
using System.Text.RegularExpressions;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using Xunit;

namespace Emberhold.Art.Tests.Stages;

/// <summary>Collects visible labels that a player cannot read, and reports of missing terms and assets.</summary>
sealed partial class TextFaults : IDisposable
{
    /// <summary>In UI units: 9 pixels at 1280×720.</summary>
    const float MinFontSize = 13.5f;

    /// <summary>Line boxes are taller than their glyphs, so a small excess is invisible.</summary>
    static readonly Vector2 Tolerance = new(2, 8);

    readonly SortedSet<string> faults = [];

    public TextFaults() => Log.Written += NoteMissing;

    public void Dispose() => Log.Written -= NoteMissing;

    public void Check(World world) => faults.UnionWith(Find(world));

    public void AssertNone() => Assert.True(faults.Count == 0, string.Join('\n', faults));

    void NoteMissing(LogLevel level, string text)
    {
        if (level >= LogLevel.Warning && Missing().IsMatch(text))
            faults.Add(text);
    }

    static IEnumerable<Label> VisibleLabels(World world) =>
        world
            .Scenes.Append(world.Permanent)
            .Distinct()
            .SelectMany(static scene => scene.Objects)
            .SelectMany(static root => root.GetComponentsInChildren<Label>())
            .Where(static label => label.IsOn && label.Text != "" && label.Color.A > 0 && !IsFadedOut(label.Object));

    public static IEnumerable<string> Find(World world) =>
        from label in VisibleLabels(world)
        let fault = FaultOf(label)
        where fault is not null
        select $"'{label.Text}' {fault} ({label.Object.Path})";

    static string? FaultOf(Label label)
    {
        var (layout, box) = (label.Layout, label.Rect.Size - label.Margin.Sum);
        if (Term().IsMatch(layout.Text))
            return "shows a term or a placeholder";
        if (label.FontSize < MinFontSize)
            return $"has size {label.FontSize}";
        if (layout.Fits)
            return null;
        if (label.Overflow != TextOverflow.Show)
            return "is truncated";
        // A label without a box is placed by its alignment alone.
        if (box.X > 0 && layout.Size.X > box.X + Tolerance.X || box.Y > 0 && layout.Size.Y > box.Y + Tolerance.Y)
            return $"needs {layout.Size:F0} but has {box:F0}";
        foreach (var line in layout.Lines[..^1])
            if (
                line.Characters.End.Value is var end and > 0
                && char.IsLetter(layout.Text[end - 1])
                && char.IsLetter(layout.Text[end])
            )
                return "breaks inside a word";
        return null;
    }

    static bool IsFadedOut(SceneObject? widget) =>
        widget is not null
        && (widget.GetComponent<Platform.Interface.Group>() is { Alpha: 0 } || IsFadedOut(widget.Parent));

    [GeneratedRegex("has no text in|^There is no |^Sprite .* not found")]
    private static partial Regex Missing();

    [GeneratedRegex(@"[a-z]_[a-z]|\{\d")]
    private static partial Regex Term();
}
