using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Actors.Equipment;
using Emberhold.Art.Stages;
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public sealed class BodyGenerationTests : IDisposable
{
    readonly TestWorld test = new();

    public BodyGenerationTests() => AllAssets.Register(test.World.Assets);

    public void Dispose() => test.Dispose();

    [Theory]
    [InlineData(0, -1, 1, "Torso Legs Feet Haircut Beard")]
    [InlineData(1, -1, 1, "Torso Legs Feet Haircut")]
    [InlineData(0, 2, 1, "Head Torso Legs Feet Beard")]
    [InlineData(0, 1, -1, "Head Torso Legs Feet Beard")]
    public void HeadgearAndGenderDecideHairAndBeard(int gender, int head, int haircut, string expected)
    {
        var body = new CharacterGenerationData(gender, 0, 0, haircut, 0, ClothesSlots.Naked with { Head = head });
        var parts = CharacterGenerationController.GetParts(CharacterGenerationContainerSO.Default, body);
        Assert.Equal(expected, string.Join(' ', parts.Select(part => part.Group)));
    }

    [Fact]
    public void SkinAndHairVerticesSampleTheirTints()
    {
        var catalogue = CharacterGenerationContainerSO.Default;
        using var preview = new CharacterPreview(1, test.World.Scene.Create("dialog"));
        preview.GenerateBody(new CharacterGenerationData(1, 3, 4, 0, -1, ClothesSlots.Naked));
        var atlas = preview.MeshRenderer!.Material!.Texture!;
        var sampled = preview.MeshRenderer.Mesh!.Uvs.ToArray().Select(Sample).ToHashSet();
        Assert.Equivalent(
            new[] { Color.White, catalogue.SkinColors[3], catalogue.HaircutColors[4] }.Select(color => (Color32)color),
            sampled,
            strict: true
        );

        Color32 Sample(Vector2 uv)
        {
            var texel = atlas.Pixels[(((int)(uv.Y * atlas.Height) * atlas.Width + (int)(uv.X * atlas.Width)) * 4)..];
            return new Color32(texel[0], texel[1], texel[2], texel[3]);
        }
    }

    [Fact]
    public void EveryWearableItemHasItsBodyPart()
    {
        var references = StageGame.Begin(test.World).References;
        (string Tag, BodyPartGroup Group)[] slots =
        [
            ("head", BodyPartGroup.Head),
            ("chest", BodyPartGroup.Torso),
            ("legs", BodyPartGroup.Legs),
            ("boots", BodyPartGroup.Feet),
            ("hands", BodyPartGroup.Hands),
            ("backpack", BodyPartGroup.Backpack),
        ];
        foreach (var (tag, group) in slots)
        foreach (var item in references.InventoryStacks.Values.Where(stack => stack.Tags.Contains(tag)))
        {
            var view = references.InventoryStackViews[item.Id];
            var parts = CharacterGenerationContainerSO.Default[view.IsHeadMask ? BodyPartGroup.Mask : group].Bodyparts;
            Assert.True(view.Bodypart < parts.Count, $"{item.Id} names part {view.Bodypart} of {parts.Count}");
        }
    }

    [Fact]
    public void WeaponModulesReplaceEachOtherWithoutLeavingEffects()
    {
        var blade = new WeaponGenerationModule("blade", Mesh.Square);
        var spark = new WeaponGenerationModuleSfx(
            WeaponGenerationModuleSfxType.AttackSfx,
            HeldItems.Effect(CharacterEffects.Debris),
            default
        );
        var asset = new WeaponGenerationWeaponAsset("test", blade)
        {
            Slots = [new("tip", blade with { ModuleId = "barb", ModulesSfxs = [spark] })],
        };
        test.World.Assets.Add(WeaponGenerationWeaponAsset.Folder + "test", () => asset);
        var root = test.World.Scene.Create("weapon");
        var view = new WeaponGenerationView
        {
            WeaponContainer = root.AddComponent<WeaponContainer>(),
            MeshFilter = root.AddComponent<MeshRenderer>(),
            SfxContainer = root,
        };

        foreach (
            var (module, meshes, effects) in (ReadOnlySpan<(string, int, int)>)
                [("barb", 2, 1), ("barb", 2, 1), ("null", 1, 0)]
        )
        {
            WeaponGenerationController.GenerateWeapon(
                [(view, true)],
                new WeaponGenerationData("test", new Dictionary<string, string> { ["tip"] = module })
            );
            test.Tick();
            Assert.Equal(
                (meshes * Mesh.Square.VertexCount, effects),
                (view.MeshFilter.Mesh!.VertexCount, root.Children.Count)
            );
        }
    }
}
