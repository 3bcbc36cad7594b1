using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Makes the quest list transparent while an animal, an enemy, the marked goal or its arrow is behind it.</summary>
public sealed class QuestListFade : ControllerBase, ILateUpdate
{
    const float FadedAlpha = 0.25f;

    /// <summary>Change of the alpha per second.</summary>
    const float Speed = 3;

    BattleController battle = null!;
    Camera camera = null!;

    public required Group Group { get; init; }

    public void Init(BattleController battleController, Camera mainCamera)
    {
        (battle, camera) = (battleController, mainCamera);
        CallInited();
    }

    public void LateUpdate()
    {
        if (InitedController && Object.ActiveInHierarchy)
            Group.Alpha = Group.Alpha.MoveTowards(HidesSomething() ? FadedAlpha : 1, Speed * World.Time.Delta);
    }

    bool HidesSomething()
    {
        var guidance = battle.QuestAssistView;
        if (guidance.MarkedPoint is { } goal && (Covers(goal) || Covers(guidance.TargetMarker.Transform.Position)))
            return true;
        foreach (var (character, view) in battle.Characters)
            if (
                character is { IsDead: false, Attitude: not Attitude.Friendly }
                && character != battle.Character
                && Covers(view.Transform.Position + Vector3.UnitY / 2)
            )
                return true;
        return false;
    }

    bool Covers(Vector3 point)
    {
        var position = World.Interface.FromScene(camera, point).AsVector2();
        foreach (var entry in Object.Children)
            if (entry.Active && WidgetBox.Of(entry.Rect).Overlaps(new WidgetBox(position, position)))
                return true;
        return false;
    }
}
