/*
 * Checks a scrolling list that shows many entries with at most ten row objects. The list is built
 * in a 400 by 500 scroll view with a template for its rows, and Setup sets the number of entries.
 * Scrolling then rebinds rows that left the view to the entries that came in. Each rebind adds an
 * index to reloads, which lets the tests see both what is shown and how much work it took.
 */
using System.Globalization;
using System.Numerics;
using Emberhold.Client.Common.Lists;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class InfinityScrollViewTests : IDisposable
{
    readonly TestGame game = new();
    readonly List<int> reloads = [];
    readonly InfinityScrollView<Row> list;

    public InfinityScrollViewTests()
    {
        var scroll = Widgets.Scroll(game.Canvas);
        scroll.Object.Rect.Size = new Vector2(400, 500);
        list = new InfinityScrollView<Row>
        {
            ScrollRect = scroll,
            Template = new Template(
                "row",
                () =>
                {
                    var row = SceneObject.Rectangle("row");
                    row.AddComponent<Row>();
                    return row;
                }
            ),
        };
        scroll.Object.AddComponent(list);
        // The log doubles as the list's collection, so each Row reaches it through Collection and
        // can append to it.
        list.SetCollection(game.Manager, reloads);
    }

    public void Dispose() => game.Dispose();

    public sealed class Row : InfinityBaseItemGeneric<List<int>>
    {
        public override void Reload(int index)
        {
            base.Reload(index);
            Collection.Add(index);
        }
    }

    /// <summary>
    /// Sorted, because a recycled row keeps its place in ItemsList while its index changes.
    /// Switched-off spare rows are left out.
    /// </summary>
    string Shown => string.Join(' ', list.ItemsList.Where(row => row.Object.Active).Select(row => row.Index).Order());

    /// <summary>
    /// Fills, scrolls and refills the list; checks the bound entries and how many rows the last step reloaded.
    /// </summary>
    [Theory]
    [InlineData("100 at0", "0 1 2 3 4 5 6 7 8 9", 0)]
    [InlineData("100 at0 at1", "1 2 3 4 5 6 7 8 9 10", 1)]
    [InlineData("100 at0 at1 at0", "0 1 2 3 4 5 6 7 8 9", 1)]
    [InlineData("100 at57", "57 58 59 60 61 62 63 64 65 66", 10)]
    [InlineData("100 at99", "90 91 92 93 94 95 96 97 98 99", 10)]
    [InlineData("3", "0 1 2", 3)]
    [InlineData("3 12 at1 at2", "2 3 4 5 6 7 8 9 10 11", 1)]
    [InlineData("100 at50 4", "0 1 2 3", 4)]
    [InlineData("-5", "", 0)]
    public void RowsAreRecycledWhileScrolling(string steps, string expected, int changed)
    {
        // Overwritten on each step, so only the last one is judged. For "100 at0 at1" that is 1:
        // the row of entry 0 becomes entry 10. A jump to 57 shares no entry with the old view and
        // rebinds all ten, while at99 stops at the last ten, 90 to 99.
        var reloaded = 0;
        foreach (var step in steps.Split(' '))
        {
            var before = reloads.Count;
            if (step.StartsWith("at", StringComparison.Ordinal))
            {
                var at = int.Parse(step[2..], CultureInfo.InvariantCulture);
                // Puts entry number at to the top edge by moving the content directly, as a drag
                // would; the run after it lets the list react.
                list.Content.AnchoredPosition = new Vector2(0, list.TopPadding + at * list.ItemSize);
                game.Run(0.02);
            }
            else
            {
                list.Setup(int.Parse(step, CultureInfo.InvariantCulture));
            }
            reloaded = reloads.Count - before;
        }
        Assert.Equal(expected, Shown);
        Assert.Equal(changed, reloaded);
        // The first row sits at -60 and each further one 100 lower, so entry 57 must be at -5760
        // whichever row object shows it.
        foreach (var row in list.ItemsList.Where(row => row.Object.Active))
            Assert.Equal(-60 - 100 * row.Index, row.RectTransform.AnchoredPosition.Y, 0.01);
        Assert.True(list.ItemsList.Count <= 10);
    }

    /// <summary>Headings are shorter than entries; nothing overlaps and the content ends with the last entry.</summary>
    [Theory]
    [InlineData(0, "0-9")]
    [InlineData(5, "5-14")]
    [InlineData(12, "10-19")]
    public void HeadingsAreInsertedBetweenEntries(int index, string expected)
    {
        // The headings go in front of entries 5 and 12 and take 40 units each.
        var headings = (SceneObject[])[SceneObject.Rectangle("food"), SceneObject.Rectangle("tools")];
        (list.ListSkipIndex, list.ListSkipObject, list.SkipItemHeight) = ([5, 12], [.. headings], 40);
        list.Setup(20);
        list.ScrollToIndex(index);
        Assert.Equal(expected, $"{list.ItemsList.Min(row => row.Index)}-{list.ItemsList.Max(row => row.Index)}");
        // A heading takes the place its entry would have had: -60 - 5 * 100 = -560, and -60 - 12 *
        // 100 - 40 = -1300 with the first heading above it.
        Assert.Equal([-560, -1300], headings.Select(heading => heading.Rect.AnchoredPosition.Y));
        foreach (var row in list.ItemsList)
        {
            // Counts the headings above this row; entry 5 already has one and entry 12 has two.
            var above =
                row.Index < 5 ? 0
                : row.Index < 12 ? 1
                : 2;
            Assert.Equal(-60 - 100 * row.Index - 40 * above, row.RectTransform.AnchoredPosition.Y);
        }
        Assert.Equal(60 + 20 * 100 + 2 * 40, list.Content.Size.Y);
    }
}
