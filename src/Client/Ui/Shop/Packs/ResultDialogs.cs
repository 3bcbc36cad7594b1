using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Kit;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Packs;

/// <summary>Confirms a purchase.</summary>
public sealed class ShopResultDialogController : OkNotifyDialog
{
    public CustomText Description { get; set; } = null!;

    public void SetText(string term) => Description.ShowTerm(term);
}

/// <summary>Fills the experience bar by the amount just bought, counting the levels up.</summary>
public sealed class ShopExperienceResultDialogController : OkNotifyDialog, IUpdate
{
    const float MinSpeed = 0.15f;
    const float MaxSpeed = 2;

    // A level index plus the fraction of that level.
    float shown;
    float target;

    public CustomText Header { get; set; } = null!;
    public CustomText LevelLabel { get; set; } = null!;
    public Image ExperienceBar { get; set; } = null!;

    /// <summary>Call after the experience has been awarded.</summary>
    /// <param name="headerTerm">Takes the gain as {0}.</param>
    public void Setup(string headerTerm, double gained)
    {
        var experience = Manager.Player!.Resource<ExperienceResource>("experience");
        var (from, to) = (
            experience.LevelAt(experience.GetAmount() - gained),
            experience.LevelAt(experience.GetAmount())
        );
        (shown, target) = (from.Index + from.Fraction, to.Index + to.Fraction);
        Header.ShowTerm(headerTerm, gained);
        Draw();
    }

    public void Update()
    {
        if (!IsShow || IsAnimate || shown >= target)
            return;
        var level = (int)shown;
        shown = Math.Min(target, shown + Math.Clamp(2 * (target - shown), MinSpeed, MaxSpeed) * World.Time.Delta);
        if ((int)shown > level)
            Manager.PlaySound("sounds_character_level_up");
        Draw();
    }

    void Draw() => (LevelLabel.Text, ExperienceBar.FillAmount) = ($"{(int)shown + 1}", shown % 1);
}
