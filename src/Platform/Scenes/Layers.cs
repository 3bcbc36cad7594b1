namespace Emberhold.Platform.Scenes;

/// <summary>Layer table shared by rendering (camera masks) and physics (collision matrix).</summary>
public static class Layers
{
    public const int Default = 0;
    public const int Interface = 5;
    public const int Ground = 8;
    public const int Obstacle = 9;
    public const int Character = 10;

    /// <summary>A character that passes through other characters.</summary>
    public const int CharacterNonCollision = 11;

    /// <summary>Blocks line of sight, projectiles and melee hits, but not movement.</summary>
    public const int AttackCollider = 12;

    /// <summary>Loose bodies that collide with the ground but do not block characters.</summary>
    public const int Physical = 13;

    public const int Ragdoll = 14;

    /// <summary>Picked by the pointer in build mode.</summary>
    public const int BuilderCollider = 15;

    public const int ShadowCasterDynamic = 16;
    public const int ShadowReceiver = 17;
    public const int MiniMapObjects = 18;
    public const int Effects = 19;
    public const int EnemyRagdoll = 20;

    /// <summary>Quads that only their own overlay camera draws.</summary>
    public const int ScreenOverlay = 21;

    /// <summary>Blocks the player, but no other character.</summary>
    public const int PlayerObstacle = 22;

    public const int Water = 30;

    public const int All = -1;

    /// <summary>
    /// Mask of layers whose solid colliders block movement on this layer. Triggers detect all layers.
    /// </summary>
    public static int BlockingMask(int layer) =>
        layer switch
        {
            Character => Mask(Default, Obstacle, Character, PlayerObstacle),
            CharacterNonCollision => Mask(Default, Obstacle),
            Physical => Mask(Default, Ground, Obstacle, Physical),
            _ => Mask(Default, Ground, Obstacle),
        };

    static readonly Dictionary<string, int> ByName = new()
    {
        ["Default"] = Default,
        ["UI"] = Interface,
        ["Ground"] = Ground,
        ["Obstacle"] = Obstacle,
        ["Character"] = Character,
        ["CharacterNonCollision"] = CharacterNonCollision,
        ["AttackCollider"] = AttackCollider,
        ["Physical"] = Physical,
        ["Ragdoll"] = Ragdoll,
        ["EnemyRagdoll"] = EnemyRagdoll,
        ["BuilderCollider"] = BuilderCollider,
        ["ShadowCasterDynamic"] = ShadowCasterDynamic,
        ["ShadowReciever"] = ShadowReceiver,
        ["MiniMapObjects"] = MiniMapObjects,
        ["Effects"] = Effects,
        ["Water"] = Water,
    };

    /// <summary>Returns -1 for an unknown name.</summary>
    public static int Named(string name) => ByName.GetValueOrDefault(name, -1);

    public static int Mask(params ReadOnlySpan<int> layers)
    {
        var mask = 0;
        foreach (var layer in layers)
            mask |= 1 << layer;
        return mask;
    }

    /// <summary>Unknown names are ignored.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (Named(name) is var layer and >= 0)
                mask |= 1 << layer;
        return mask;
    }
}
