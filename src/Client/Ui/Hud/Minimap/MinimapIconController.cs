using System.Numerics;
using Emberhold.Client.Common.Tweens;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Minimap;

/// <summary>Stacking order of minimap icons, topmost first.</summary>
public enum MinimapDepthLayer
{
    Tombstone,
    Enemy,
    Player,
    User,
    Corpse,
    Workbench,
    Wall,
    Foundation,
    Resources,
}

/// <summary>Keeps an object's minimap icon at the depth of its layer and, optionally, at a fixed angle.</summary>
public sealed class MinimapIconController : Component, IStart
{
    /// <summary>Enemy icons overlap often, so up to this many get distinct depths.</summary>
    const int EnemySlots = 50;

    [ThreadStatic]
    static Queue<int>? freeSlots;

    [ThreadStatic]
    static int busySlots;

    int slot = -1;
    bool isInited;
    bool isTurning;

    /// <summary>The object that draws the icon.</summary>
    public SceneObject SceneObject { get; set; } = null!;

    public MeshRenderer MeshFilter { get; set; } = null!;

    public bool AutoInit { get; set; } = true;

    /// <summary>Restores the fixed angle every frame; for icons on objects that turn.</summary>
    public bool AutoUpdate { get; set; }

    public bool FixedAngle { get; set; } = true;

    /// <summary>World yaw in degrees.</summary>
    public float Angle { get; set; } = 45;

    /// <summary>0 keeps the transform's scale.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Keeps the transform's height.</summary>
    public bool FixedDepth { get; set; }

    public MinimapDepthLayer DepthLayer { get; set; } = MinimapDepthLayer.Enemy;

    public float AddDepth { get; set; }

    /// <summary>Depth between two enemy slots.</summary>
    public float InLayerShift { get; set; } = 0.02f;

    public void Start()
    {
        if (AutoInit)
            Init();
    }

    public void Init()
    {
        isInited = true;
        SceneObject.Active = true;
        if (MathF.Abs(Scale) > 1e-6f)
            Transform.LocalScale = new Vector3(Scale);
        if (IsOn)
            Arrange();
    }

    /// <summary>Frees the icon's enemy slot.</summary>
    public void ResetLayerOrder()
    {
        if (slot < 0)
            return;
        (freeSlots ??= []).Enqueue(slot);
        slot = -1;
        busySlots--;
    }

    protected override void OnEnabled()
    {
        if (isInited)
            Arrange();
    }

    protected override void OnDisabled()
    {
        ResetLayerOrder();
        if (isTurning)
            TweeAnimationManager.OnAfterUpdate -= FixAngle;
        isTurning = false;
    }

    void Arrange()
    {
        if (!FixedDepth)
        {
            ResetLayerOrder();
            if (DepthLayer == MinimapDepthLayer.Enemy)
            {
                slot = freeSlots?.TryDequeue(out var freed) == true ? freed : busySlots % EnemySlots;
                busySlots++;
            }
            var depth = InLayerShift * Math.Max(slot, 0) + AddDepth + (int)DepthLayer;
            // In metres, or a large tree would sink below a small one.
            var parentScale = Object.Parent?.Transform.WorldScale.Y is > 0 and var scale ? scale : 1;
            Transform.LocalPosition = Transform.LocalPosition with { Y = -depth / parentScale };
        }
        if (!FixedAngle)
            return;
        FixAngle();
        if (AutoUpdate && !isTurning)
        {
            isTurning = true;
            TweeAnimationManager.OnAfterUpdate += FixAngle;
        }
    }

    void FixAngle() => Transform.Yaw = Angle;
}
