using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Interface;

/// <summary>
/// Fuzz test: under random input and handlers that toggle, reorder and destroy widgets, every press, hover and drag
/// ends exactly once.
/// </summary>
public sealed class PointerPairTests : IDisposable
{
    readonly TestScreen screen = new();
    readonly List<SceneObject> widgets = [];
    readonly List<string> unpaired = [];
    RandomSource random = RandomSource.Cosmetic;

    public void Dispose() => screen.Dispose();

    sealed class Listener(PointerPairTests test)
        : Component,
            IPointerDown,
            IPointerUp,
            IPointerClick,
            IPointerEnter,
            IPointerExit,
            IBeginDrag,
            IDrag,
            IEndDrag,
            IDrop
    {
        readonly HashSet<(string, int, PointerButton)> open = [];

        public IEnumerable<string> Open => open.Select(static one => $"{one} does not end");

        public void PointerDown(PointerEvent e) => Begin("press", e);

        public void PointerUp(PointerEvent e) => End("press", e);

        public void PointerClick(PointerEvent e) => test.MutateRandomly();

        public void PointerEnter(PointerEvent e) => Begin("visit", e);

        public void PointerExit(PointerEvent e) => End("visit", e);

        public void BeginDrag(PointerEvent e) => Begin("drag", e);

        public void Drag(PointerEvent e) => test.MutateRandomly();

        public void EndDrag(PointerEvent e) => End("drag", e);

        public void Drop(PointerEvent e) => test.MutateRandomly();

        void Begin(string what, PointerEvent e)
        {
            if (!open.Add((what, e.Pointer, e.Button)))
                test.unpaired.Add($"{what} begins twice");
            test.MutateRandomly();
        }

        void End(string what, PointerEvent e)
        {
            if (!open.Remove((what, e.Pointer, e.Button)))
                test.unpaired.Add($"{what} ends without a beginning");
            test.MutateRandomly();
        }
    }

    void Add(SceneObject parent)
    {
        var widget = SceneObject.Rectangle("widget", parent);
        var position = new Vector2(random.Range(0, 200), random.Range(0, 200));
        widget.Rect.Pin(Vector2.Zero, position, new Vector2(random.Range(50, 300)));
        widget.AddComponent<Image>();
        widget.AddComponent(new Listener(this));
        widgets.Add(widget);
    }

    void MutateRandomly()
    {
        var widget = widgets[random.Range(0, widgets.Count)];
        if (widget.IsDestroyed)
            return;
        switch (random.Range(0, 30))
        {
            case 0 or 1:
                widget.Active = !widget.Active;
                break;
            case 2:
                widget.Destroy();
                break;
            case 3:
                widget.DestroyNow();
                break;
            case 4 or 5:
                Add(widget);
                break;
            case 6 or 7:
                widget.GetComponent<Listener>()!.Enabled ^= true;
                break;
            case 8:
                widget.MoveToFirst();
                break;
        }
    }

    void SendRandomInput(Input input)
    {
        var position = new Vector2(random.Range(0, 400), random.Range(0, 400));
        var button = random.Range(0, 2) == 0 ? PointerButton.Primary : PointerButton.Secondary;
        switch (random.Range(0, 10))
        {
            case < 3:
                input.Move(position);
                break;
            case < 5:
                input.Press(button);
                break;
            case < 7:
                input.Release(button);
                break;
            case < 9:
                input.Touch(random.Range(0, 2), (PointerPhase)random.Range(0, 4), position);
                break;
            default:
                input.ReleaseAll();
                break;
        }
    }

    [Fact]
    public void PointerEventsAreAlwaysPaired()
    {
        for (var seed = 0; seed < 100; seed++)
        {
            random = new RandomSource(seed);
            for (var i = 0; i < 12; i++)
                Add(i < 3 ? screen.Canvas : widgets[^random.Range(1, Math.Min(i, 6))]);
            for (var frame = 0; frame < 60; frame++)
                screen.Frame(input =>
                {
                    for (var moves = random.Range(0, 4); moves > 0; moves--)
                        SendRandomInput(input);
                });
            screen.Frame(static input =>
            {
                input.ReleaseAll();
                input.Touch(0, PointerPhase.Released, default);
                input.Touch(1, PointerPhase.Released, default);
                input.Move(new Vector2(1900, 1000));
            });
            foreach (var widget in widgets)
                if (!widget.IsDestroyed)
                    unpaired.AddRange(widget.GetComponent<Listener>()!.Open);
            Assert.True(unpaired.Count == 0, $"Seed {seed}: {string.Join(", ", unpaired)}");
            foreach (var widget in widgets)
                widget.DestroyNow();
            widgets.Clear();
        }
    }
}
