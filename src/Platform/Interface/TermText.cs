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
    string term = "";

    public string Term
    {
        get => term;
        set
        {
            term = value;
            if (IsOn)
                Show();
        }
    }

    protected override void OnEnabled()
    {
        World.Texts.LanguageChanged += Show;
        Show();
    }

    protected override void OnDisabled() => World.Texts.LanguageChanged -= Show;

    void Show()
    {
        if (term.Length > 0 && GetComponent<IText>() is { } text)
            text.Text = World.Texts.Translate(term);
    }
}
