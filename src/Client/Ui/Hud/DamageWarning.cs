using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud;

/// <summary>Banner above a window that warns of attacks and other loss of health in the scene behind it.</summary>
public sealed class DamageWarning : ControllerBase, IUpdate
{
    const double ShownSeconds = 4;

    /// <summary>Smallest loss by bleeding, poison or a need that shows the banner. A hit always does.</summary>
    const double NoticeableLoss = 10;

    BattleController battle = null!;
    string term = "";
    double knownHealth;
    double hideTime;

    public required SceneObject Root { get; init; }

    public required CustomText Label { get; init; }

    public void Init(BattleController battleController)
    {
        battle = battleController;
        var health = battle.Character.Stats[StatIds.Health];
        knownHealth = health.GetAmount();
        health.AmountChanged += OnHealthChanged;
        UntilDisposed.Add(() => health.AmountChanged -= OnHealthChanged);
        CallInited();
    }

    public void Update()
    {
        if (Root.Active && (World.Time.Now >= hideTime || !battle.BattleUiController.IsCovered))
            Root.Active = false;
    }

    protected override void OnDispose() => Root.Active = false;

    void OnHealthChanged(IResource health, double oldAmount, double newAmount)
    {
        var character = battle.Character;
        if (newAmount <= 0)
            Root.Active = false;
        else if (!battle.BattleUiController.IsCovered || newAmount >= knownHealth)
            knownHealth = newAmount;
        else if (character.LastAilment is null || knownHealth - newAmount >= NoticeableLoss)
        {
            term = character.LastHitCharacter is null ? "notify_losing_health" : "notify_attacked";
            (knownHealth, hideTime) = (newAmount, World.Time.Now + ShownSeconds);
            Root.Active = true;
        }
        if (Root.Active)
            Label.Text = World.Texts.Translate(term, newAmount.ToInt());
    }
}
