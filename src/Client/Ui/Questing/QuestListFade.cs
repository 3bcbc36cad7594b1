using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>
/// Makes each line of the quest list transparent while an attacker or the player's prey is behind it. A new line stays readable.
/// </summary>
public sealed class QuestListFade : ControllerBase, ILateUpdate
{
    const float FadedAlpha = 0.25f;

    /// <summary>Change of the alpha per second.</summary>
    const float Speed = 3;

    readonly LabelSpace space = new();
    BattleController battle = null!;
    Camera camera = null!;

    public void Init(BattleController battleController, Camera mainCamera)
    {
        (battle, camera) = (battleController, mainCamera);
        CallInited();
    }

    public void LateUpdate()
    {
        if (!InitedController || !Object.ActiveInHierarchy)
            return;
        FindFighters();
        foreach (var line in Object.Children)
            if (line.Active && line.GetComponent<Group>() is { } group)
                group.Alpha = group.Alpha.MoveTowards(Fades(line) ? FadedAlpha : 1, Speed * World.Time.Delta);
    }

    void FindFighters()
    {
        space.Taken.Clear();
        foreach (var (character, view) in battle.Characters)
            if (character is { IsDead: false, Attitude: not Attitude.Friendly } && IsInFight(character))
            {
                var point = World.Interface.FromScene(camera, view.Transform.Position + Vector3.UnitY / 2).AsVector2();
                space.Taken.Add(new WidgetBox(point, point));
            }
    }

    /// <summary>Checks whether a character attacks, or is the player's prey.</summary>
    bool IsInFight(CharacterModel character)
    {
        var player = battle.Character;
        return character != player
            && (
                character.IsAttacking
                || character.LastHitCharacter == player
                || (player.EnemyTarget.Item == character && player.States[StateIds.AttackPressed].Activated)
            );
    }

    bool Fades(SceneObject line) =>
        line.GetComponent<QuestListItemController>() is not { IsNew: true } && !space.IsFree(WidgetBox.Of(line.Rect));
}
