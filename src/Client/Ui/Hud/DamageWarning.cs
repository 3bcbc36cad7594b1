using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud;

/// <summary>
/// Banner above a window that warns of attacks and other loss of health in the scene behind it. It stays until the attackers are gone
/// and no more health is lost.
/// </summary>
public sealed class DamageWarning : ControllerBase, IUpdate
{
    /// <summary>Longer than the time between two losses by bleeding.</summary>
    const double ShownSeconds = 4;

    /// <summary>Smallest loss by bleeding, poison or a need that shows the banner. A hit always does.</summary>
    const double NoticeableLoss = 10;

    /// <summary>Distance in metres from which a fighting enemy is a danger.</summary>
    const float AttackerRange = 10;

    BattleController battle = null!;
    IResource health = null!;
    string term = "";
    double knownHealth;
    double hideTime;

    public required SceneObject Root { get; init; }

    public required CustomText Label { get; init; }

    public void Init(BattleController battleController)
    {
        battle = battleController;
        health = battle.Character.Stats[StatIds.Health];
        knownHealth = health.GetAmount();
        health.AmountChanged += OnHealthChanged;
        UntilDisposed.Add(() => health.AmountChanged -= OnHealthChanged);
        CallInited();
    }

    public void Update()
    {
        if (!InitedController)
            return;
        if (battle.Character.IsDead || !battle.BattleUiController.IsCovered)
            Root.Active = false;
        else if (IsAttacked())
            Show("notify_attacked");
        else if (World.Time.Now >= hideTime)
            Root.Active = false;
    }

    protected override void OnDispose() => Root.Active = false;

    void OnHealthChanged(IResource resource, double oldAmount, double newAmount)
    {
        var character = battle.Character;
        if (newAmount <= 0)
            Root.Active = false;
        else if (!battle.BattleUiController.IsCovered || newAmount >= knownHealth || IsOwnBlast(character))
            knownHealth = newAmount;
        else if (Root.Active || character.LastAilment is null || knownHealth - newAmount >= NoticeableLoss)
        {
            knownHealth = newAmount;
            Show(character.LastHitCharacter is null ? "notify_losing_health" : "notify_attacked");
        }
        if (Root.Active)
            ShowText();
    }

    static bool IsOwnBlast(CharacterModel player) =>
        player.LastHitCharacter is { } attacker && WeaponStrike.IsDoneBy(player, attacker, player.LastWeapon);

    bool IsAttacked()
    {
        foreach (var character in battle.Characters.Keys)
            if (
                character is { IsDead: false, Attitude: Attitude.Aggressive, IsAttacking: true }
                && character.Position.GroundDistance(battle.Character.Position) < AttackerRange
            )
                return true;
        return false;
    }

    void Show(string newTerm)
    {
        hideTime = World.Time.Now + ShownSeconds;
        if (Root.Active && term == newTerm)
            return;
        (Root.Active, term) = (true, newTerm);
        ShowText();
    }

    void ShowText() => Label.Text = World.Texts.Translate(term, health.GetAmount().ToInt());
}
