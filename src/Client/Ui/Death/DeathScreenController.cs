using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Death;

public sealed class DeathScreenContainer : Component
{
    public required SceneObject Root { get; init; }

    public required Label CaptionLabel { get; init; }

    public required Label ReasonLabel { get; init; }

    public required Label TimeLife { get; init; }

    /// <summary>Says which of the player's items are kept.</summary>
    public required Label StatusSubtitle { get; init; }

    public required SceneObject WeaponCellGo { get; init; }

    public required Image WeaponIcon { get; init; }

    public required Button ReviveButton { get; init; }

    public required AlphaAnimation BackgrounAnimation { get; init; }
}

/// <summary>Tells the player how the character died, and sends them home to be revived.</summary>
public sealed class DeathScreenController : ControllerBase
{
    const string UnknownCause = "ui_death_cause_unknown";
    const string CombatCause = "ui_death_cause_combat";
    const double FullNeed = 100;

    /// <summary>Seconds that must pass between two presses for the second to count, because the gamepad's submit button also attacks.</summary>
    const double SubmitPause = 1;

    GameManager manager = null!;
    BattleController battle = null!;
    CharacterController playerView = null!;
    string causeTerm = UnknownCause;
    double timeAlive;
    double lastSubmit;

    public required DeathScreenContainer Container { get; init; }

    CharacterModel Character => battle.Character;

    InputContext Input => manager.InputController.InputContext;

    public static bool ShouldShowWeapon(WeaponDescription? weapon) => weapon is { Id: not "fist" };

    /// <summary>Returns the term shown to the player and the cause reported to analytics.</summary>
    public static (string Term, string Analytics) GetCause(CharacterModel character)
    {
        if (character.LastHitCharacter is { } killer)
        {
            var view = character.Context.References.AvatarsView[killer.AvatarDescription.Id];
            return view.IsBot ? (CombatCause, "bot")
                : killer.Name == "" || view.Id == "player" ? (UnknownCause, "player")
                : (CombatCause, "dino");
        }
        return IsFull("hunger") ? ("ui_death_cause_hunger", "hunger")
            : IsFull("thirst") ? ("ui_death_cause_thirst", "thirst")
            : (UnknownCause, "occasionally");

        bool IsFull(string need) => Math.Abs(character.Stats[need].GetAmount() - FullNeed) < 0.001;
    }

    public void Init(GameManager gameManager, BattleController battleController)
    {
        (manager, battle, playerView) = (gameManager, battleController, battleController.PlayerView);
        UntilDisposed.OnClick(Container.ReviveButton, Revive);
        World.Texts.LanguageChanged += Localize;
        UntilDisposed.Add(() => World.Texts.LanguageChanged -= Localize);
        playerView.OnDead += Show;
        UntilDisposed.Add(() => playerView.OnDead -= Show);
        UntilDisposed.OnSubmit(Input, AcceptsSubmit, TrySubmit);
        CallInited();
        if (Character.IsDead)
            Show(playerView);
    }

    protected override void OnDispose() => Container.Root.Active = false;

    void Show(CharacterController view)
    {
        timeAlive = manager.TsNow.Now - Character.TsCreate;
        (causeTerm, var analyticsCause) = GetCause(Character);
        Container.WeaponCellGo.Active =
            analyticsCause == "bot"
            && ShouldShowWeapon(Character.LastWeapon)
            && manager.References.InventoryStackViews.ContainsKey(Character.LastWeapon!.Id);
        if (Container.WeaponCellGo.Active)
            Container.WeaponIcon.Sprite = manager.LoadManager.GetSprite(
                manager.References.InventoryStackViews[Character.LastWeapon!.Id].Sprite
            );
        manager.AnalyticsManager.SendPlayerDeath(battle.Location.Id, analyticsCause);
        Container.Root.Active = true;
        Localize();
        Container.BackgrounAnimation.Play(immediately: false);
    }

    void Localize()
    {
        if (!Container.Root.Active)
            return;
        var (texts, requirements) = (World.Texts, manager.References.Requirements);
        Container.CaptionLabel.Text = texts.Translate("ui_death_title");
        Container.TimeLife.Text = texts.Translate("ui_death_time_alive", TextHelper.ParsTime(timeAlive));
        Container.ReasonLabel.Text = texts.Translate(causeTerm, DescribeKiller());

        var keepsInventory = requirements["transfer_inventory_on_death_requirement"].Check(Character);
        var subtitle = Container.StatusSubtitle;
        subtitle.Object.Active = requirements["transfer_equip_on_death_requirement"].Check(Character);
        subtitle.Color = keepsInventory ? UiColors.Success : Palette.Bone;
        subtitle.Text = texts.Translate(
            "ui_death_protocol_status",
            texts.Translate(keepsInventory ? "ui_death_protocol_active" : "ui_death_protocol_damaged"),
            texts.Translate(
                keepsInventory ? "ui_death_status_safe"
                : manager.Player!.LosesItemsByDying ? "ui_death_status_degraded"
                : "ui_death_status_empty"
            )
        );
    }

    /// <summary>The argument of the cause: the attacker's name in a fight, otherwise the whole sentence.</summary>
    string DescribeKiller()
    {
        if (Character.LastHitCharacter is { } killer && killer != Character)
        {
            var kind = World.Texts.Translate(manager.References.AvatarsView[killer.AvatarDescription.Id].Name);
            var name = battle.Characters.GetValueOrDefault(killer)?.DisplayName ?? kind;
            if (name != kind)
                name = $"{name} ({kind})";
            return causeTerm == CombatCause ? name : World.Texts.Translate(CombatCause, name);
        }
        return World.Texts.Translate(
            Character.LastAilment switch
            {
                "cold" => "ui_death_of_cold",
                "bleeding" => "ui_death_of_bleeding",
                "food_poisoning" => "ui_death_of_food",
                _ when Character.LastDamageAttribution.DeliveryKind == DamageDeliveryKind.Trap => "ui_death_of_trap",
                _ when Character.LastHitCharacter is not null => "ui_death_of_own_weapon",
                _ => "ui_death_of_wounds",
            }
        );
    }

    /// <summary>True once the panel has faded in and the player has stopped attacking. The attack key never counts.</summary>
    bool AcceptsSubmit()
    {
        if (World.Input.IsHeld(Key.Space))
            return false;
        var pause = World.Time.RealNow - lastSubmit;
        lastSubmit = World.Time.RealNow;
        return Container is { Root.Active: true, BackgrounAnimation.CanvasGroup.Alpha: >= 1 } && pause > SubmitPause;
    }

    bool TrySubmit()
    {
        if (manager.ModelView.DialogsModel.CurrentOverlayDialogs.Count > 0)
            return false;
        Revive();
        return true;
    }

    void Revive()
    {
        // A second click would leave the location twice.
        if (!battle.Location.ControlActions.IsRunning)
            return;
        Container.ReviveButton.Interactable = false;
        battle.Location.Leave();
        manager.PlaySound(ModalDialogController.ClickSound);
    }
}
