using System.Globalization;
using System.Text.Json;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;

namespace Emberhold.Platform.Languages;

/// <summary>
/// Localisation: translates terms into the current language. Each language is a folder in <c>content/texts</c> with one
/// term-to-text file per subject; English is the complete reference.
/// </summary>
public sealed class TextService
{
    public const string DefaultLanguage = "English";

    const string Folder = "texts";

    readonly HashSet<string> reported = [];
    string language = DefaultLanguage;
    Dictionary<string, string>? fallback;
    Dictionary<string, string>? current;

    /// <summary>All language names, sorted.</summary>
    public static string[] Languages { get; } =
    [.. Content.List(Folder, ".json").Select(static path => path.Split('/')[1]).Distinct()];

    /// <summary>Setting an unknown language logs a warning and is ignored.</summary>
    public string Language
    {
        get => language;
        set
        {
            if (language == value)
                return;
            if (!Languages.Contains(value))
            {
                Log.Warning($"Unknown language '{value}'");
                return;
            }
            language = value;
            current = null;
            LanguageChanged?.Invoke();
        }
    }

    public event Action? LanguageChanged;

    /// <summary>
    /// Returns a term's text. A missing term is reported once and falls back to English, then to the term itself.
    /// </summary>
    public string Translate(string term)
    {
        fallback ??= Read(DefaultLanguage);
        current ??= language == DefaultLanguage ? fallback : Read(language);
        if (current.TryGetValue(term, out var text))
            return text;
        if (term.Length > 0 && reported.Add(term))
            Log.Warning($"'{term}' has no text in {language}");
        return fallback.GetValueOrDefault(term, term);
    }

    public bool Has(string term) => (fallback ??= Read(DefaultLanguage)).ContainsKey(term);

    /// <summary>Translates an optional term. Returns null, without a report, if English does not have it.</summary>
    public string? TryTranslate(string term) => Has(term) ? Translate(term) : null;

    /// <summary>Translates the name of a thing, in the plural if it has one and the amount is not 1.</summary>
    public string TranslateName(string term, long amount) =>
        (amount == 1 ? null : TryTranslate($"{term}_plural")) ?? Translate(term);

    /// <summary>Translates a term and fills its format placeholders, such as {0} or {1:F1}.</summary>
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

    /// <summary>Reads all texts of a language, by term.</summary>
    public static Dictionary<string, string> Read(string language)
    {
        var texts = new Dictionary<string, string>();
        foreach (var subject in Content.List($"{Folder}/{language}", ".json"))
            try
            {
                var read = JsonSerializer.Deserialize<Dictionary<string, string>>(Content.ReadText(subject, ".json")!);
                foreach (var (term, text) in read ?? [])
                    if (!texts.TryAdd(term, text))
                        Log.Error($"'{term}' is defined in {subject} and in another file");
            }
            catch (JsonException exception)
            {
                Log.Error($"The texts of {subject} cannot be read", exception);
            }
        return texts;
    }
}
