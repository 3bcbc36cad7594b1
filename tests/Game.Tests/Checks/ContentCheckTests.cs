using Emberhold.Framework.Data;
using Emberhold.Game.Checks;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Checks;

public class ContentCheckTests
{
    interface IEdge;

    sealed class Sharp(DataNode node) : IEdge
    {
        [DslAllowedValues("stone", "bone")]
        public string Of { get; } = node.GetString("of");
    }

    sealed class Edges : TypeTable<IEdge>
    {
        public Edges() => Add<Sharp>("sharp");
    }

    enum Hand
    {
        LeftHand,
        RightHand,
    }

    sealed class Weapon(string id, DataNode node) : Description(id)
    {
        public float Damage { get; } = node.GetFloat("damage");

        [DslField("made_of", "items")]
        public List<string> Parts { get; } = node.GetStringList("made_of");

        [DslField(type: "terms")]
        public string Name { get; } = node.GetString("name");

        public IEdge? Edge { get; } = node.ContainsKey("edge") ? node.GetDescription<IEdge>("edge") : null;

        [DslField(ValueType = "items")]
        public OrderedDictionary<string, string> Slots { get; } = node.TryGetDictionary("slots");

        public OrderedDictionary<string, int> Prices { get; } = node.TryGetIntDictionary("prices");

        public Hand Hand { get; } = node.GetString("hand") == "left_hand" ? Hand.LeftHand : Hand.RightHand;

        public DataNode Extra { get; } = node.TryGetNode("extra");

        [DslEntityScope(EntityScope.Player), DslGivesArgument("location")]
        public IReward Hit { get; } = node.TryGetDescription<IReward>("hit");
    }

    sealed class Item(string id, DataNode node) : Description(id)
    {
        [DslField("weight", Required = true)]
        public int Weight { get; } = node.GetInt("weight") + node.GetInt("ballast");

        [DslField("colour")]
        public string Colour { get; } = "";

        [DslEmbedded]
        public Size Size { get; } = new(node);
    }

    sealed class Size(DataNode node)
    {
        public int Width { get; } = node.GetInt("width");
    }

    static IReadOnlyList<string> Check(string weapons, string items = "{}", string traps = """{"0": {}}""")
    {
        GameContent.RegisterTypes();
        FactoryManager.Factory = FactoryManager.Factory.With(new Edges());
        var document = new DataNode();
        foreach (var key in References.Keys)
            document[key] = new DataNode();
        document["weapons"] = JsonReader.ReadNode(weapons);
        document["items"] = JsonReader.ReadNode(items);
        document["rewards"] = JsonReader.ReadNode("""{"wound": {"type": "damage", "amount": 1}}""");
        document["traps"] = JsonReader.Read(traps);
        IReferenceFamily[] families =
        [
            (IReferenceFamily)Family.Records<Weapon>("weapons"),
            (IReferenceFamily)Family.Records<Item>("items"),
            (IReferenceFamily)Family.Rules<IReward>("rewards"),
            new SingleFamily<Size>("traps/0/params", node => new Size(node)),
        ];
        return ContentCheck.Run(document, families.ToLookup(family => family.Key.Split('/')[0]));
    }

    [Theory]
    [InlineData("""{"damage": 2, "edge": {"type": "sharp", "of": "bone"}, "prices": {"a": 1}, "extra": {"any": 1}}""")]
    [InlineData("""{"damage": "two"}""", "weapons/axe: damage: \"damage\": \"two\" cannot be read as Single")]
    [InlineData("""{"slots": {"head": "flint"}}""", "weapons/axe: slots.head: there is no \"flint\" in items")]
    [InlineData("""{"name": "Axe"}""", "weapons/axe: name: \"Axe\" has no text")]
    [InlineData("""{"damge": 2}""", "weapons/axe: damge: nothing reads this key")]
    [InlineData("""{"hand": "left"}""", "weapons/axe: hand: \"left\" is none of left_hand, right_hand")]
    [InlineData("""{"made_of": ["stick"]}""", "weapons/axe: made_of: there is no \"stick\" in items")]
    [InlineData(
        """{"edge": {"of": "bone"}}""",
        "weapons/axe: edge.type: The given key '' was not present in the dictionary. It names no IEdge."
    )]
    [InlineData(
        """{"edge": {"type": "sharp", "of": "jelly", "x": 1}}""",
        "weapons/axe: edge.of: \"jelly\" is none of stone, bone",
        "weapons/axe: edge.x: nothing reads this key"
    )]
    [InlineData("""{"prices": {"a": []}}""", "weapons/axe: prices: \"a\": a list where Int32 belongs")]
    [InlineData("null", "weapons/axe: null where a record belongs")]
    [InlineData("""{"hit": {"type": "player_character", "reward": {"type": "damage", "amount": 1}}}""")]
    [InlineData("""{"hit": {"type": "location_entity", "reward": {"type": "external", "id": "wound"}}}""")]
    [InlineData(
        """{"hit": {"type": "composite", "rewards": [{"type": "external", "id": "wound"}]}}""",
        "weapons/axe: hit.rewards.id \"wound\": DamageReward works on Character and is used on Player"
    )]
    [InlineData(
        """{"hit": {"type": "character_entity", "reward": {}}}""",
        "weapons/axe: hit: EntityReward needs \"character\", which it is not given"
    )]
    public void ErrorsNameFamilyRecordAndKey(string axe, params string[] errors) =>
        Assert.Equal(errors, Check($$"""{"axe": {{axe}}}"""));

    [Fact]
    public void ReportsAllErrorsInOneRun() =>
        Assert.Equal(
            [
                "items/log: weight: is missing",
                "items/log: ballast: Item reads this key, and no member declares it",
                "traps/0/params: The given key '0' was not present in the dictionary.",
                "weapons/a: damage: \"damage\": a list where Single belongs",
                "weapons/b: x: nothing reads this key",
                "Item declares \"colour\", which its constructor never reads",
            ],
            Check("""{"a": {"damage": []}, "b": {"x": 1}}""", """{"log": {"width": 3}}""", "{}")
                .OrderBy(error => error[0] == 'I' ? 1 : 0)
                .ThenBy(error => error[..4], StringComparer.Ordinal)
        );

    [Fact]
    public void DetectsCircularRuleReferences()
    {
        GameContent.RegisterTypes();
        var document = JsonReader.ReadNode(
            GameContent.With(
                """
                {"amounts": {
                    "hen": {"type": "sum", "amounts": [{"type": "external", "id": "egg"}]},
                    "egg": {"type": "external", "id": "hen"}
                } }
                """
            )
        );
        Assert.Equal(
            ["amounts/hen: amounts.id \"egg\".id \"hen\": has a circular reference"],
            ContentCheck.Run(document, new References().Families)
        );
    }

    [Theory]
    [InlineData("wolf", "old_wolf")]
    [InlineData("wolf", "young_wolf", "locations/den: avatars: there is no \"young_wolf\" in avatars_and_variants")]
    [InlineData("dog", "old_wolf", "avatar_extensions/old_wolf: base_id: nothing can be made of this record")]
    public void AvatarVariantNeedsItsBaseAndIsAValidAvatarId(string baseId, string inhabitant, params string[] errors)
    {
        GameContent.RegisterTypes();
        var document = JsonReader.ReadNode(
            GameContent.With(
                $$"""
                {
                    "avatar_extensions": {"old_wolf": {"base_id": "{{baseId}}"} },
                    "locations": {"den": {"avatars": {"{{inhabitant}}": [{"amount": 1}]} } }
                }
                """
            )
        );
        Assert.Equal(errors, ContentCheck.Run(document, new References().Families));
    }

    [Fact]
    public void ShippedContentIsValid()
    {
        GameContent.RegisterTypes();
        var output = new StringWriter();
        Assert.True(ContentCheck.Run(output) == 0, output.ToString());
    }
}
