/*
 * Shows one switch per notification category and writes the switches back only on confirm. OnShow
 * pairs categories with the prepared rows and fills them, OnConfirmButtonClick stores each row's
 * value, and OnHide unsubscribes and empties the pairing, so closing without confirming changes
 * nothing.
 */
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Framework.Data;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Settings;

/// <summary>One notification category with its switch.</summary>
public sealed class NotificationItemController : Component
{
    public required Toggle Toggle { get; init; }

    public required TermText Description { get; init; }
}

/// <summary>Switches local notifications on and off by category. Changes apply on confirm.</summary>
public sealed class NotificationsDialogController : YesNowNotifyDialog
{
    readonly List<(string Category, NotificationItemController Row)> rows = [];

    /// <summary>Rows beyond the number of categories are hidden.</summary>
    public List<NotificationItemController> Items { get; } = [];

    protected override void OnShow()
    {
        var (categories, notifications) = (Manager.References.Notifications, Manager.NotificationsManager!);
        foreach (var (index, row) in Items.Index())
            row.Object.Active = index < categories.Count;
        // Zip stops at the shorter sequence, so with five categories and four rows the fifth
        // category gets no switch and is not written on confirm.
        rows.AddRange(categories.Keys.Zip(Items));
        foreach (var (category, row) in rows)
        {
            row.Description.Term = categories.GetNode(category).GetString("description");
            row.Toggle.Value = notifications.Enabled && notifications.CheckNotificationCategoryEnabled(category);
            // Subscribed after the value is set, so filling the rows does not play the click
            // sound.
            row.Toggle.Changed += OnToggled;
        }
    }

    protected override void OnConfirmButtonClick()
    {
        // Stored before the base call, because OnHide empties the rows and nothing would be left
        // to store after a hide.
        foreach (var (category, row) in rows)
            Manager.NotificationsManager!.SetNotificationCategoryEnabled(category, row.Toggle.Value);
        base.OnConfirmButtonClick();
    }

    protected override void OnHide()
    {
        base.OnHide();
        foreach (var (_, row) in rows)
            row.Toggle.Changed -= OnToggled;
        rows.Clear();
    }

    void OnToggled(bool value) => Manager.PlaySound(ClickSound);
}
