namespace Emberhold.Game.Checks;

/// <summary>Reports terms that one language has and another lacks.</summary>
static class TranslationCheck
{
    /// <param name="languages">The texts of each language, by term.</param>
    public static IEnumerable<string> Run(Dictionary<string, Dictionary<string, string>> languages) =>
        from term in languages.Values.SelectMany(texts => texts.Keys).Distinct()
        from language in languages
        where !language.Value.ContainsKey(term)
        select $"texts/{language.Key}: \"{term}\" is missing";
}
