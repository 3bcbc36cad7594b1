/*
 * Generates floors, walls, windows and doors for each wall grade, plus a single roof. A WallGrade
 * supplies the measurements and the callbacks for a course, a post and a floor; Wall and
 * BrokenWall hold the shared layout and call them from the bottom up. Openings come from leaving
 * out the middle of some courses, so course counts and opening heights have to fit each other.
 * Walls run along x from -1 to 1, with their thickness along z.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Construction;

/// <summary>Floors, walls and roofs in their three grades.</summary>
static class ShellModels
{
    public const float WallHeight = 2.2f;

    /// <summary>Nearly reaches the posts, because the cutaway hides the frame from a player who fights through the window.</summary>
    public const float WindowHalfWidth = 0.75f;

    /// <summary>
    /// Must fall on a course boundary in each grade, as must the window's bottom at 0.88. With 5
    /// courses of 0.44, 1.76 is the top of the fourth and 0.88 of the second; with 10 courses of
    /// 0.22 they are the eighth and the fourth.
    /// </summary>
    const float DoorHeight = 1.76f;

    static readonly Color Masonry = Color.Lerp(Palette.Stone, Palette.Bone, 0.14f);
    static readonly Color LogColor = Color.Lerp(Timber.Bark, Timber.Wood, 0.6f);

    static readonly Opening Doorway = new(0.55f, 0, DoorHeight);
    static readonly Opening Window = new(WindowHalfWidth, 0.88f, DoorHeight);

    /// <summary>
    /// Has to stay below the two colours above: static fields are initialised in textual order, and
    /// an earlier Grades would copy their default values.
    /// </summary>
    static readonly WallGrade[] Grades =
    [
        new("wattle", 10, 0.16f, Carpentry.Withy, WattleCourse, WattlePost, WattleFloor),
        new("log", 5, 0.36f, LogColor, LogCourse, LogPost, PlankFloor),
        new("stone", 5, 0.42f, Masonry, StoneCourse, StonePost, StoneFloor),
    ];

    /// <summary>Draws one horizontal course of a wall between two x coordinates.</summary>
    delegate void CourseDrawer(MeshBuilder mesh, int course, float from, float to, float bottom, float height);

    public static IEnumerable<StructureModel> All =>
        Grades.SelectMany(ModelsOf).Append(new("roof", new(2, WallHeight + 0.3f, 2), Thatch.DrawSingle));

    /// <summary>
    /// Yields the four models of one grade. The intact walls differ only in their opening, and all
    /// three share one broken look.
    /// </summary>
    static StructureModel[] ModelsOf(WallGrade grade)
    {
        var size = new Vector3(2, WallHeight, grade.Thickness);
        return
        [
            new($"floor_{grade.Name}", new(2, 0.05f, 2), grade.Floor) { Behaviour = StructureBehaviours.Floor },
            new($"wall_{grade.Name}", size, mesh => Wall(mesh, grade, null))
            {
                DrawBroken = Broken,
                Behaviour = StructureBehaviours.Wall,
            },
            new($"window_{grade.Name}", size, mesh => Wall(mesh, grade, Window))
            {
                DrawBroken = Broken,
                Behaviour = StructureBehaviours.Window,
            },
            new($"door_{grade.Name}", size, mesh => Wall(mesh, grade, Doorway))
            {
                DrawBroken = Broken,
                Leaf = new(mesh => DoorLeaf(mesh, grade), new(-Doorway.HalfWidth, 0, 0), new(0, 100, 0)),
                Behaviour = StructureBehaviours.Door,
            },
        ];

        void Broken(MeshBuilder mesh) => BrokenWall(mesh, grade);
    }

    static void Wall(MeshBuilder mesh, WallGrade grade, Opening? opening)
    {
        var height = WallHeight / grade.Courses;
        for (var course = 0; course < grade.Courses; course++)
        {
            // Testing the course's middle keeps rounding at the edges from deciding the result.
            // For a window in wattle, course 3 has its middle at 0.77 and stays whole, while
            // courses 4 to 7, from 0.99 to 1.65, are split.
            var middle = (course + 0.5f) * height;
            if (opening is not null && middle > opening.Bottom && middle < opening.Top)
            {
                grade.Course(mesh, course, -1, -opening.HalfWidth, course * height, height);
                grade.Course(mesh, course, opening.HalfWidth, 1, course * height, height);
            }
            else
                grade.Course(mesh, course, -1, 1, course * height, height);
        }
        grade.Post(mesh, -1, WallHeight);
        grade.Post(mesh, 1, WallHeight);
        if (opening is not null)
            Frame(mesh, opening, grade.Thickness + 0.06f);
    }

    static void Frame(MeshBuilder mesh, Opening opening, float depth)
    {
        var (half, bottom, top) = opening;
        var middle = (bottom + top) / 2;
        foreach (var x in (ReadOnlySpan<float>)[-half, half])
            mesh.Block(Carpentry.Plank * 0.9f, new(x, middle, 0), new(0.09f, top - bottom, depth));
        mesh.Block(Carpentry.Plank, new(0, top, 0), new(half * 2 + 0.26f, 0.1f, depth + 0.04f));
        // A doorway starts at exactly 0 and gets only jambs and lintel; the sill and bars below
        // are for windows.
        if (bottom == 0)
            return;
        mesh.Block(Carpentry.Plank, new(0, bottom, 0), new(half * 2 + 0.26f, 0.08f, depth + 0.12f));
        foreach (var x in (ReadOnlySpan<float>)[-half / 3, half / 3])
            mesh.Block(Timber.Cut, new(x, middle, 0), new(0.045f, top - bottom, 0.05f));
        mesh.Block(Timber.Cut, new(0, middle, 0), new(half * 2, 0.045f, 0.045f));
    }

    /// <summary>Stumps at both ends and debris between them, low enough to read as passable.</summary>
    static void BrokenWall(MeshBuilder mesh, WallGrade grade)
    {
        var height = WallHeight / grade.Courses;
        // Both stumps shorten with height, and the right one stops earlier. In stone, the left has
        // courses starting at 0, 0.44 and 0.88, the right only the first two. The gap at the floor
        // runs from -0.5 to 0.58.
        for (var course = 0; course * height < 1.2f; course++)
        {
            var reach = 0.5f - course * height * 0.26f;
            grade.Course(mesh, course, -1, reach - 1, course * height, height);
            if (course * height < 0.6f)
                grade.Course(mesh, course, 1.08f - reach, 1, course * height, height);
        }
        // Each post still tops its stump, which reaches at most 1.32 on the left and 0.88 on the
        // right.
        grade.Post(mesh, -1, 1.55f);
        grade.Post(mesh, 1, 0.9f);
        for (var i = 0; i < 3; i++)
            using (mesh.At(new(i * 0.3f - 0.3f, 0.06f, i * 0.3f - 0.5f), new(80, i * 47 - 35, 0), 0.55f))
                grade.Course(mesh, i, -0.8f, 0.8f, 0, height);
    }

    static void DoorLeaf(MeshBuilder mesh, WallGrade grade)
    {
        // The grade is recognised by its colour, and one that matches neither falls through to the
        // straw door. A new grade, or a changed colour in Grades, needs a look here.
        var isStone = grade.Color == Masonry;
        var boards =
            isStone ? Palette.Rust
            : grade.Color == LogColor ? Carpentry.Plank
            : Carpentry.Straw * 0.85f;
        // Smaller than the opening of 1.1 by 1.76, which leaves 0.05 free at each side and 0.06
        // above and below.
        var size = new Vector3(Doorway.HalfWidth * 2 - 0.1f, DoorHeight - 0.12f, 0.07f);
        mesh.Boards(boards, new(0, DoorHeight / 2, 0), size, Vector3.UnitX, 5);
        foreach (var y in (ReadOnlySpan<float>)[0.4f, 1.35f])
            mesh.Block(isStone ? Carpentry.Iron : Timber.Bark, new(0, y, 0), new(size.X, 0.1f, 0.12f));
        mesh.Block(isStone ? Carpentry.Steel : Timber.Bark, new(0.36f, 0.9f, 0), new(0.06f, 0.16f, 0.2f));
    }

    static void WattleCourse(MeshBuilder mesh, int course, float from, float to, float bottom, float height)
    {
        // About two segments per unit of length, so a full wall has 5 points. Beside a window the
        // length is 0.25, which rounds to 0; the minimum of 1 then gives 2 points and keeps the
        // division by count - 1 below from dividing by zero.
        var count = Math.Max((int)MathF.Round((to - from) * 2), 1) + 1;
        Span<Vector3> points = stackalloc Vector3[count];
        Span<float> radii = stackalloc float[count];
        // More than half the course height, so that neighbouring rods overlap and leave no slits.
        radii.Fill(height * 0.56f);
        for (var i = 0; i < count; i++)
            points[i] = new(
                float.Lerp(from, to, i / (count - 1f)),
                bottom + height / 2,
                (i + course) % 2 * 0.2f - 0.1f
            );
        // Flattened, so that the rods weave in front of and behind the stakes.
        using var _ = mesh.Within(Matrix4x4.CreateScale(1, 1, 0.42f));
        mesh.Color = Carpentry.Shade(Carpentry.Withy, course);
        mesh.Tube(points, radii, 4, capped: false);
    }

    static void WattlePost(MeshBuilder mesh, float x, float height)
    {
        mesh.Beam(Timber.Bark, new(x, 0, 0), new(x, height + 0.12f, 0), 0.1f);
        // Adds a stake halfway between post and centre, at 0.5 for a post at 1. It starts at 1.8,
        // above the openings' top of 1.76, so it never crosses one. Broken walls pass lower
        // heights and get none.
        if (height == WallHeight)
            mesh.Pole(Timber.Wood, new(x / 2, height - 0.4f, 0), new(x / 2, height + 0.1f, 0), 0.035f, 4);
    }

    static void LogCourse(MeshBuilder mesh, int course, float from, float to, float bottom, float height)
    {
        // Two logs per course keep the openings aligned with those of the other grades.
        for (var i = 0; i < 2; i++)
        {
            var y = bottom + height * (0.25f + i * 0.5f);
            mesh.Beam(Carpentry.Shade(LogColor, course * 2 + i), new(from, y, 0), new(to, y, 0), height * 0.31f);
        }
    }

    static void LogPost(MeshBuilder mesh, float x, float height) =>
        mesh.Beam(Timber.Bark, new(x, 0, 0), new(x, height + 0.16f, 0), 0.2f);

    static void StoneCourse(MeshBuilder mesh, int course, float from, float to, float bottom, float height)
    {
        const float BlockLength = 0.62f;
        // A recessed core, 0.28 deep against at least 0.36 for the blocks, that shows as dark
        // mortar in the joints.
        mesh.Block(
            Palette.Slate,
            new((from + to) / 2, bottom + height / 2 - 0.01f, 0),
            new(to - from - 0.02f, height, 0.28f)
        );
        // A course has at most five blocks, so steps of 5 give each its own index.
        var index = course * 5;
        // The grid starts at a fixed x, not at from, so the pattern continues across an opening;
        // odd courses shift by half a block, 0.31. Blocks outside the range are skipped but still
        // counted, which keeps the shades in place.
        for (var x = -1.24f - course % 2 * BlockLength / 2; x < to; x += BlockLength, index++)
        {
            var (left, right) = (Math.Max(x, from), Math.Min(x + BlockLength, to));
            // Drops slivers and blocks that end before from, whose width is negative. Right of a
            // window in course 3, the pieces are 0.18 and 0.07 wide, and both are kept.
            if (right - left > 0.06f)
                mesh.Block(
                    Carpentry.Shade(Masonry, index),
                    new((left + right) / 2, bottom + height / 2 + 0.015f, 0),
                    new(right - left - 0.03f, height - 0.03f, 0.36f + index % 3 * 0.025f),
                    0.97f
                );
        }
    }

    static void StonePost(MeshBuilder mesh, float x, float height)
    {
        mesh.Block(Masonry * 0.84f, new(x, height / 2, 0), new(0.52f, height, 0.52f), 0.92f);
        mesh.Block(Masonry * 1.08f, new(x, height + 0.07f, 0), new(0.56f, 0.14f, 0.56f), 0.8f);
    }

    static void WattleFloor(MeshBuilder mesh)
    {
        mesh.Block(Carpentry.Soil, new(0, -0.01f, 0), new(2, 0.06f, 2));
        var reed = Carpentry.Withy * 0.88f;
        // Four mats of 0.98 on cells of 1 leave thin seams of soil, and the strip direction
        // alternates with the index.
        foreach (var (i, (x, z)) in Carpentry.Corners(new(0.5f)).Index())
            mesh.Boards(
                reed,
                new(x, 0.025f, z),
                new(0.98f, 0.03f, 0.98f),
                i % 2 == 0 ? Vector3.UnitX : Vector3.UnitZ,
                4
            );
    }

    static void PlankFloor(MeshBuilder mesh)
    {
        mesh.Block(Timber.Bark * 0.7f, new(0, -0.01f, 0), new(2, 0.06f, 2));
        mesh.Boards(Carpentry.Plank * 0.9f, new(0, 0.025f, 0), new(1.985f, 0.04f, 2), Vector3.UnitZ, 6);
    }

    static void StoneFloor(MeshBuilder mesh)
    {
        mesh.Block(Palette.Slate, new(0, -0.01f, 0), new(2, 0.06f, 2));
        ReadOnlySpan<float> joints = [-0.2f, 0.35f, -0.45f];
        for (var row = 0; row < joints.Length; row++)
        {
            // Each row is two slabs meeting at joint, with 0.03 between them. For -0.2 the left
            // runs from -0.985 to -0.215 and the right from -0.185 to 0.985. Different joints per
            // row keep the seams from lining up.
            var (joint, z) = (joints[row], (row - 1) * 2 / 3f);
            mesh.Block(
                Carpentry.Shade(Masonry, row),
                new((joint - 1) / 2, 0.025f, z),
                new(joint + 0.97f, 0.04f, 0.635f),
                0.96f
            );
            mesh.Block(
                Carpentry.Shade(Masonry, row + 4),
                new((joint + 1) / 2, 0.025f, z),
                new(0.97f - joint, 0.04f, 0.635f),
                0.96f
            );
        }
    }

    sealed record Opening(float HalfWidth, float Bottom, float Top);

    sealed record WallGrade(
        string Name,
        int Courses,
        float Thickness,
        Color Color,
        CourseDrawer Course,
        Action<MeshBuilder, float, float> Post,
        Action<MeshBuilder> Floor
    );
}
