/*
 * Builds viewing stages that differ in their cast, a function that creates the figures. Build runs
 * the cast to the end, lays the figures out in centred rows and adds ground, sun and a camera
 * fitted to the spacing. Simple casts dress or load bodies directly, while Poses, Aiming and Bench
 * go through Actors, which sets up a game with item pools and live previews. Repeat replays an act
 * every two seconds so that one-shot clips stay visible. A cast decides only the order and facing
 * of its figures, since Build overwrites their positions.
 */
using System.Numerics;
using Emberhold.Art.Actors.Equipment;
using Emberhold.Art.Parts;
using Emberhold.Art.Stages;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Client.Unused;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Rows of characters on a meadow, for checking looks and clips.</summary>
sealed class FigureStage(string name, int columns, Func<World, IEnumerable<SceneObject>> cast) : Stage
{
    /// <summary>
    /// The emotion number that Use passes along when the item is a guitar.
    /// </summary>
    const int StrumEmotion = 5;

    /// <summary>
    /// Distance between neighbours in a row. Row depth and the camera's field of view are derived
    /// from it, so closer figures are also shown larger.
    /// </summary>
    float Spacing { get; init; } = 1.5f;

    /// <summary>The height that the camera looks at.</summary>
    float Height { get; init; } = 0.8f;

    /// <summary>
    /// With the default spacing of 1.5 the rows stand 3.15 apart.
    /// </summary>
    float RowDepth => Spacing * 2.1f;

    /// <summary>
    /// The column count has to suit the order in which the cast returns its figures. Creatures, for
    /// example, returns seven attackers and then seven at rest, so seven columns put each group in
    /// its own row.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        new FigureStage("wardrobe", 7, Wardrobe),
        new FigureStage("wardrobe_moving", 7, WardrobeMoving),
        new FigureStage("haircuts", 5, Haircuts) { Spacing = 0.5f, Height = 1.55f },
        new FigureStage("poses", 9, Poses),
        new FigureStage("aiming", 5, Aiming) { Spacing = 1.8f },
        new FigureStage("animator_bench", 1, Bench) { Spacing = 5 },
        new FigureStage("creatures", 7, Creatures) { Spacing = 2.4f },
        new FigureStage("hounds", 4, Hounds) { Spacing = 1.2f },
        new FigureStage("ragdoll_setup", 2, RagdollSetup) { Spacing = 4 },
    ];

    public override string Name => name;

    public override void Build(World world)
    {
        Meadow.Build(world.Scene.Create("ground"), worn: 1);
        // The casts are mostly lazy iterators. The list runs them to the end, because the number
        // of rows must be known before the first figure can be placed.
        var figures = cast(world).ToList();
        // Rounds up, so a partly filled last row counts: 14 figures in 7 columns give 2 rows, 15
        // give 3.
        var rows = (figures.Count + columns - 1) / columns;
        foreach (var (index, figure) in figures.Index())
        {
            var (row, column) = Math.DivRem(index, columns);
            // Centres the grid on x = 0 and z = -3, the point the camera looks at. With 7 columns,
            // 2 rows and a spacing of 1.5, the first figure lands at x = -4.5 and z = -4.575. Row
            // 0 is nearest to the camera, which stands at z = -24.
            figure.Transform.Position = new Vector3(
                (column - (columns - 1) / 2f) * Spacing,
                0,
                (row - (rows - 1) / 2f) * RowDepth - 3
            );
        }
        var sun = world.Scene.Create("sun");
        sun.Transform.LocalAngles = new Vector3(42, 28, 0);
        sun.AddComponent(new SunLight());
        var camera = world.Scene.Create("camera");
        camera.Transform.Position = new Vector3(0, Height + 12.2f, -24);
        camera.Transform.LookAt(new Vector3(0, Height, -3));
        // The angle grows with the width of a row: 7 columns at 1.5 give 15.75 degrees, and 5
        // columns at 0.5 give 3.75.
        camera.AddComponent(new Camera { FieldOfView = 1.5f * Spacing * columns });
    }

    /// <summary>One row at rest and one attacking.</summary>
    static IEnumerable<SceneObject> Creatures(World world)
    {
        string[] names = ["thief", "hound", "boar", "puffball", "spitcap", "powder_keg", "mother_stump"];
        // Attackers come first and so fill the front row.
        foreach (var attacks in (bool[])[true, false])
        foreach (var name in names)
        {
            var figure = world.Assets.Find<Template>($"Characters/{name}")!.Create(world.Scene.Create(name));
            figure.Transform.Yaw = attacks ? 130 : 205;
            var animator = figure.GetComponent<Animator>()!;
            if (attacks)
                animator.StartRoutine(Repeat(() => Strike(animator)));
            yield return figure;
        }

        // The speed is set before the triggers, so the attack starts with it. The attack trigger
        // picks the action and ActionProcess is raised along with it.
        static void Strike(Animator animator)
        {
            animator.SetFloat(CharacterParameters.ActionSpeed, 1);
            animator.SetTrigger(CharacterParameters.ActionAttackMeleeFists);
            animator.SetTrigger(CharacterParameters.ActionProcess);
        }
    }

    /// <summary>Both breeds, grown in front and young behind.</summary>
    static IEnumerable<SceneObject> Hounds(World world)
    {
        for (var index = 0; index < 8; index++)
        {
            // Breeds alternate, and indexes from 4 up are young, which makes the second row of
            // four. The third value changes every two animals and the last runs from 0 to 3, so
            // index 6 gives a young hound with 1 and 2.
            var look = new PetLook(index % 2 == 0 ? "hound" : "spitz", index >= 4, index / 2 % 2, index % 4);
            var hound = Pets.Hounds.BuildAnimal(look);
            hound.Transform.Yaw = index % 4 < 2 ? 150 : 215;
            hound.MoveTo(world.Scene);
            yield return hound;
        }
    }

    /// <summary>Tab throws the human as a ragdoll, and Space severs the boss's boughs.</summary>
    static IEnumerable<SceneObject> RagdollSetup(World world)
    {
        // The box is 1 thick and centred at -0.5, so its top lies at y = 0, where the bodies can
        // land.
        world
            .Scene.Create("floor")
            .AddComponent(new BoxCollider { Center = new Vector3(0, -0.5f, 0), Size = new Vector3(40, 1, 40) });
        var human = AllCharacters.Survivor.BuildAnimated<CharacterContainer>();
        AllCharacters.Dress(human.Object, new CharacterGenerationData(0, 0, 0, 0, -1, ClothesSlots.Naked));
        human.AnimatorController.Ragdoll.Bones.AddRange(Ragdoll.Add(human.Object, Ragdoll.Human));
        var setup = human.Object.AddComponent<CutRagdollSetup>();
        // Pairs bones and forces by position and stops at the shorter list. Dividing by the root
        // of the mass pushes heavy bones harder in total but accelerates them less: a mass of 4
        // gets (0, 1, -2).
        foreach (var (bone, force) in human.AnimatorController.Ragdoll.Bones.Zip(setup.RagdollForces))
            force.Force = new Vector3(0, 2, -4) / MathF.Sqrt(bone.Mass);
        var boss = MotherStump.BuildView();
        var view = boss.GetComponent<CharacterController>()!;
        // The boss is only looked at here and this stage creates no game, so its controller is
        // switched off and both map icons are hidden.
        view.Enabled = false;
        view.CharacterContainer.MiniMapIconLive!.Active = view.CharacterContainer.MiniMapIconLoot!.Active = false;
        boss.AddComponent<CutRagdollSetup>();
        foreach (var figure in (SceneObject[])[human.Object, boss])
        {
            figure.Transform.Yaw = 130;
            figure.MoveTo(world.Scene);
            yield return figure;
        }
    }

    /// <summary>
    /// Returns seven outfits for gender 0, then the same seven for gender 1. WardrobeMoving relies
    /// on this order and on the count of seven.
    /// </summary>
    static IEnumerable<SceneObject> Wardrobe(World world)
    {
        ClothesSlots[] outfits =
        [
            ClothesSlots.Naked,
            ClothesSlots.Naked,
            new(1, -1, 1, 1, 1, 1, Hands: 0),
            new(2, -1, 2, 2, 2, 2, Hands: 1),
            new(0, -1, 3, 0, 2, 0),
            new(3, -1, 4, 2, 2, -1),
            new(4, -1, 5, 0, 1, 1),
        ];
        for (var gender = 0; gender < 2; gender++)
            foreach (var (index, outfit) in outfits.Index())
            {
                // The remainders keep each value in its range while the figures vary. The offset
                // of 3 per gender makes the two figures of one column differ: index 4 gives 4 and
                // 4 for gender 0, but 1 and 2 for gender 1. The fifth value runs from -1 to 2.
                var look = new CharacterGenerationData(
                    gender,
                    index % 5,
                    (index + gender * 3) % 6,
                    (index + gender * 3) % 5,
                    index % 4 - 1,
                    outfit
                );
                var figure = AllCharacters.Dress(AllCharacters.Survivor.Build(), look);
                // A yaw near 180 faces the camera. Two figures are turned to 40 so that their
                // clothes can be seen from behind.
                figure.Transform.Yaw = index is 2 or 3 && gender == 1 ? 40 : 195;
                figure.MoveTo(world.Scene);
                yield return figure;
            }
    }

    /// <summary>Men with their beards in front of women.</summary>
    static IEnumerable<SceneObject> Haircuts(World world)
    {
        for (var index = 0; index < 10; index++)
        {
            // Five of gender 0 come first and fill the front row of five columns.
            var look = new CharacterGenerationData(
                index / 5,
                index % 5,
                index * 2 % 6,
                index % 5,
                index % 4 - 1,
                ClothesSlots.Naked
            );
            var figure = AllCharacters.Dress(AllCharacters.Survivor.Build(), look);
            // Fans the row out from 160 to 208 degrees in steps of 12, showing the hair from
            // slightly different sides.
            figure.Transform.Yaw = 160 + index % 5 * 12;
            figure.MoveTo(world.Scene);
            yield return figure;
        }
    }

    /// <summary>Men run, women sneak.</summary>
    static IEnumerable<SceneObject> WardrobeMoving(World world)
    {
        foreach (var (index, figure) in Wardrobe(world).Index())
        {
            var animator = figure.GetComponent<Animator>()!;
            animator.SetFloat(CharacterParameters.MoveSpeed, 1);
            // Index 7 is the first figure of gender 1. This number must follow the count of
            // outfits in Wardrobe.
            if (index >= 7)
                animator.SetInt(CharacterParameters.MoveMode, (int)WeaponMovementAnimation.SneakFree);
            // Replaces the facing from Wardrobe and alternates it, so that the strides are seen
            // from both sides.
            figure.Transform.Yaw = index % 2 == 0 ? 230 : 130;
            yield return figure;
        }
    }

    /// <summary>
    /// Gives every act an actor of its own: body actions first, then emotions 0 to 7, then one
    /// actor for each held item.
    /// </summary>
    static IEnumerable<SceneObject> Poses(World world)
    {
        List<Action<CharacterAnimatorController>> acts =
        [
            static actor => actor.Attack(1),
            static actor => actor.GatherHands(),
            static actor => actor.SetColdMode(true),
            static actor => actor.SetSneakMode(true),
            static actor => actor.TakeShower(),
            static actor => actor.Piss(),
            .. Enumerable
                .Range(0, 8)
                .Select(static index => (Action<CharacterAnimatorController>)(actor => actor.ShowEmotion(index))),
            .. HeldItems.List.Select(static item => (Action<CharacterAnimatorController>)(actor => Use(actor, item))),
        ];
        return Actors(world, acts);
    }

    /// <summary>Throws of rising range, a seated rider aiming around, the shovel and the sample equipment.</summary>
    static IEnumerable<SceneObject> Aiming(World world) =>
        Actors(
            world,
            [
                static actor => WindUp(actor, distance: 0, turning: 0),
                static actor => WindUp(actor, distance: 0.5f, turning: 1),
                static actor => WindUp(actor, distance: 1, turning: 0),
                static actor => Ride(actor, aimAngle: -90),
                static actor => Ride(actor, aimAngle: 60),
                static actor => actor.DigOut(),
                .. SampleItems.List.Select(static item =>
                    (Action<CharacterAnimatorController>)(
                        actor =>
                        {
                            // The item has to be in the hands before its effects can be played.
                            Use(actor, item);
                            actor.Hands.PlayWeaponSfx(0, null, blankShot: true);
                        }
                    )
                ),
            ]
        );

    /// <summary>
    /// The distance runs from 0 to 1 and is applied with full layer weight, after the wind-up has
    /// begun.
    /// </summary>
    static void WindUp(CharacterAnimatorController actor, float distance, float turning)
    {
        actor.PrepareToThrowItem();
        actor.SetThrowDistance(distance, layerWeight: 1);
        actor.SetRotationParameter(turning);
    }

    /// <summary>
    /// The rider's machine is assigned before sitting down, so that it is in place when SitOnBike
    /// is set. The weapon is taken in hand before its aiming weight and angle, in degrees, are set.
    /// </summary>
    static void Ride(CharacterAnimatorController actor, float aimAngle)
    {
        actor.CharacterContainer.BikeAnimatorController = HumanMachines.Rider;
        actor.SitOnBike = true;
        actor.Hands.SetWeapon("signal_pistol", null, null, isUi: false, updateActionStance: true);
        actor.SetBikeWeaponAimingWeight(1);
        actor.SetAimAngle(aimAngle);
    }

    /// <summary>A survivor that is controlled by the keys of <see cref="CharacterAnimatorControllerTest"/>.</summary>
    static IEnumerable<SceneObject> Bench(World world)
    {
        // The empty act leaves the actor idle, so the keys alone decide what it does. Single also
        // runs the iterator, without which nothing would be created. It returns the parent object,
        // hence the search in its children.
        var figure = Actors(world, [static _ => { }]).Single();
        var actor = figure.GetComponentInChildren<CharacterAnimatorController>()!;
        actor.Ragdoll.Bones.AddRange(Ragdoll.Add(actor.Object, Ragdoll.Human));
        // Must follow the line that fills the bone list.
        actor.Ragdoll.Init();
        BuildingPlan.AddTo(actor.CharacterContainer);
        figure.AddComponent(new CharacterAnimatorControllerTest(actor));
        world.Scene.Create("floor").AddSolidBox(new Vector3(20, 1, 20), -Vector3.UnitY).Object.Layer = Layers.Ground;
        return [figure];
    }

    /// <summary>
    /// Creates one game and one set of pools for the whole cast, then a preview for each act. As an
    /// iterator it does nothing until it is enumerated.
    /// </summary>
    static IEnumerable<SceneObject> Actors(World world, List<Action<CharacterAnimatorController>> acts)
    {
        var game = PlayStage.CreateGame(world);
        var pools = world
            .Scene.Create("pools")
            .AddComponent(
                new ObjectsCacheItem { Cache = [.. HeldItems.CreatePools(HeldItems.List.Concat(SampleItems.List))] }
            );
        // The pools are filled and registered before the first preview exists, so that acts can
        // ask for any held or sample item by its id.
        pools.FillScreenPool();
        game.CacheManager.Add(CacheType.Object, pools);
        foreach (var act in acts)
        {
            var preview = new CharacterPreview(0, world.Scene.Create("actor"), game);
            preview.GenerateBody(new CharacterGenerationData(0, 0, 0, 0, -1, ClothesSlots.Naked));
            // The container is there only after GenerateBody.
            var actor = preview.Container!.AnimatorController;
            actor.Transform.Yaw = 125;
            // Each routine captures its own act and actor, so the actors do not influence each
            // other's timing.
            actor.StartRoutine(Repeat(() => act(actor)));
            // Returns the preview's root. Build moves that root, while the yaw above turns the
            // body inside it.
            yield return actor.Object.Parent!;
        }
    }

    /// <summary>
    /// An item without Work is wielded and attacks; one with Work is held as a tool and gathers. A
    /// guitar also starts its strumming emotion before gathering.
    /// </summary>
    static void Use(CharacterAnimatorController actor, HeldItem item)
    {
        if (item.Work is null)
        {
            actor.Hands.SetWeapon(item.Id, null, null, isUi: false, updateActionStance: false);
            actor.EnableTrail();
            actor.Attack(0);
        }
        else
        {
            actor.SetTool(item.Id);
            if (item.Work == ToolWorkAnimation.Guitar)
                actor.StartAction(CharacterParameters.ActionEmotion, StrumEmotion);
            actor.Gather();
        }
    }

    /// <summary>
    /// Acts at once, then again every 2 seconds. It never ends by itself, so it lasts as long as
    /// the component that runs it keeps the routine.
    /// </summary>
    static System.Collections.IEnumerator Repeat(Action act)
    {
        while (true)
        {
            act();
            yield return Wait.Seconds(2);
        }
    }
}
