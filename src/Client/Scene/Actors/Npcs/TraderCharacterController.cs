using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Npcs;

/// <summary>A peaceful NPC that warns an attacker three times, hits back, and then calms down.</summary>
public class TraderCharacterController : DressedCharacterController
{
    const int WarnedLevel = 3;
    const int FightingLevel = 4;
    const int RetaliationHits = 3;

    /// <summary>Margin around the body in its bounds, which keeps visitors a step away.</summary>
    const float Elbowroom = 0.55f;

    int hitsLeft;

    public override Bounds GetBounds() =>
        IsDead || Model.Attitude != Attitude.Friendly ? base.GetBounds() : base.GetBounds().Expanded(Elbowroom);

    protected override void OnInit()
    {
        base.OnInit();
        var player = BattleController.Character;
        Model.OnHit += OnHit;
        player.OnHit += OnHitPlayer;
        UntilDisposed.Add(() =>
        {
            Model.OnHit -= OnHit;
            player.OnHit -= OnHitPlayer;
        });
        // Aggression falls between visits, except from the highest levels.
        Model.AggressionLevel = Model.AggressionLevel switch
        {
            < WarnedLevel => 0,
            <= 5 => WarnedLevel,
            var level => level,
        };
    }

    void OnHit(
        CharacterModel character,
        int damage,
        System.Numerics.Vector3 sourcePosition,
        WeaponDescription? weapon,
        int hitState,
        string avatarId
    )
    {
        var level = Model.AggressionLevel;
        if (string.IsNullOrEmpty(avatarId) || level is < 1 or > FightingLevel)
            return;
        if (AvatarView.Phrases.ElementAtOrDefault(level - 1) is { } phrase)
            Say(phrase, level == 1 ? NotifyHudType.Neutral : NotifyHudType.Bad, duration: 2);
        if (level == FightingLevel)
            hitsLeft += RetaliationHits;
    }

    void OnHitPlayer(
        CharacterModel character,
        int damage,
        System.Numerics.Vector3 sourcePosition,
        WeaponDescription? weapon,
        int hitState,
        string avatarId
    )
    {
        if (Model.AggressionLevel <= FightingLevel && --hitsLeft <= 0)
            (Model.AggressionLevel, hitsLeft) = (WarnedLevel, 0);
    }
}

/// <summary>A thief: a trader that the screen-edge arrow marks while it is in the location.</summary>
public sealed class RaiderCharacterController : TraderCharacterController
{
    protected internal override void CallOnDead()
    {
        SetPointedAt(false);
        base.CallOnDead();
    }

    protected override void OnInit()
    {
        SetPointedAt(!IsDead);
        UntilDisposed.Add(() => SetPointedAt(false));
        base.OnInit();
    }

    protected override void OnCharacterLeaveLocation() => SetPointedAt(false);
}
