using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Actors;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Minimap;

/// <summary>Renders the minimap layer from above the player into the texture that the HUD's radar shows.</summary>
public sealed class MiniMapRenderer : ControllerBase, ILateUpdate
{
    /// <summary>Width of the ring around the playable area, in metres.</summary>
    const float ExitZoneWidth = 50;

    const float ZoneDepth = 5;

    /// <summary>Metres between the map's rim and an icon that is pinned to it.</summary>
    const float RimInset = 4;

    /// <summary>The fading ring, then the playable area.</summary>
    static readonly int[] ZoneTriangles =
    [
        0,
        4,
        1,
        4,
        5,
        1,
        5,
        7,
        3,
        5,
        3,
        1,
        6,
        2,
        7,
        2,
        3,
        7,
        0,
        2,
        6,
        0,
        6,
        4,
        8,
        10,
        9,
        10,
        11,
        9,
    ];

    UiFrameModelView frameMode = null!;
    Transform character = null!;
    SceneObject? zone;

    public Camera Camera { get; set; } = null!;

    /// <summary>Set by <see cref="SetupRenderer"/>.</summary>
    public Image? RadarRenderer { get; private set; }

    public Transform CameraStand { get; set; } = null!;

    /// <summary>Half the width of the mapped area, in metres.</summary>
    public float Radius { get; set; } = 30;

    public int RenderTextureResolution { get; set; } = 256;

    public Color ExitZoneInnerColor { get; set; } = new(0, 1, 0, 0.65f);

    public Color ExitZoneOuterColor { get; set; } = Color.Clear;

    public Color GameZoneColor { get; set; } = new(0.6f, 0.6f, 0.4f, 0.65f);

    /// <summary>When false, the map is centred on <see cref="FollowPosition"/>.</summary>
    public bool FollowCharacter { get; set; } = true;

    public Vector3 FollowPosition { get; set; }

    /// <summary>The location's characters. The icon of a dropped bag among them stays on the map at any distance.</summary>
    public Dictionary<CharacterModel, CharacterController>.ValueCollection? Characters { get; set; }

    public void Init(GameManager manager, Transform character, LocationDescription size, Transform location)
    {
        if (InitedController)
            return;
        (frameMode, this.character) = (manager.ModelView.UiFrameModelView, character);
        CreateExitZone(location, new Vector2(size.XRange, size.ZRange) / 2);
        CallInited();
    }

    public void SetupRenderer(Image radar)
    {
        RadarRenderer = radar;
        radar.Texture = Camera.Target = new RenderTexture(
            "minimap",
            RenderTextureResolution,
            RenderTextureResolution,
            4
        );
    }

    public void LateUpdate()
    {
        if (!InitedController)
            return;
        Camera.Enabled = frameMode.DrawAll && RadarRenderer is { IsOn: true };
        Camera.OrthographicSize = Radius;
        if (!FollowCharacter)
            CameraStand.Position = FollowPosition;
        else if (character.Object.Exists())
            CameraStand.Position = character.Position;
        if (Characters is not null)
            foreach (var view in Characters)
                if (view.CharacterContainer.MiniMapIconTombstone is { Active: true } tombstone)
                    PinToRim(tombstone.Transform, view.Transform.Position);
    }

    protected override void OnDispose()
    {
        if (zone.Exists())
            zone.Destroy();
        RadarRenderer?.Texture = null;
        Camera.Enabled = false;
        Camera.Target?.Release();
        (zone, RadarRenderer, Camera.Target, Characters) = (null, null, null, null);
    }

    /// <summary>Moves an icon to its owner's position, or to the rim in that direction if the owner is out of range.</summary>
    void PinToRim(Transform icon, Vector3 owner)
    {
        var offset = (owner - CameraStand.Position).OnGround();
        var excess = Math.Max(0, offset.Length() - (Radius - RimInset));
        icon.Position = owner - offset.Normalized() * excess;
    }

    void CreateExitZone(Transform location, Vector2 halfSize)
    {
        var (positions, colors) = (new List<Vector3>(), new List<Color>());
        AddCorners(halfSize + new Vector2(ExitZoneWidth), ExitZoneOuterColor);
        AddCorners(halfSize, ExitZoneInnerColor);
        // The playable area has its own vertices, so its colour does not blend into the ring.
        AddCorners(halfSize, GameZoneColor);
        var mesh = new Mesh("zone");
        mesh.SetPositions([.. positions]);
        mesh.SetColors([.. colors]);
        mesh.SetTriangles(ZoneTriangles);
        mesh.RecalculateBounds();

        zone = new SceneObject("zone", location.Object) { Layer = Layers.MiniMapObjects };
        zone.Transform.LocalPosition = new Vector3(0, -ZoneDepth, 0);
        var material = new Material("unlit", "minimap zone") { Blend = Blend.Transparent };
        zone.AddComponent(
            new MeshRenderer(mesh, material)
            {
                CastsShadow = false,
                ReceivesShadow = false,
                Order = -1,
            }
        );

        void AddCorners(Vector2 half, Color color)
        {
            for (var i = 0; i < 4; i++)
            {
                positions.Add(new Vector3(i % 2 == 0 ? -half.X : half.X, 0, i < 2 ? -half.Y : half.Y));
                colors.Add(color);
            }
        }
    }
}
