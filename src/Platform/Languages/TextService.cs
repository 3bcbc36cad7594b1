using System.Globalization;
using System.Text.Json;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;

namespace Emberhold.Platform.Languages;

/// <summary>
/// Turns terms into the player's language. A language is a folder of <c>content/texts</c> with a file for each subject,
/// in which every term has its text; English has them all.
/// </summary>
public sealed class TextService
{
    public const string FirstLanguage = "English";

    const string Folder = "texts";

    readonly HashSet<string> reported = [];
    string language = FirstLanguage;
    Dictionary<string, string>? first;
    Dictionary<string, string>? current;

    /// <summary>The names of all languages, sorted.</summary>
    public static string[] Languages { get; } =
    [.. Content.List(Folder, ".json").Select(static path => path.Split('/')[1]).Distinct()];

    /// <summary>One that there is no text in changes nothing.</summary>
    public string Language
    {
        get => language;
        set
        {
            if (language == value)
                return;
            if (!Languages.Contains(value))
            {
                Log.Warning($"There are no texts in '{value}'");
                return;
            }
            language = value;
            current = null;
            LanguageChanged?.Invoke();
        }
    }

    /// <summary>Whatever shows a text shows it anew.</summary>
    public event Action? LanguageChanged;

    /// <summary>The text of a term. A missing one is reported once and shows itself, or its English text if it has one.</summary>
    public string Translate(string term)
    {
        first ??= Read(FirstLanguage);
        current ??= language == FirstLanguage ? first : Read(language);
        if (current.TryGetValue(term, out var text))
            return text;
        if (term.Length > 0 && reported.Add(term))
            Log.Warning($"'{term}' has no text in {language}");
        return first.GetValueOrDefault(term, term);
    }

    /// <summary>With the values in the places that the text has for them: {0}, {1:F1}.</summary>
    public string Translate(string term, params ReadOnlySpan<object?> values)
    {
        var text = Translate(term);
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, values);
        }
        catch (FormatException)
        {
            if (reported.Add(text))
                Log.Error($"The {language} text of '{term}' does not fit its {values.Length} values");
            return text;
        }
    }

    static Dictionary<string, string> Read(string language)
    {
        var texts = new Dictionary<string, string>();
        foreach (var subject in Content.List($"{Folder}/{language}", ".json"))
            try
            {
                var read = JsonSerializer.Deserialize<Dictionary<string, string>>(Content.ReadText(subject, ".json")!);
                foreach (var (term, text) in read ?? [])
                    if (!texts.TryAdd(term, text))
                        Log.Error($"'{term}' stands in {subject} and in another file");
            }
            catch (JsonException fault)
            {
                Log.Error($"The texts of {subject} cannot be read", fault);
            }
        return texts;
    }
}
