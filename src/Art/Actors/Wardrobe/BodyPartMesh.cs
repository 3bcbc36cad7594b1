using System.Numerics;
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors.Wardrobe;

/// <summary>Turns the drawing of a body part into the mesh, texture and tint mask that the body generator combines.</summary>
/// <remarks>Colour lives in the vertices. The texture is a white strip whose texels are plain, skin-tinted and hair-tinted.</remarks>
static class BodyPartMesh
{
    const int SkinTexel = 1;
    const int HairTexel = 2;
    const int Texels = 4;
    const int AtlasColumns = 4;

    static readonly Texture Strip = new("body part", Texels, 1);
    static readonly Texture Mask = new(
        "body part mask",
        Texels,
        1,
        [0, 0, 0, 255, 255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 0, 255]
    );

    /// <summary>The following shapes take the character's skin colour.</summary>
    public static void Skin(this MeshBuilder body, float shade = 1) =>
        (body.SubMesh, body.Color) = (SkinTexel, Color.White * shade);

    /// <summary>The following shapes take the character's hair colour.</summary>
    public static void Hair(this MeshBuilder body, float shade = 1) =>
        (body.SubMesh, body.Color) = (HairTexel, Color.White * shade);

    /// <summary>The following shapes have a fixed colour.</summary>
    public static void Dye(this MeshBuilder body, Color color) => (body.SubMesh, body.Color) = (0, color);

    public static UVClipPosition AtlasCell(BodyPartGroup group) =>
        new(
            new Vector2(1f / AtlasColumns),
            new Vector2((int)group % AtlasColumns, (int)group / AtlasColumns) / AtlasColumns
        );

    public static CharacterGenerationBodypartResourcesAsset Bake(
        string name,
        BodyPartGroup group,
        Action<MeshBuilder> draw
    )
    {
        var mesh = HumanBody.Build(name, draw);
        var (scale, offset) = AtlasCell(group);
        var uvs = new Vector2[mesh.VertexCount];
        for (var texel = 0; texel < mesh.SubMeshCount; texel++)
            foreach (var vertex in mesh.GetTriangles(texel))
                uvs[vertex] = offset + scale * new Vector2((texel + 0.5f) / Texels, 0.5f);
        mesh.SetUvs(uvs);
        return new CharacterGenerationBodypartResourcesAsset(mesh, Strip, Mask);
    }
}
