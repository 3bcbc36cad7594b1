using Emberhold.Art.Tests.Actors;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Actors.Pets;
using Xunit;

namespace Emberhold.Art.Tests.Pets;

public sealed class PuppyTests
{
    const string Data = """
        {
          "stats": {"dog_gender": {"type": "static_resource"}, "dog_color": {"type": "static_resource"}},
          "avatars_view": {"hare": {"prefabs_location": [{"man": "Prefabs/LocationScreen/Characters/puppy"}]}}
        }
        """;

    [Fact]
    public void CoatFollowsTheColourStat()
    {
        using var play = new PlayFixture(data: Data);
        var puppy = Assert.IsType<PuppyController>(play.Spawn("hare"));

        puppy.Model.Stats["dog_color"].SetAmount(2);

        Assert.Same(PetAppearanceSO.Default.SkinMaterials[2], puppy.CharacterContainer.MeshRenderer.Material);
    }
}
