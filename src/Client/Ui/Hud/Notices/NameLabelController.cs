using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>
/// Keeps the names over characters off the HUD's panels: moves a name aside, or hides it while the character's head is behind the
/// panel.
/// </summary>
public sealed class NameLabelController : ControllerBase, ILateUpdate
{
    /// <summary>Space between a name and a panel.</summary>
    const float Gap = 8;

    SceneObject[] panels = [];
    BattleController battle = null!;
    Camera camera = null!;

    public void Init(BattleController battleController, Camera mainCamera, SceneObject[] hudPanels)
    {
        (battle, camera, panels) = (battleController, mainCamera, hudPanels);
        CallInited();
    }

    public void LateUpdate()
    {
        if (!InitedController)
            return;
        foreach (var character in battle.Characters.Values)
            if (character.CharacterContainer.TextName is { IsOn: true } name)
                Place(name);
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
        name.Object.GetComponent<Group>()!.Alpha = FindPanel(area.Moved(new Vector2(shift, 0)), gap: 0) is null ? 1 : 0;
    }

    /// <summary>Returns the way to the side of the panel, or 0 if the name would leave the character's head.</summary>
    float FindShift(WidgetBox area)
    {
        if (FindPanel(area, Gap) is not { } panel)
            return 0;
        var (right, left) = (panel.Max.X - area.Min.X, panel.Min.X - area.Max.X);
        var shift = right < -left ? right : left;
        return Math.Abs(shift) <= area.Size.X / 2 + Gap ? shift : 0;
    }

    /// <summary>Returns the area of a panel that overlaps another area, with the gap around it.</summary>
    WidgetBox? FindPanel(WidgetBox area, float gap)
    {
        foreach (var panel in panels)
            if (panel.ActiveInHierarchy)
            {
                var box = WidgetBox.Of(panel.Rect);
                box = new(box.Min - new Vector2(gap), box.Max + new Vector2(gap));
                if (box.Overlaps(area))
                    return box;
            }
        return null;
    }
}
