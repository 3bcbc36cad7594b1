using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>A component that shows a text.</summary>
public interface IText
{
    string Text { get; set; }
}

/// <summary>Puts the player's language on the text beside it: what a term says, again whenever the language changes.</summary>
public sealed class TermText : Component
{
    object?[] values = [];

    /// <summary>An empty one leaves the text as it is.</summary>
    public string Term
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = "";

    /// <summary>What goes into the places of the text, see <see cref="Languages.TextService"/>.</summary>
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
