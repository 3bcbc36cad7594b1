using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Texts;

/// <summary>Shows a term in the label beside it, in the player's language, also when that changes.</summary>
public sealed class LocalizedText : Component
{
    object?[] values = [];

    /// <summary>An empty one shows nothing.</summary>
    public string Term
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Refresh();
        }
    } = "";

    /// <summary>What goes into the places of the text, see <see cref="TextService"/>.</summary>
    public void SetValues(params object?[] values)
    {
        this.values = values;
        Refresh();
    }

    protected override void OnEnabled()
    {
        World.Texts.LanguageChanged += Refresh;
        Refresh();
    }

    protected override void OnDisabled() => World.Texts.LanguageChanged -= Refresh;

    void Refresh()
    {
        if (Object?.GetComponent<Label>() is not { } label)
            return;
        var texts = World.Current.Texts;
        label.Text = values.Length == 0 ? texts.Translate(Term) : texts.Translate(Term, values);
    }
}
