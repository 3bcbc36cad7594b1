using Emberhold.Framework.Data;

namespace Emberhold.Game.Checks;

/// <summary>Reports missing terms.</summary>
static class TranslationCheck
{
    /// <summary>Reports quests that have neither a record in "quest_tasks" nor the term that is used without one.</summary>
    public static IEnumerable<string> FindTasksWithoutText(DataNode document, Dictionary<string, string> texts)
    {
        var views = document.TryGetNode("content_view").TryGetNode("quest_tasks").TryGetNode("params");
        return from id in document.TryGetNode("quests").Keys
            where !views.ContainsKey(id) && !texts.ContainsKey($"ui_{id}")
            select $"quests/{id}: the text \"ui_{id}\" is missing";
    }

    /// <summary>Reports terms that one language has and another lacks.</summary>
    /// <param name="languages">The texts of each language, by term.</param>
    public static IEnumerable<string> Run(Dictionary<string, Dictionary<string, string>> languages) =>
        from term in languages.Values.SelectMany(texts => texts.Keys).Distinct()
        from language in languages
        where !language.Value.ContainsKey(term)
        select $"texts/{language.Key}: \"{term}\" is missing";
}
