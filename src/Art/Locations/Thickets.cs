/*
 * Plants small groups on a jittered grid and hides single plants while something covers them.
 * Surroundings calls Grow right after adding the component; Start later hides plants under
 * objects, and OnFlexGrass covers or uncovers those in a zone. All of them work on the grown list,
 * whose entries count their own covers.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations;

/// <summary>
/// Groups of undergrowth inside the playable area, with open ground between them. Walkers pass through, and the plants give way
/// to trails, floors and furniture as the grass does.
/// </summary>
sealed class Thickets(
    LocationController location,
    RandomSource random,
    Mesh[] plants,
    (int Min, int Max) size,
    float brightness,
    Func<Vector3, bool> isOpen
) : Component, IStart
{
    const float Spacing = 9;
    internal const float DrawDistance = 50;

    readonly List<Plant> grown = [];

    /// <summary>
    /// Draws from the generator shared with Surroundings, so a change in the number of draws here
    /// also moves the clutter placed afterwards.
    /// </summary>
    public void Grow()
    {
        var area = location.Description;
        foreach (
            var cell in Surroundings.Grid(new Vector2(area.MaxBorderX, area.MaxBorderZ) - Vector2.One * 2, Spacing)
        )
        {
            // A jitter of 3 on a spacing of 9 keeps neighbouring centres at least 3 apart.
            var center = cell + new Vector3(random.Range(-3f, 3f), 0, random.Range(-3f, 3f));
            var (count, yaw) = (random.Range(size.Min, size.Max), random.Range(0f, 360f));
            if (random.Value < 0.8f)
                GrowGroup(center, count, yaw);
        }
    }

    /// <summary>Removes plants under objects, which are all in place by now.</summary>
    public void Start()
    {
        foreach (var plant in grown)
            if (location.ObjectsCollection.ResourceCheckersContain(plant.Position))
                plant.Cover(true);
    }

    /// <summary>
    /// Paired with OnDisabled, so that enabling again does not subscribe twice and count each zone
    /// double.
    /// </summary>
    protected override void OnEnabled() => location.OnFlexGrass += OnFlexGrass;

    protected override void OnDisabled() => location.OnFlexGrass -= OnFlexGrass;

    void GrowGroup(Vector3 center, int count, float yaw)
    {
        var (along, across) = (Angles.Direction(yaw), Angles.Direction(yaw + 90));
        var main = plants[random.Range(0, plants.Length)];
        for (var i = 0; i < count; i++)
        {
            // A golden-angle spiral, stretched to 1.5 along the yaw and squeezed to 0.8 across it,
            // makes an oval group.
            var offset = Angles.Direction(i * 137.5f) * (0.5f * MathF.Sqrt(i + 0.3f));
            var at = center + along * (offset.X * 1.5f) + across * (offset.Z * 0.8f);
            var mesh = random.Value < 0.7f ? main : plants[random.Range(0, plants.Length)];
            // Plants shrink outwards: in a group of ten the last has 0.64 of its drawn size. All
            // draws come before the skip below, so an open spot does not shift the plants after
            // it.
            var (turn, scale, shade) = (
                random.Range(0f, 360f),
                random.Range(0.85f, 1.25f) * (1 - 0.4f * i / count),
                brightness * random.Range(0.95f, 1.15f)
            );
            if (
                isOpen(at)
                || location.ClearSlots.Exists(slot => Vector3.Distance(slot.Position, at) < slot.Radius * 0.5f)
            )
                continue;
            var plant = Object.AddMesh(mesh, at, turn, scale);
            (plant.Tint, plant.CastsShadow, plant.DrawDistance) = (Color.White * shade, false, DrawDistance);
            grown.Add(new Plant(plant.Object, at));
        }
    }

    void OnFlexGrass(GroundRect zone, bool flex)
    {
        foreach (var plant in grown)
            if (zone.Contains(plant.Position))
                plant.Cover(flex);
    }

    /// <param name="position">In the world: the decor is put at the origin only after this.</param>
    sealed class Plant(SceneObject obj, Vector3 position)
    {
        /// <summary>
        /// A count, not a flag, because zones and objects can overlap: with two covers, lifting one
        /// leaves the plant hidden. Each Cover(false) must therefore match an earlier Cover(true).
        /// </summary>
        int covers;

        public Vector3 Position => position;

        public void Cover(bool isCovered)
        {
            covers += isCovered ? 1 : -1;
            obj.Active = covers <= 0;
        }
    }
}
