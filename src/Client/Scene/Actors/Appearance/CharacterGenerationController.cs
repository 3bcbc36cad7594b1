/*
 * Builds a human's mesh and texture from the indices in CharacterGenerationData. GenerateBody has
 * GetParts choose the visible parts, LoadPieces fetch their assets, CombineMesh join the meshes
 * and ComposeAtlas tint and copy each texture into its group's rectangle. The order set by
 * GetParts runs through all these steps: it decides which piece is drawn last and whose bind poses
 * the body takes. A part that cannot be found is logged and left out, and the rest of the body is
 * still built.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Appearance;

/// <summary>Assembles a human from catalogue parts: one skinned mesh, and one atlas tinted with skin and hair colour.</summary>
/// <remarks>Stateless: the asset library caches the parts, and a mesh or atlas is freed with its last renderer.</remarks>
public static class CharacterGenerationController
{
    readonly record struct Piece(BodyPartGroup Group, CharacterGenerationBodypartResourcesAsset Assets);

    /// <summary>Gives every renderer the same newly built mesh and texture.</summary>
    public static void GenerateBody(
        ReadOnlySpan<SkinnedRenderer> renderers,
        CharacterGenerationData data,
        CharacterVisualContext context,
        bool combineMesh = true,
        bool combineTexture = true
    )
    {
        var catalogue = CharacterGenerationContainerSO.Default;
        var pieces = LoadPieces(catalogue, data);
        // A result switched off by its flag stays null, and the loop below then leaves that
        // property of the renderers alone.
        var mesh = combineMesh ? CombineMesh(pieces, data.Haircut >= 0) : null;
        // Without a game manager the quality counts as Ultra, so a player's atlas is then 512
        // texels wide.
        var size = GetTextureSize(context, GameManager.Instance?.CurrentQuality.Item ?? GraphicsQuality.Ultra);
        var atlas = combineTexture ? ComposeAtlas(catalogue, pieces, data, size) : null;
        foreach (var renderer in renderers)
        {
            if (mesh is not null)
                renderer.Mesh = mesh;
            if (atlas is not null)
                renderer.OwnMaterial().Texture = atlas;
        }
    }

    /// <summary>
    /// The first matching arm wins, so a preview gets 512 at any quality. In the world a player
    /// gets 512 at Ultra, 256 at High and 128 otherwise; an NPC or monster gets 256 at Ultra and
    /// 128 otherwise.
    /// </summary>
    public static int GetTextureSize(CharacterVisualContext context, GraphicsQuality quality) =>
        (context, quality) switch
        {
            ({ IsPreview: true }, _) or ({ CharacterType: CharacterType.Player }, GraphicsQuality.Ultra) => 512,
            ({ CharacterType: CharacterType.Player }, GraphicsQuality.High) or (_, GraphicsQuality.Ultra) => 256,
            _ => 128,
        };

    /// <summary>The parts of a body in drawing order, without the hair or beard that its clothes hide.</summary>
    public static List<(BodyPartGroup Group, int Index)> GetParts(
        CharacterGenerationContainerSO catalogue,
        CharacterGenerationData data
    )
    {
        var parts = ClothesSlots
            .Groups.Select(group => (Group: group, Index: data.Clothes[group]))
            .Where(static part => part.Index >= 0)
            .ToList();
        // An index outside the catalogue gives null here, which hides neither hair nor beard;
        // LoadPieces reports it later.
        var worn = parts.Select(part => catalogue[part.Group].Bodyparts.ElementAtOrDefault(part.Index)).ToList();
        if (data.Haircut >= 0 && !worn.Exists(static part => part is { DisableHaircut: true }))
            parts.Add((BodyPartGroup.Haircut, data.Haircut));
        if (data is { Gender: 0, Beard: >= 0 } && !worn.Exists(static part => part is { DisableBeard: true }))
            parts.Add((BodyPartGroup.Beard, data.Beard));
        // Hair and beard come after the clothes, so their texels win wherever atlas rectangles
        // overlap.
        return parts;
    }

    static List<Piece> LoadPieces(CharacterGenerationContainerSO catalogue, CharacterGenerationData data)
    {
        var pieces = new List<Piece>();
        foreach (var (group, index) in GetParts(catalogue, data))
        {
            // The gender is the position in the path list, so a part with a single path is missing
            // for gender 1 and ends in the error below.
            var path = catalogue[group]
                .Bodyparts.ElementAtOrDefault(index)
                ?.ResourcePath.ElementAtOrDefault(data.Gender);
            if (
                path is not null
                && World.Current.Assets.Find<CharacterGenerationBodypartResourcesAsset>(path) is { } assets
            )
                pieces.Add(new Piece(group, assets));
            else
                Log.Error($"Bodypart '{index}' not found");
        }
        return pieces;
    }

    static Mesh CombineMesh(List<Piece> pieces, bool hasHaircut)
    {
        // Headgear takes its over-hair variant if the data names a haircut, and its single mesh if
        // it has no variant. Parts without a mesh drop out and can still add their texture.
        var meshes = pieces
            .Select(piece =>
                (piece.Group == BodyPartGroup.Head && hasHaircut ? piece.Assets.MeshAdditive : null)
                ?? piece.Assets.MeshSingle
            )
            .OfType<Mesh>()
            .ToList();
        var body = Mesh.Combine("body", meshes.ConvertAll(static mesh => (mesh, Matrix4x4.Identity)));
        // One set of bind poses serves the whole body because the parts share a skeleton; with no
        // meshes it is empty.
        body.BindPoses = meshes.FirstOrDefault()?.BindPoses ?? [];
        return body;
    }

    static Texture ComposeAtlas(
        CharacterGenerationContainerSO catalogue,
        List<Piece> pieces,
        CharacterGenerationData data,
        int size
    )
    {
        // An index outside the list, such as -1, gives white, which leaves texels unchanged when
        // multiplied.
        var (skin, hair) = (
            Tint(catalogue.SkinColors, data.SkinColor),
            Tint(catalogue.HaircutColors, data.HaircutColor)
        );
        var atlas = new Color32[size * size];
        foreach (var (group, assets) in pieces)
            if (assets.Texture is { } texture)
                Blit(
                    atlas,
                    size,
                    catalogue[group].UVClipRect,
                    texture.Width,
                    ApplyTints(texture, assets.TextureMask, skin, hair)
                );
        return new Texture("body", size, size, MemoryMarshal.AsBytes(atlas.AsSpan()))
        {
            Smooth = false,
            Mipmaps = false,
        };

        static Color Tint(IReadOnlyList<Color> colors, int index) =>
            index >= 0 && index < colors.Count ? colors[index] : Color.White;
    }

    /// <summary>The mask has the texture's size; its red channel selects the skin tint, its green channel the hair tint.</summary>
    static Color32[] ApplyTints(Texture texture, Texture? mask, Color skin, Color hair)
    {
        // ToArray makes a copy, so tinting never alters the cached texture that other bodies use.
        var texels = MemoryMarshal.Cast<byte, Color32>(texture.Pixels).ToArray();
        // Without a mask there are no weights, the loop does not run and the texels keep their
        // colours.
        var weights = MemoryMarshal.Cast<byte, Color32>(mask is null ? [] : mask.Pixels);
        for (var i = 0; i < weights.Length; i++)
        {
            Color weight = weights[i];
            // The weight blends each factor between white and the full tint. With a skin red of
            // 0.6 and a weight of 0.5 the factor is 0.8, so a texel red of 0.5 becomes 0.4.
            texels[i] = (Color32)(
                (Color)texels[i] * Color.Lerp(Color.White, skin, weight.R) * Color.Lerp(Color.White, hair, weight.G)
            );
        }
        return texels;
    }

    /// <summary>Nearest-neighbour copy into a rectangle of the atlas.</summary>
    static void Blit(Color32[] atlas, int size, UVClipPosition rectangle, int sourceWidth, Color32[] source)
    {
        // UV units scale with the atlas: an offset of 0.5 starts at texel 256 of 512, or 64 of
        // 128. The rectangle must lie inside the atlas, as nothing is clipped here.
        var (left, bottom) = ((int)(rectangle.OfsetUV.X * size), (int)(rectangle.OfsetUV.Y * size));
        var (width, height) = ((int)(rectangle.ScaleUV.X * size), (int)(rectangle.ScaleUV.Y * size));
        var sourceHeight = source.Length / sourceWidth;
        // The division by height must come before the multiplication by sourceWidth, to land on a
        // whole row. For a 256 by 256 source in a 128 by 128 rectangle, x = 5 and y = 3 read
        // column 10 of row 6, element 1546.
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            atlas[(bottom + y) * size + left + x] = source[
                y * sourceHeight / height * sourceWidth + x * sourceWidth / width
            ];
    }
}
