/*
 * Marks map locations with requirement-driven icons and with a tutorial hint. The overlay builds
 * one image per described icon, lets an observer of the icon's requirement switch it on and off,
 * and turns the whole canvas to the camera after the frame's updates. Init must come before
 * SetIcons, because the observers need the player. The tutorial record checks its requirement only
 * when Show is called, so it doesn't follow later changes.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>Icons over a map point, each shown while its requirement holds. Sits on a world canvas of 100 units per map unit.</summary>
public sealed class GlobalMapPointWorldIconsOverlay : Component, ILateUpdate
{
    public const float UnitsPerMapUnit = 100;

    /// <summary>
    /// Holds the undo steps of the current icons: destroying each image and detaching its observer.
    /// </summary>
    readonly Cleanup icons = new();
    IEntity player = null!;
    Camera? camera;

    public bool BillboardToCamera { get; init; } = true;

    public bool BillboardYawOnly { get; init; }

    public void Init(IEntity owner, Camera mapCamera) => (player, camera) = (owner, mapCamera);

    /// <summary>
    /// Replaces the current icons. Entries without a sprite are dropped, and the rest are created
    /// in ascending Order, which also sets their sibling order.
    /// </summary>
    public void SetIcons(IEnumerable<GlobalMapLocationIconsOverlayViewDescription> descriptions)
    {
        Clear();
        foreach (
            var (index, icon) in descriptions
                .Where(icon => icon.SpriteElement.Sprite != "")
                .OrderBy(icon => icon.SpriteElement.Order)
                .Index()
        )
        {
            var (image, placement) = (
                SceneObject.Rectangle($"icon_overlay_{index}", Object),
                icon.SpriteElement.Transform2d
            );
            image.AddComponent(
                new Image
                {
                    Sprite = World.Assets.Find<Sprite>(icon.SpriteElement.Sprite),
                    PreservesAspect = true,
                    IsPointerTarget = false,
                }
            );
            (image.Rect.Size, image.Rect.AnchoredPosition) = (
                placement.Scale * UnitsPerMapUnit,
                placement.Position * UnitsPerMapUnit
            );
            // Placement is given in map units and scaled to canvas units above, so a scale of 0.5
            // becomes 50; the rotation is in degrees about Z.
            image.Rect.LocalAngles = new Vector3(0, 0, placement.RotationDeg);
            icons.Add(image.Destroy);

            var observer = icon.Requirement.Observe(player);
            // Checks again instead of assuming true, so the icon shows what the requirement says
            // at that moment.
            observer.Completed += _ => image.Active = observer.Check();
            observer.Incompleted += _ => image.Active = false;
            observer.Attach();
            icons.Add(observer.Detach);
            // Sets the starting state, which must not depend on whether attaching raised an event.
            image.Active = observer.Check();
        }
    }

    public void Clear() => icons.Dispose();

    public void LateUpdate()
    {
        // Does nothing before Init has supplied a camera or while there are no icons to turn.
        if (BillboardToCamera && camera is not null && Object.Children.Count > 0)
            Transform.Rotation = BillboardYawOnly ? Angles.FromYaw(camera.Transform.Yaw) : camera.Transform.Rotation;
    }

    protected override void OnDestroyed() => Clear();
}

/// <summary>The glow and note with which the tutorial points at a location.</summary>
public sealed record TutorialPointContainer(SceneObject NotifyGo, TermText NotifyLabel, SceneObject GlowGo)
{
    /// <summary>Shows them if the content view's "requirement_id" holds now.</summary>
    public void Show(Player player, string contentId)
    {
        var content = player.References.ContentViews[contentId];
        NotifyLabel.Term = content.Description;
        NotifyGo.Active = GlowGo.Active = player
            .References.Requirements[content.ParamsNode.GetString("requirement_id")]
            .Check(player);
    }
}
