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

    readonly LabelSpace space = new();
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
        space.Taken.Clear();
        foreach (var character in battle.Characters.Values)
            if (character.CharacterContainer.TextName is { IsOn: true } name)
            {
                if (space.Taken.Count == 0)
                    hudObstacles.AddShownAreas(space.Taken);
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
        // To the side, as long as the name stays over the character's head.
        var size = area.Size + new Vector2(2 * Gap);
        var (wanted, room) = (
            WidgetBox.Around(area.Center, size),
            WidgetBox.Around(area.Center, size with { X = 2 * size.X })
        );
        var shift = space.FindNearest(wanted, room, upwardCost: 1, downwardCost: 1).Min.X - wanted.Min.X;
        name.Rect.AnchoredPosition = position with { X = shift / scale };
        name.Object.GetComponent<Group>()!.Alpha = space.IsFree(area.Moved(new Vector2(shift, 0))) ? 1 : 0;
    }
}
