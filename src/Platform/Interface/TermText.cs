using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>A component that displays text.</summary>
public interface IText
{
    string Text { get; set; }
}

/// <summary>Localises the text component on the same object and refreshes it when the language changes.</summary>
public sealed class TermText : Component
{
    object?[] values = [];

    /// <summary>An empty term leaves the text unchanged.</summary>
    public string Term
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = "";

    /// <summary>Sets the format arguments; see <see cref="Languages.TextService"/>.</summary>
    public void SetValues(params object?[] values)
    {
        this.values = values;
        Show();
    }

    protected override void OnEnabled()
    {
        World.Texts.LanguageChanged += Show;
        Show();
    }

    protected override void OnDisabled() => World.Texts.LanguageChanged -= Show;

    void Show()
    {
        if (IsOn && Term.Length > 0 && GetComponent<IText>() is { } text)
            text.Text = values.Length == 0 ? World.Texts.Translate(Term) : World.Texts.Translate(Term, values);
    }
}
