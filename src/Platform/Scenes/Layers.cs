namespace Emberhold.Platform.Scenes;

/// <summary>
/// The one table of layers, shared by drawing and bodies: cameras choose by them what they show, bodies whom they stop.
/// </summary>
public static class Layers
{
    public const int Default = 0;
    public const int Interface = 5;
    public const int Ground = 8;
    public const int Obstacle = 9;
    public const int Character = 10;

    /// <summary>A character that walks through others.</summary>
    public const int CharacterNonCollision = 11;

    /// <summary>Stops sight, shots and blows, and carries no character.</summary>
    public const int AttackCollider = 12;

    /// <summary>Falls on the ground and stops nobody.</summary>
    public const int Physical = 13;

    public const int Ragdoll = 14;

    /// <summary>Picked by the pointer while building.</summary>
    public const int BuilderCollider = 15;

    public const int ShadowCasterDynamic = 16;
    public const int ShadowReceiver = 17;
    public const int MiniMapObjects = 18;
    public const int Effects = 19;
    public const int EnemyRagdoll = 20;
    public const int Water = 30;

    public const int All = -1;

    /// <summary>The layers whose solid colliders stop what moves on this one. Triggers notice all layers.</summary>
    public static int ThatStop(int layer) =>
        layer switch
        {
            Character => Mask(Default, Obstacle, Character),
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

    /// <summary>-1 for a name that is no layer.</summary>
    public static int Named(string name) => ByName.GetValueOrDefault(name, -1);

    public static int Mask(params ReadOnlySpan<int> layers)
    {
        var mask = 0;
        foreach (var layer in layers)
            mask |= 1 << layer;
        return mask;
    }

    /// <summary>Of the names that are layers; none at all gives an empty mask.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (Named(name) is var layer and >= 0)
                mask |= 1 << layer;
        return mask;
    }
}
