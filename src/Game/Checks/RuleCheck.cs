using System.Collections;
using System.Reflection;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Checks;

/// <summary>What rules are used on, and the arguments that they get; null when only those know who use them.</summary>
sealed record RuleUse(EntityScope Scope, IReadOnlyList<string>? Arguments)
{
    public static readonly RuleUse Any = new(EntityScope.None, null);
}

/// <summary>
/// Follows the rules of a record into all that they are made of, and tells which of them cannot work there: because they
/// are for another kind of entity, need an argument that nobody gives them, or ask themselves in a circle.
/// </summary>
/// <param name="named">The rule of that family and id; null when it is none.</param>
sealed class RuleCheck(Func<string, string, object?> named, Action<string, string> fault)
{
    // Who has things of these families. Rules that name one need nothing else to say whom they are for.
    static readonly Dictionary<string, EntityScope> Owners = new()
    {
        ["effects"] = EntityScope.Character,
        ["player_inventories"] = EntityScope.Player,
        ["researches"] = EntityScope.Player,
        ["resources"] = EntityScope.Player | EntityScope.Location,
        ["states"] = EntityScope.Character,
        ["stats"] = EntityScope.Character,
        ["trader_recipes"] = EntityScope.Player,
        ["traders"] = EntityScope.Player,
    };

    readonly HashSet<(object Rule, RuleUse Use)> followed = [];

    // From the record to where we are.
    readonly List<object> way = [];

    public void Follow(object? built, RuleUse use, string path)
    {
        switch (built)
        {
            case IDictionary map:
                Follow(map.Values, use, path);
                break;
            case IEnumerable list and not string:
                foreach (var element in list)
                    Follow(element, use, path);
                break;
            // A reward may lead back to itself: what it did may end the circle.
            case IRule and not IReward when use.Arguments is null && way.Contains(built):
                fault(path, "asks itself in a circle");
                break;
            case not null when built.GetType().Assembly == typeof(IRule).Assembly && followed.Add((built, use)):
                way.Add(built);
                if (built is IRule)
                    CheckRule(built, use, path);
                FollowMembers(built, use, path);
                way.RemoveAt(way.Count - 1);
                break;
        }
    }

    /// <summary>The arguments without which the rule fails.</summary>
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
            fault(path, $"{rule.GetType().Name} works on {scope} and is used on {use.Scope}");
        foreach (var argument in use.Arguments is null ? [] : ArgumentsOf(rule).Except(use.Arguments))
            fault(path, $"{rule.GetType().Name} needs \"{argument}\", which it is not given");
    }

    void FollowMembers(object built, RuleUse use, string path)
    {
        foreach (var field in Schema.Of(built.GetType()))
        {
            var inner = new RuleUse(field.Scope ?? use.Scope, field.Arguments ?? use.Arguments);
            var place = path == "" ? field.Key : $"{path}.{field.Key}";
            var value = field.Field.GetValue(built);
            if (field.Type is not { } family || value is not string id)
                Follow(value, inner, place);
            else if (id != "")
            {
                if ((inner.Scope & ~Owners.GetValueOrDefault(family, inner.Scope)) != 0)
                    fault(place, $"{inner.Scope} has no {family}");
                Follow(named(family, id), inner, $"{place} \"{id}\"");
            }
        }
    }
}
