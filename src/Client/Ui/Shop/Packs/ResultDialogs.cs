using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Packs;

/// <summary>Confirms a purchase.</summary>
public sealed class ShopResultDialogController : OkNotifyDialog
{
    /// <summary>Raised when the next hide starts, then cleared.</summary>
    public event Action? DialogHide;

    public CustomText Description { get; set; } = null!;

    public void SetText(string term) => Description.ShowTerm(term);

    protected override void OnHide()
    {
        base.OnHide();
        (var handlers, DialogHide) = (DialogHide, null);
        handlers?.Invoke();
    }
}

/// <summary>Fills the experience bar by the amount just bought. After it has filled up once, the levels count up.</summary>
public sealed class ShopExperienceResultDialogController : OkNotifyDialog, IUpdate
{
    public const string PulseClip = "pulse";

    const float MinSpeed = 0.1f;
    const float MaxSpeed = 0.7f;

    static readonly Wait LevelDelay = Wait.Seconds(0.5);

    int shownLevel;
    int finalLevel;
    float finalFill;
    bool mustFillUp;
    Routine? countUp;

    public CustomText Header { get; set; } = null!;
    public CustomText LevelLabel { get; set; } = null!;
    public ClipPlayer LevelAnimation { get; set; } = null!;
    public Image ExperienceBar { get; set; } = null!;

    /// <summary>Call after the experience has been awarded.</summary>
    /// <param name="headerTerm">Takes the gain as {0}.</param>
    public void Setup(string headerTerm, double gained)
    {
        var experience = Manager.Player!.Resource<ExperienceResource>("experience");
        var from = experience.LevelAt(experience.GetAmount() - gained);
        var to = experience.LevelAt(experience.GetAmount());
        (shownLevel, finalLevel, finalFill, mustFillUp) = (from.Index, to.Index, to.Fraction, to.Index > from.Index);
        (LevelLabel.Text, ExperienceBar.FillAmount) = ($"{shownLevel + 1}", from.Fraction);
        Header.ShowTerm(headerTerm, gained);
    }

    public void Update()
    {
        var (fill, target) = (ExperienceBar.FillAmount, mustFillUp ? 1 : finalFill);
        if (!IsShow || IsAnimate || (fill >= target && !mustFillUp))
            return;
        var speed = mustFillUp ? MaxSpeed : Math.Clamp(target - fill, MinSpeed, MaxSpeed);
        ExperienceBar.FillAmount = Math.Min(target, fill + speed * World.Time.Delta);
        if (!mustFillUp || ExperienceBar.FillAmount < 1)
            return;
        (ExperienceBar.FillAmount, mustFillUp) = (0, false);
        countUp = StartRoutine(CountUp());
    }

    protected override void OnHide()
    {
        countUp?.Stop();
        base.OnHide();
    }

    IEnumerator CountUp()
    {
        while (shownLevel < finalLevel)
        {
            LevelLabel.Text = $"{++shownLevel + 1}";
            LevelAnimation.Play(PulseClip);
            Manager.PlaySound("sounds_character_level_up");
            yield return LevelDelay;
        }
    }
}
