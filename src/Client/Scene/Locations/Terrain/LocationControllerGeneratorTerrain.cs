/*
 * Sets up the ground of a location once, in the constructor. It makes the two shared materials,
 * sizes the ground collider and builds the navigation surface from it, then gives each chunk its
 * optional swamp water and its LocationControllerChunkTerrain. The chunk terrains receive this
 * object, so the materials must exist before that loop. The location's container, generator,
 * chunks and, for swamps, noise must be ready beforehand, because they are read here.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Terrain;

/// <summary>Builds the ground collider, the walkable surface, swamp water and the terrain of every chunk.</summary>
public sealed class LocationControllerGeneratorTerrain
{
    readonly LocationController location;

    public LocationControllerGeneratorTerrain(LocationController location)
    {
        this.location = location;
        var view = location.ViewDescription;
        GroundMaterial = CreateGroundMaterial(view);
        GrassMaterial = new Material(view.GrassShader, "grass") { VisibleSides = Sides.Both };
        SetTexture(GrassMaterial, "_MainTex", view.GrassTexPath, Vector2.One);
        SetTexture(GrassMaterial, "_AlphaR", view.GrassAlphaPath, Vector2.One);
        BuildCollider(view);
        // A view without generated terrain still gets its materials and collider; only the work on
        // the chunks is skipped.
        if (!view.GenerateTerrain)
            return;
        foreach (var chunk in location.Chunks)
        {
            if (view.GroundSwamp)
                BuildWater(chunk);
            chunk.ChunkTerrain = new LocationControllerChunkTerrain(location, chunk, this);
        }
    }

    public Material GroundMaterial { get; }

    public Material GrassMaterial { get; }

    Material CreateGroundMaterial(LocationViewDescription view)
    {
        var material = new Material(view.GroundShader, "ground");
        SetTexture(material, "_Layer0", view.Layer0TexPath, view.Layer0Scale);
        SetTexture(material, "_Layer1", view.Layer1TexPath, view.Layer1Scale);
        SetTexture(material, "_Layer2", view.Layer2TexPath, view.Layer2Scale);
        SetTexture(material, "_LayerWet", view.LayerWetTexPath, view.LayerWetScale);
        SetTexture(material, "_LayerMix", view.LayerMixTexPath, view.LayerMixScale);
        material.SetKeyword("REFLECTIONS", view.LayerWetTexPath != "");
        // These values belong to the world's graphics, not to the material made above.
        var (values, size) = (location.World.Graphics.Values, location.Description);
        values.Set("_BorderColor", (Color)view.BorderColor);
        values.Set("_PlayableExtents", new Vector4(size.MaxBorderX, size.MaxBorderZ, 0, 0));
        return material;
    }

    /// <summary>
    /// An empty path leaves both the texture and its scale unset. The _ST value carries the tiling
    /// scale in its first two components and a zero offset in the last two.
    /// </summary>
    void SetTexture(Material material, string name, string path, Vector2 scale)
    {
        if (path == "")
            return;
        material.Values.Set(name, location.World.Assets.Find<Texture>(path));
        material.Values.Set($"{name}_ST", new Vector4(scale, 0, 0));
    }

    void BuildCollider(LocationViewDescription view)
    {
        var (container, size) = (location.LocationContainer, location.Description);
        // Doubled because the box is centred: an XRange of 60 and a wall distance of 5 give a
        // width of 70, which is 5 more on each side.
        var (ground, margin) = (container.LocationCollider, 2 * location.Generator.ExitWallDistance);
        ground.Size = new Vector3(size.XRange + margin, 1, size.ZRange + margin);
        // Half the box's height of 1, so that its top face lies exactly at height 0.
        ground.Center = new Vector3(0, -0.5f, 0);
        // Swamps collide with their meshes, but the relief is shallow enough for paths to use the flat surface.
        if (!view.DisableGroundCollider)
            container.NavigationSurface?.Build(ground);
        ground.Enabled = !view.DisableGroundCollider && !view.GroundSwamp;
    }

    void BuildWater(LocationControllerChunk chunk)
    {
        var material = location.LocationContainer.SwampWaterMaterial;
        var water = new SceneObject("WaterChunk", chunk.ChunkObject) { Layer = Layers.Water };
        water.AddComponent(new MeshRenderer { Material = material, CastsShadow = false });
        var size = location.Description;
        var mesh = ProceduralMeshHelper.GeneratePlaneMesh(water, size.ChunkRes + 1, size.ChunkScale);
        // Vertices are local to the chunk. Adding its position samples the noise in location
        // space, so the colours of neighbouring chunks continue across their border.
        mesh.SetColors(Array.ConvertAll(mesh.Positions.ToArray(), vertex => ColorAt(chunk.Position + vertex)));

        Color ColorAt(Vector3 position)
        {
            // The noise only roughly keeps to its range, and the swamp value can be negative, so
            // both are clamped before they become colours. With b = 0.25 and c = 0.8 the result is
            // red 0.6, green 0.25 and blue 0.8; alpha is 0 on border chunks.
            var b = Math.Clamp(location.GeneratorNoise.GetRiggedBillowValue(position).B, 0, 1);
            var c = Math.Clamp(location.GeneratorNoise.GetSwampValue(position), 0, 1);
            return new Color(c * (1 - b), b, c, chunk.IsBorder ? 0 : 1);
        }
    }
}
