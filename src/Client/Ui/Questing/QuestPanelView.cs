using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>One entry of the quest panel, which slides in and out while the list opens or closes its gap.</summary>
public sealed class QuestListItemController : Component, IUpdate
{
    const float SlideDistance = -200;
    const float NewSeconds = 10;

    float heightFraction = 1;
    float shownSeconds;
    (QuestAssistReason? Reason, string Language) hint;

    public required QuestSimpleViewController QuestViewController { get; init; }

    public required Group CanvasGroup { get; init; }

    /// <summary>The entry's place in the list.</summary>
    public required LayoutElement Slot { get; init; }

    /// <summary>The visible plate, which sizes itself to its text.</summary>
    public required RectTransform Card { get; init; }

    /// <summary>Says where to collect the pay of a finished contract.</summary>
    public required SceneObject PayHint { get; init; }

    /// <summary>Says why the arrows lead away from the task.</summary>
    public required CustomText DetourHint { get; init; }

    /// <summary>Marks the task to which the arrows in the scene belong.</summary>
    public required SceneObject GuidedMark { get; init; }

    public required float Spacing { get; init; }

    /// <summary>True until the player has had the time to read it.</summary>
    public bool IsNew => shownSeconds < NewSeconds;

    public void Update()
    {
        shownSeconds += World.Time.Delta;
        // The card grows with its text, in the layout pass, which ignores changes of the slot.
        SetHeight(heightFraction);
        var guidance = GameManager.Instance?.QuestAssistService;
        GuidedMark.Active = QuestViewController.Quest is { } quest && guidance?.GuidedQuest == quest;
        var reason = GuidedMark.Active ? guidance?.Reason : null;
        DetourHint.Object.Active = reason is not null;
        if (reason is null || hint == (reason, World.Texts.Language))
            return;
        hint = (reason, World.Texts.Language);
        DetourHint.Text = reason.Translate(World.Texts);
    }

    public void ShowAnimation() =>
        Restart()
            .Insert(0, Tween.Between(0, 1, 0.25f, SetHeight) with { Ease = Ease.OutQuad })
            .Insert(0.3f, Tween.Between(0, 1, 0.7f, SetVisibility) with { Ease = Ease.OutCubic })
            .Play();

    /// <param name="delay">Seconds for which the entry stays, to show its check mark.</param>
    public void HideAnimation(float delay, Action ended) =>
        Restart()
            .Insert(delay, Tween.To(0, 0.5f, () => CanvasGroup.Alpha, SetVisibility) with { Ease = Ease.OutCubic })
            .Append(Tween.To(0, 0.3f, static () => 1, SetHeight) with { Ease = Ease.OutQuad })
            .Call(ended)
            .Play();

    Sequence Restart()
    {
        foreach (var running in Object.Components.OfType<Sequence>().ToList())
            running.Kill();
        SetHeight(1);
        SetVisibility(1);
        return Object.AddComponent<Sequence>();
    }

    void SetHeight(float fraction)
    {
        heightFraction = fraction;
        Slot.PreferredHeight = (Card.Size.Y + Spacing) * fraction;
    }

    void SetVisibility(float fraction)
    {
        CanvasGroup.Alpha = fraction;
        Card.AnchoredPosition = Card.AnchoredPosition with { X = SlideDistance * (1 - fraction) };
    }
}

/// <summary>The collapsible list of the quest panel.</summary>
public sealed class QuestPanelView : ControllerBase, ILateUpdate
{
    Sequence? toggle;

    /// <summary>Raised every frame while the panel is shown, also with a closed list.</summary>
    public event Action? Updated;

    public required Button OpenQuestPanelButton { get; init; }

    public required Group OpenPanelIcon { get; init; }

    public required Group ClosePanelIcon { get; init; }

    /// <summary>Shown in the list while it has no entries.</summary>
    public required SceneObject EmptyPanelFiller { get; init; }

    public required SceneObject QuestListRoot { get; init; }

    public required QuestListFade Fade { get; init; }

    public required Template QuestItemTemplate { get; init; }

    /// <summary>Its position in play, below the vitals and effects.</summary>
    public required float PlayY { get; init; }

    /// <summary>Its position in build mode, where long tasks must end above the palette.</summary>
    public required float BuildModeY { get; init; }

    /// <summary>Height at the bottom of the screen that the list leaves to other widgets.</summary>
    public required float RoomBelow { get; init; }

    public bool IsOpened { get; private set; }

    public void LateUpdate()
    {
        Updated?.Invoke();
        // Shrinks a list of long tasks that would reach the widgets below it.
        var list = QuestListRoot.Rect;
        var top = Object.Rect.AnchoredPosition.Y + list.AnchoredPosition.Y;
        var room = Object.Parent!.Rect.Size.Y + top - RoomBelow;
        QuestListRoot.Transform.LocalScale = new Vector3(Math.Min(1, room / Math.Max(list.Size.Y, 1)));
    }

    public void Init()
    {
        UntilDisposed.OnClick(OpenQuestPanelButton, ChangePanelState);
        SetPanelMode(isOpened: false);
        CallInited();
    }

    protected override void OnDispose() => SetPanelMode(isOpened: false);

    public void Show(bool isShown, bool inBuildMode)
    {
        Object.Active = isShown;
        Object.Rect.AnchoredPosition = Object.Rect.AnchoredPosition with { Y = inBuildMode ? BuildModeY : PlayY };
    }

    /// <summary>Opens or closes the list at once.</summary>
    public void SetPanelMode(bool isOpened)
    {
        if (toggle.Exists())
            toggle.Kill();
        toggle = null;
        QuestListRoot.Active = IsOpened = isOpened;
        (OpenPanelIcon.Alpha, ClosePanelIcon.Alpha) = isOpened ? (0, 1) : (1, 0);
        OpenQuestPanelButton.Interactable = true;
        SetListX(0);
    }

    public QuestListItemController CreateQuestListItem(int index)
    {
        var item = QuestItemTemplate.Create<QuestListItemController>(QuestListRoot);
        item.Object.SiblingIndex = index;
        return item;
    }

    static Tween Eased(float from, float to, float seconds, Action<float> set) =>
        Tween.Between(from, to, seconds, set) with
        {
            Ease = Ease.OutCubic,
        };

    void SetListX(float x) => QuestListRoot.Rect.AnchoredPosition = QuestListRoot.Rect.AnchoredPosition with { X = x };

    void ChangePanelState()
    {
        GameManager.Instance?.PlaySound(UiSounds.Click);
        var opens = !IsOpened;
        var (leaving, arriving) = opens ? (OpenPanelIcon, ClosePanelIcon) : (ClosePanelIcon, OpenPanelIcon);
        var hiddenX = -QuestListRoot.Rect.Size.X - 48;
        OpenQuestPanelButton.Interactable = false;
        QuestListRoot.Active = true;
        toggle = Object
            .AddComponent<Sequence>()
            .Insert(0, Eased(1, 0, opens ? 0.3f : 0.2f, alpha => leaving.Alpha = alpha))
            .Insert(0.2f, opens ? Eased(hiddenX, 0, 0.5f, SetListX) : Eased(0, hiddenX, 0.5f, SetListX))
            .Insert(0.5f, Eased(0, 1, opens ? 0.2f : 0.3f, alpha => arriving.Alpha = alpha))
            .Call(() =>
            {
                toggle = null;
                SetPanelMode(opens);
            })
            .Play();
    }
}
