using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class DamageAttributionTests
{
    const string Unattributed = """{"credit_side":"None","actor_kind":"None","delivery_kind":"None"}""";
    const string Wolf =
        """{"originator_id":"character_4","credit_side":"Mob","actor_kind":"Npc","delivery_kind":"Weapon","delivery_id":"fangs"}""";

    [Theory]
    [InlineData(Wolf, Wolf)]
    [InlineData("{}", Unattributed)]
    // Side and actor kind are dropped without an originator.
    [InlineData(
        """{"credit_side":"Player","actor_kind":"Player","delivery_kind":"Trap","delivery_id":"snare"}""",
        """{"credit_side":"None","actor_kind":"None","delivery_kind":"Trap","delivery_id":"snare"}"""
    )]
    [InlineData(
        """{"originator_id":"character_4","credit_side":"player","actor_kind":"1","delivery_kind":"Poison"}""",
        """{"originator_id":"character_4","credit_side":"None","actor_kind":"None","delivery_kind":"None"}"""
    )]
    public void RoundTripsAndDropsInvalidValues(string saved, string written)
    {
        var attribution = DamageAttributionPayload.Read(JsonReader.ReadNode(saved));
        var writer = new JsonWriter(new CustomStringBuilder(64));
        DamageAttributionPayload.Write(writer, attribution);
        Assert.Equal(written, writer.GetString());
        Assert.Equal(written != Unattributed, DamageAttributionPayload.ShouldWrite(attribution));
    }
}
