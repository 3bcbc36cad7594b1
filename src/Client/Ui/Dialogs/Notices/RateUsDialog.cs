/*
 * Asks the player for a star rating and reports it to analytics on confirming. Showing subscribes
 * to the stars' clicks and clears the rating, a click stores a new rating and redraws the row, and
 * hiding unsubscribes. The rating is the clicked star's position in Stars, so that list must run
 * from the lowest star to the highest.
 */
using System.Collections;
using Emberhold.Framework.Data;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>Asks for one to five stars. A good rating opens the game's page for the platform.</summary>
public sealed class RateUsDialog : YesNowNotifyDialog
{
    const int GoodRating = 4;

    static readonly Wait Delay = Wait.Seconds(1.5);

    Routine? delayedShow;
    int rating;

    /// <summary>The content view whose params hold a "url" under each platform's name.</summary>
    public string RateUsDialogViewId { get; set; } = "rate_us_dialog";

    public List<RateUsStarController> Stars { get; set; } = [];

    public void DelayedShow()
    {
        // Stops a pending wait first, so a second call restarts the delay.
        delayedShow?.Stop();
        delayedShow = StartRoutine(Show());

        IEnumerator Show()
        {
            yield return Delay;
            // Without "this" the call would reach the local iterator, which shows nothing.
            this.Show();
        }
    }

    protected override void OnShow()
    {
        Manager.Player!.Resources["rate_us_shown"].SetAmount(1);
        Stars.ForEach(star => star.Clicked += Select);
        Select(null);
    }

    protected override void OnHide()
    {
        base.OnHide();
        delayedShow?.Stop();
        Stars.ForEach(star => star.Clicked -= Select);
    }

    protected override void OnConfirmButtonClick()
    {
        base.OnConfirmButtonClick();
        if (rating >= GoodRating)
        {
            var pages = Manager.References.ContentViews[RateUsDialogViewId].ParamsNode;
            // An empty url opens no page, but the rating is still sent below.
            if (pages.TryGetNode(Manager.Build.Platform).GetString("url") is not "" and var url)
                World.Application.OpenPage(url);
        }
        Manager.AnalyticsManager.SendRateUsStars(rating);
    }

    void Select(RateUsStarController? chosen)
    {
        // The third star has index 2, so the rating becomes 3 and stars 0 to 2 light up. Null
        // gives 0, which darkens the row and blocks confirming.
        rating = chosen is null ? 0 : Stars.IndexOf(chosen) + 1;
        foreach (var (index, star) in Stars.Index())
            star.StarIcon.Enabled = index < rating;
        ConfirmButton!.Interactable = rating > 0;
    }
}

public sealed class RateUsStarController : Component, IPointerClick
{
    public event Action<RateUsStarController>? Clicked;

    /// <summary>The lit star.</summary>
    public Image StarIcon { get; set; } = null!;

    public void PointerClick(PointerEvent e) => Clicked?.Invoke(this);
}
