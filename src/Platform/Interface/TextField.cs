using System.Globalization;
using System.Text;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Single-line text input. It takes keyboard focus while selected. Long text scrolls horizontally, so the label's
/// parent needs a <see cref="Clip"/>.
/// </summary>
public sealed class TextField : Control, IUpdate, ISelect, IDeselect, IPotentialDrag, IDrag
{
    const double DoubleClick = 0.35;

    readonly Label label;
    readonly TextCaret caretGraphic;
    string text = "";
    int caret;
    int anchor;
    double pressed = double.NegativeInfinity;

    /// <param name="label">Displays the text; forced to a single line without markup.</param>
    public TextField(Label label)
    {
        this.label = label;
        label.Wraps = label.HasMarkup = false;
        var caretObject = SceneObject.Rectangle("caret", label.Object);
        caretObject.Rect.Pivot = label.Rect.Pivot;
        caretObject.Rect.Stretch();
        caretGraphic = caretObject.AddComponent(new TextCaret(label));
    }

    /// <summary>Raised when the text changes, by input or by code.</summary>
    public event Action<string>? Changed;

    /// <summary>Raised on Enter.</summary>
    public event Action<string>? Submitted;

    public Label Label => label;

    /// <summary>Shown while the text is empty.</summary>
    public SceneObject? Placeholder
    {
        get;
        set
        {
            field = value;
            value?.Active = text.Length == 0;
        }
    }

    /// <summary>0 for no limit.</summary>
    public int MaxLength { get; set; }

    /// <summary>Filter for typed and pasted characters; rejected ones are dropped.</summary>
    public Func<Rune, bool>? Accepts { get; set; }

    public string Text
    {
        get => text;
        set => Write(value ?? "", value?.Length ?? 0);
    }

    public bool IsSelected { get; private set; }

    /// <summary>The selected character range.</summary>
    public Range Selection => Math.Min(caret, anchor)..Math.Max(caret, anchor);

    public void SelectAll()
    {
        anchor = 0;
        MoveCaret(text.Length, keepsAnchor: true);
    }

    public override void PointerDown(PointerEvent e)
    {
        base.PointerDown(e);
        if (!IsUsable || e.Button != PointerButton.Primary)
            return;
        World.Interface.Select(Object);
        MoveCaret(CharacterAt(e), keepsAnchor: false);
        if (e.Time - pressed < DoubleClick)
        {
            anchor = WordBefore(Math.Min(caret + 1, text.Length));
            MoveCaret(WordAfter(caret), keepsAnchor: true);
        }
        pressed = e.Time;
    }

    void IPotentialDrag.PotentialDrag(PointerEvent e) => e.UsesDragThreshold = false;

    void IDrag.Drag(PointerEvent e)
    {
        if (IsSelected)
            MoveCaret(CharacterAt(e), keepsAnchor: true);
    }

    void ISelect.Select()
    {
        IsSelected = true;
        ShowCaret();
    }

    void IDeselect.Deselect()
    {
        IsSelected = false;
        anchor = caret;
        ShowCaret();
    }

    public void Update()
    {
        if (!IsSelected)
            return;
        if (!IsUsable)
        {
            World.Interface.Select(null);
            return;
        }
        var input = World.Input;
        if (input.Text.Length > 0)
            Insert(input.Text);
        for (var i = 0; i < input.Pressed.Count; i++)
            HandleKey(input.Pressed[i], input);
        for (var i = 0; i < input.Repeated.Count; i++)
            HandleKey(input.Repeated[i], input);
        caretGraphic.Blink(World.Time.Now);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (IsSelected)
            World.Interface.Select(null);
    }

    void HandleKey(Key key, Input input)
    {
        var control = input.IsHeld(Key.LeftControl) || input.IsHeld(Key.RightControl) || input.IsHeld(Key.LeftCommand);
        var shift = input.IsHeld(Key.LeftShift) || input.IsHeld(Key.RightShift);
        var hasSelection = caret != anchor;
        var (start, end) = (Selection.Start.Value, Selection.End.Value);
        switch (key)
        {
            case Key.Left:
                MoveCaret(
                    hasSelection && !shift ? start
                        : control ? WordBefore(caret)
                        : LetterBefore(caret),
                    shift
                );
                break;
            case Key.Right:
                MoveCaret(
                    hasSelection && !shift ? end
                        : control ? WordAfter(caret)
                        : LetterAfter(caret),
                    shift
                );
                break;
            case Key.Home or Key.Up:
                MoveCaret(0, shift);
                break;
            case Key.End or Key.Down:
                MoveCaret(text.Length, shift);
                break;
            case Key.Backspace:
                Remove(
                    hasSelection ? start
                        : control ? WordBefore(caret)
                        : LetterBefore(caret),
                    end
                );
                break;
            case Key.Delete:
                Remove(
                    start,
                    hasSelection ? end
                        : control ? WordAfter(caret)
                        : LetterAfter(caret)
                );
                break;
            case Key.A when control:
                SelectAll();
                break;
            case Key.C or Key.X when control && hasSelection:
                World.Application.Clipboard = text[Selection];
                if (key == Key.X)
                    Remove(start, end);
                break;
            case Key.V when control:
                Insert(World.Application.Clipboard);
                break;
            case Key.Enter or Key.KeypadEnter:
                Submitted?.Invoke(text);
                break;
        }
    }

    void Insert(string added)
    {
        var (start, end) = (Selection.Start.Value, Selection.End.Value);
        var taken = new StringBuilder();
        foreach (var rune in added.EnumerateRunes())
        {
            var length = text.Length - (end - start) + taken.Length + rune.Utf16SequenceLength;
            if (MaxLength > 0 && length > MaxLength)
                break;
            if (!Rune.IsControl(rune) && (Accepts?.Invoke(rune) ?? true))
                taken.Append(rune.ToString());
        }
        if (taken.Length > 0)
            Write(string.Concat(text.AsSpan(0, start), taken.ToString(), text.AsSpan(end)), start + taken.Length);
    }

    void Remove(int start, int end)
    {
        if (end > start)
            Write(text.Remove(start, end - start), start);
    }

    void Write(string next, int nextCaret)
    {
        var changes = text != next;
        text = next;
        caret = anchor = nextCaret;
        if (changes)
        {
            label.Text = next;
            Placeholder?.Active = next.Length == 0;
        }
        ShowCaret();
        if (changes)
            Changed?.Invoke(next);
    }

    void MoveCaret(int to, bool keepsAnchor)
    {
        caret = to;
        if (!keepsAnchor)
            anchor = to;
        ShowCaret();
    }

    /// <summary>Scrolls the text to keep the caret visible.</summary>
    void ShowCaret()
    {
        caretGraphic.Show(IsSelected ? caret : -1, Selection);
        if (!label.IsOn || label.Rect.Parent is not RectTransform window)
            return;
        var free = window.Size.X - label.Margin.Sum.X;
        var at = label.Layout.CaretAt(IsSelected ? caret : 0).X;
        var offset = label.Rect.AnchoredPosition.X;
        offset = Math.Clamp(offset, -at, Math.Max(free - at, -at));
        offset = Math.Clamp(offset, Math.Min(free - Math.Max(label.Layout.Size.X, at), 0), 0);
        label.Rect.AnchoredPosition = label.Rect.AnchoredPosition with { X = offset };
    }

    int CharacterAt(PointerEvent e) =>
        label.Layout.CharacterAt(World.Interface.PointOn(label.Rect, e.Position) - label.Corner);

    int LetterAfter(int at) => at >= text.Length ? at : at + StringInfo.GetNextTextElementLength(text, at);

    int LetterBefore(int at)
    {
        var before = 0;
        for (var next = 0; next < at; next = LetterAfter(next))
            before = next;
        return before;
    }

    int WordBefore(int at)
    {
        while (at > 0 && char.IsWhiteSpace(text[at - 1]))
            at--;
        while (at > 0 && !char.IsWhiteSpace(text[at - 1]))
            at--;
        return at;
    }

    int WordAfter(int at)
    {
        while (at < text.Length && !char.IsWhiteSpace(text[at]))
            at++;
        while (at < text.Length && char.IsWhiteSpace(text[at]))
            at++;
        return at;
    }
}
