/*
 * Makes one play stage per weapon id, each starting a coroutine that arms the player, spawns a
 * bear and attacks it until the bear is dead or the weapon stack is gone. The list is a lazy
 * query, so each enumeration creates new stages.
 */
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>The player attacks a bear over and over: "weapon_bow", "weapon_mortar" and so on.</summary>
static class WeaponStages
{
    public static IEnumerable<Stage> List =>
        from weapon in (string[])["scythe", "bow", "arbalest", "scattergun", "signal_pistol", "mortar", "crank_gun"]
        select new PlayStage($"weapon_{weapon}", battle => battle.StartRoutine(Practise(battle, weapon)));

    static System.Collections.IEnumerator Practise(BattleController battle, string weapon)
    {
        var player = battle.Character;
        player.WeaponCell!.Add(battle.Manager.References.InventoryStacks[weapon].CreateStack());
        // The range is read once the weapon is in its cell. The cap keeps the bear near: a range
        // of 12 gives 5, while 1.5 stays 1.5.
        var position = player.Position + Angles.Direction(135) * Math.Min(5, player.GetAttackRange());
        var bear = battle.Location.SpawnNpcModel("bear", position, 0, battle.Manager.Player!, initPosition: true)!;
        bear.SetPosition(position, sendEvent: true, strictConfirm: true);
        // Tested once per cycle of about 2.5 seconds, so a bear that dies mid-cycle still sees the
        // press released.
        while (player.WeaponStack is not null && !bear.IsDead)
        {
            yield return Wait.Seconds(0.5f);
            player.States.Activate(StateIds.AttackPressed);
            battle.BattleContext.AddAction(player.Weapon.AttackActionDescriptionId, player, bear);
            yield return Wait.Seconds(2);
            player.States.Deactivate(StateIds.AttackPressed);
        }
    }
}
