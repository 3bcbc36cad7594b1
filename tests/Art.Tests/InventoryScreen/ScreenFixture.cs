using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Ui.InventoryScreen;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

/// <summary>Drives the real screens, headless, with the pointer and keys. Any logged error fails the test.</summary>
public abstract class ScreenFixture : IDisposable
{
    readonly PlayFixture play;

    protected ScreenFixture(string? data = null)
    {
        play = new(data: data);
        World.Screen.Resize(new Vector2(1280, 720));
        Scene = new PlayScreens(play.Battle);
        Bag.ClearCells();
    }

    protected PlayScreens Scene { get; }

    protected List<string> Errors => play.Errors;

    protected World World => play.World;

    protected Player Player => Scene.Game.Player!;

    protected IInventories Bag => Player.Character.Inventories;

    protected InventoryViewModel ViewModel => Scene.Game.InventoryViewModel;

    protected InventoryUiContainer Ui => Scene.InventoryUi;

    protected string? OpenDialog => Scene.Dialogs.CurrentDialog?.DialogId;

    public void Dispose()
    {
        var slots = ViewModel.Slots;
        play.Dispose();
        Assert.Empty(slots);
        GC.SuppressFinalize(this);
    }

    /// <summary>Lists the cells as "wood:5 - knife:1", without trailing empty ones.</summary>
    protected static string Contents(IInventories inventories) =>
        string.Join(
                ' ',
                inventories.Cells.Select(cell => cell.Stack is { } stack ? $"{stack.Id}:{stack.GetAmount()}" : "-")
            )
            .TrimEnd('-', ' ');

    /// <summary>Fills cells from the notation of <see cref="Contents"/>; "stone:20*9" repeats a stack.</summary>
    protected IInventories Fill(IInventories inventories, string contents)
    {
        var index = 0;
        foreach (var entry in contents.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = entry.Split(':', '*');
            for (var i = parts.Length > 2 ? int.Parse(parts[2]) : 1; i > 0; i--, index++)
                if (entry != "-")
                    inventories
                        .Cells[index]
                        .Add(Player.References.InventoryStacks[parts[0]].CreateStack(int.Parse(parts[1])));
        }
        return inventories;
    }

    protected IInventories Chest(string contents, params string[] partIds)
    {
        var chest = new Inventories();
        foreach (var id in partIds is [] ? ["creature"] : partIds)
            chest.AddInventory(new Inventory(null, chest.InventoryParts.Count, Player.References.Inventories[id]));
        return Fill(chest, contents);
    }

    protected IInventoryCell Worn(string tag) => Player.Character.TaggedEquip[tag];

    protected void Open(string dialogId, params (string Key, object? Value)[] parameters)
    {
        Scene.Open(dialogId, parameters);
        Tick();
    }

    protected void Tick(double seconds = 1.0 / 60) => play.Tick(seconds);

    /// <summary>Moves the game clock without running any frames.</summary>
    protected void AdvanceClock(double seconds) => Scene.Game.Context.TsNow!.Update(seconds);

    protected void Run(double seconds) => play.Run(seconds);

    protected Vector2 PositionOf(IInventoryCell cell) => PositionOf(ViewModel.Slots[cell]);

    protected Vector2 PositionOf(Component widget)
    {
        var rect = widget.Object.Rect;
        return World.Interface.WorldToScreen(rect.PointToWorld(new Vector3((rect.Min + rect.Max) / 2, 0)));
    }

    /// <summary>
    /// Waits first, so that the click does not pair with the previous one. Each click has a small movement, as with a real
    /// mouse.
    /// </summary>
    protected void Click(Vector2 position, int times = 1)
    {
        Tick(0.3);
        for (var i = 0; i < times; i++)
        {
            Press(position);
            Release(position + Vector2.One);
        }
    }

    protected void Click(Component widget) => Click(PositionOf(widget));

    protected void Click(IInventoryCell cell, int times = 1) => Click(PositionOf(cell), times);

    protected void Drag(IInventoryCell from, IInventoryCell to) => Drag(PositionOf(from), PositionOf(to));

    protected void Drag(Vector2 from, Vector2 to)
    {
        Press(from);
        Move(from + new Vector2(20, 0));
        Release(to);
    }

    protected void Press(Vector2 position)
    {
        World.Input.Move(position);
        World.Input.Press(PointerButton.Primary);
        Tick();
    }

    protected void Move(Vector2 position)
    {
        World.Input.Move(position);
        Tick();
    }

    protected void Release(Vector2 position)
    {
        World.Input.Move(position);
        World.Input.Release(PointerButton.Primary);
        Tick();
    }

    protected void Press(Key key)
    {
        World.Input.Press(key);
        Tick();
        World.Input.Release(key);
        Tick();
    }

    /// <summary>Waits for a modal dialog to appear, clicks one of its buttons and waits for it to close.</summary>
    protected void Answer(Button? button)
    {
        Run(0.6);
        Click(button!);
        Run(0.6);
    }
}
