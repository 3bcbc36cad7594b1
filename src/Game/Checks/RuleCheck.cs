using System.Collections;
using System.Reflection;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Checks;

/// <summary>
/// The entity scope a rule runs on and the arguments it receives. Arguments are null when they depend on the caller.
/// </summary>
sealed record RuleUse(EntityScope Scope, IReadOnlyList<string>? Arguments)
{
    public static readonly RuleUse Any = new(EntityScope.None, null);
}

/// <summary>
/// Traverses a record's rules recursively and reports those that cannot work in their context: wrong entity scope, a
/// missing argument, or a circular reference.
/// </summary>
/// <param name="resolveRule">Resolves a rule by family and id; returns null if the record is not a rule.</param>
sealed class RuleCheck(Func<string, string, object?> resolveRule, Action<string, string> reportError)
{
    // The entity kinds that own each family. A rule that refers to one of these needs no scope attribute.
    static readonly Dictionary<string, EntityScope> Owners = new()
    {
        ["effects"] = EntityScope.Character,
        ["player_inventories"] = EntityScope.Player,
        ["researches"] = EntityScope.Player,
        ["resources"] = EntityScope.Player | EntityScope.Location | EntityScope.External,
        ["states"] = EntityScope.Character,
        ["stats"] = EntityScope.Character,
        ["trader_recipes"] = EntityScope.Player,
        ["traders"] = EntityScope.Player,
    };

    readonly HashSet<(object Rule, RuleUse Use)> visited = [];

    // The rules from the record down to the current one, for cycle detection.
    readonly List<object> stack = [];

    public void Visit(object? built, RuleUse use, string path)
    {
        switch (built)
        {
            case IDictionary map:
                Visit(map.Values, use, path);
                break;
            case IEnumerable list and not string:
                foreach (var element in list)
                    Visit(element, use, path);
                break;
            // Rewards may be recursive: their side effects can end the recursion.
            case IRule and not IReward when use.Arguments is null && stack.Contains(built):
                reportError(path, "has a circular reference");
                break;
            case not null when built.GetType().Assembly == typeof(IRule).Assembly && visited.Add((built, use)):
                stack.Add(built);
                if (built is IRule)
                    CheckRule(built, use, path);
                VisitMembers(built, use, path);
                stack.RemoveAt(stack.Count - 1);
                break;
        }
    }

    /// <summary>Returns the arguments that the rule requires.</summary>
    public static IEnumerable<string> ArgumentsOf(object rule) =>
        [
            .. rule.GetType().GetCustomAttribute<DslRequiresArgumentAttribute>()?.Keys ?? [],
            .. Schema
                .Of(rule.GetType())
                .Where(field => field.Type == "arguments")
                .Select(field => (string)field.Field.GetValue(rule)!),
        ];

    void CheckRule(object rule, RuleUse use, string path)
    {
        var scope = rule.GetType().GetCustomAttribute<DslEntityScopeAttribute>()?.Scope ?? EntityScope.None;
        if (scope != EntityScope.None && (use.Scope & ~scope) != 0)
            reportError(path, $"{rule.GetType().Name} works on {scope} and is used on {use.Scope}");
        foreach (var argument in use.Arguments is null ? [] : ArgumentsOf(rule).Except(use.Arguments))
            reportError(path, $"{rule.GetType().Name} needs \"{argument}\", which it is not given");
    }

    void VisitMembers(object built, RuleUse use, string path)
    {
        foreach (var field in Schema.Of(built.GetType()))
        {
            var inner = new RuleUse(field.Scope ?? use.Scope, field.Arguments ?? use.Arguments);
            var memberPath = path == "" ? field.Key : $"{path}.{field.Key}";
            var value = field.Field.GetValue(built);
            if (field.Type is not { } family || value is not string id)
                Visit(value, inner, memberPath);
            else if (id != "")
            {
                if ((inner.Scope & ~Owners.GetValueOrDefault(family, inner.Scope)) != 0)
                    reportError(memberPath, $"{inner.Scope} has no {family}");
                Visit(resolveRule(family, id), inner, $"{memberPath} \"{id}\"");
            }
        }
    }
}
