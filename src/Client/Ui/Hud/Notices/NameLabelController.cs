using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>
/// Keeps the names over characters off the HUD's panels and notices: moves a name aside, or hides it while the character's head is
/// behind one.
/// </summary>
public sealed class NameLabelController : ControllerBase, ILateUpdate
{
    /// <summary>Space between a name and an obstacle.</summary>
    const float Gap = 8;

    readonly List<WidgetBox> obstacles = [];
    HudObstacles hudObstacles = null!;
    BattleController battle = null!;
    Camera camera = null!;

    public void Init(BattleController battle, Camera camera, HudObstacles hudObstacles)
    {
        (this.battle, this.camera, this.hudObstacles) = (battle, camera, hudObstacles);
        CallInited();
    }

    public void LateUpdate()
    {
        if (!InitedController)
            return;
        obstacles.Clear();
        foreach (var character in battle.Characters.Values)
            if (character.CharacterContainer.TextName is { IsOn: true } name)
            {
                if (obstacles.Count == 0)
                    hudObstacles.AddShownAreas(obstacles);
                Place(name);
            }
    }

    /// <summary>Returns the area of a name's text in the interface.</summary>
    public static WidgetBox AreaOf(CustomText name, Camera camera)
    {
        var (rect, width) = (name.Rect, WidthOf(name));
        var middle = (rect.Min.X + rect.Max.X) / 2;
        return new(ToInterface(middle - width / 2, rect.Min.Y), ToInterface(middle + width / 2, rect.Max.Y));

        Vector2 ToInterface(float x, float y) =>
            name.World.Interface.FromScene(camera, rect.PointToWorld(new Vector3(x, y, 0))).AsVector2();
    }

    static float WidthOf(CustomText name) => ((ILayoutSize)name).GetSize(Axis.Horizontal).Preferred;

    void Place(CustomText name)
    {
        var area = AreaOf(name, camera);
        var scale = area.Size.X / WidthOf(name);
        if (!(scale > 0))
            return;
        var position = name.Rect.AnchoredPosition;
        area = area.Moved(new Vector2(-position.X * scale, 0));
        var shift = FindShift(area);
        name.Rect.AnchoredPosition = position with { X = shift / scale };
        name.Object.GetComponent<Group>()!.Alpha = FindObstacle(area.Moved(new Vector2(shift, 0)), gap: 0) is null
            ? 1
            : 0;
    }

    /// <summary>Returns the way to the side of the obstacle, or 0 if the name would leave the character's head.</summary>
    float FindShift(WidgetBox area)
    {
        if (FindObstacle(area, Gap) is not { } obstacle)
            return 0;
        var (right, left) = (obstacle.Max.X - area.Min.X, obstacle.Min.X - area.Max.X);
        var shift = right < -left ? right : left;
        return Math.Abs(shift) <= area.Size.X / 2 + Gap ? shift : 0;
    }

    /// <summary>Returns an obstacle that overlaps the area, with the gap around it.</summary>
    WidgetBox? FindObstacle(WidgetBox area, float gap)
    {
        foreach (var obstacle in obstacles)
        {
            var box = new WidgetBox(obstacle.Min - new Vector2(gap), obstacle.Max + new Vector2(gap));
            if (box.Overlaps(area))
                return box;
        }
        return null;
    }
}
