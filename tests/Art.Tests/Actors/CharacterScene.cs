using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Art.Tests.Actors;

/// <summary>Shortcuts for arranging characters in the real play scene.</summary>
static class CharacterScene
{
    /// <summary>Spawns an NPC near the player and waits until its view is placed.</summary>
    public static CharacterController Spawn(this PlayFixture play, string avatarId, float distance = 2)
    {
        var battle = play.Battle;
        var position = battle.Character.Position + battle.Character.Forward * distance;
        var model = battle.Location.SpawnNpcModel(avatarId, position, 0, play.Game.Player!, initPosition: true)!;
        // The tests direct the character themselves.
        model.SetBehaviour(battle.Character.Behaviour.Description);
        model.SetPosition(position, sendEvent: true, strictConfirm: true);
        play.Run(0.1);
        return battle.Characters[model];
    }

    /// <summary>Gives the character an item and moves it into an equipment cell.</summary>
    public static IInventoryStack Wear(this CharacterModel character, string itemId)
    {
        var stack = character.Context.References.InventoryStacks[itemId].CreateStack();
        var slot = character.TaggedEquip.Values.First(cell => cell.Check(stack));
        slot.Add(stack);
        return slot.Stack!;
    }

    /// <summary>Takes one point of damage from the attacker's weapon.</summary>
    public static void TakeHit(this CharacterModel character, CharacterModel attacker) =>
        character.Harm(
            1,
            CharacterDamageHit.FromCharacter(
                attacker,
                attacker,
                DamageDeliveryKind.Weapon,
                attacker.Weapon.Id,
                attacker.Position,
                attacker.Weapon,
                0
            )
        );

    public static double Health(this CharacterModel character) => character.Stats["health"].GetAmount();

    public static bool IsInAction(this CharacterController view) =>
        view.AnimatorController.Animator.HasTag(CharacterParameters.ActionIdle) || view.IsWorking();

    public static bool IsWorking(this CharacterController view) =>
        view.AnimatorController.Animator.HasTag(CharacterParameters.ActionProcess);

    /// <summary>The names of the items that are visible in a character's hands.</summary>
    public static string Holding(this CharacterController view) =>
        string.Join(
            ", ",
            view.Object.GetComponentsInChildren<WeaponContainer>()
                .Where(item => item.WeaponObject.Active)
                .Select(item => item.Object.Name)
        );
}
