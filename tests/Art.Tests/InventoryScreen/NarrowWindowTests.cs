using System.Numerics;
using Emberhold.Client.Ui.Dialogs;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

public sealed class NarrowWindowTests : ScreenFixture
{
    public NarrowWindowTests() => World.Screen.Resize(new Vector2(960, 1080));

    [Theory]
    [InlineData("stats")]
    [InlineData("craft")]
    [InlineData("shop")]
    public void CloseButtonStaysInsideTheWindow(string dialogId)
    {
        Open(dialogId);
        var close = ((FramedDialog)Scene.Dialogs.CurrentDialog!).Frame.CloseButton;

        Assert.InRange(PositionOf(close).X, 0, 960);
        Click(close);
        Assert.Null(OpenDialog);
    }

    [Fact]
    public void DraggingReachesTheCellUnderThePointer()
    {
        Fill(Bag, "wood:5");
        Open("stats");

        Drag(Bag.Cells[0], Bag.Cells[2]);

        Assert.Equal("- - wood:5", Contents(Bag));
    }
}
