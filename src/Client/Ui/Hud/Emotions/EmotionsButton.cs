using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Emotions;

/// <summary>The hub of the emotions wheel: hold it to open the wheel, then release over an emotion.</summary>
public sealed class EmotionsButton : ControllerBase, IUpdate, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    const float HoldSeconds = 0.6f;

    readonly Selection<string> hovered = new();
    BattleContext context = null!;
    bool isPressed;
    float heldSeconds;

    /// <summary>Raised with the id of the chosen emotion.</summary>
    public event Action<string>? OnSelect;

    /// <summary>Raised by a press that was too short to open the wheel.</summary>
    public event Action? OnShortPress;

    /// <summary>The open wheel. It must not be a child of this object, or hovering it would count as hovering the hub.</summary>
    public SceneObject EmotionButtonsRoot { get; set; } = null!;

    /// <summary>The part of the wheel that is shown only with a pet.</summary>
    public SceneObject PetEmotionsRoot { get; set; } = null!;

    public Image CloseImage { get; set; } = null!;

    public Color CloseImageActiveColor { get; set; }

    public Color CloseImageInactiveColor { get; set; }

    /// <summary>Fills while the hub is held, until the wheel opens.</summary>
    public Image HoldProgress { get; set; } = null!;

    /// <summary>In wheel order. Emotions beyond their number are not offered.</summary>
    public List<EmotionButton> Buttons { get; set; } = [];

    public void Init(GameManager manager, BattleContext context, IReadOnlyList<string> emotions)
    {
        this.context = context;
        foreach (var (i, button) in Buttons.Index())
            button.Init(manager, hovered, i < emotions.Count ? emotions[i] : null);
        CallInited();
    }

    public void Update()
    {
        if (!isPressed)
            return;
        if (EmotionButtonsRoot.Active)
        {
            // A second finger or mouse button cancels.
            foreach (var change in World.Input.Pointers)
                if (change.Phase == PointerPhase.Pressed)
                    TurnOff();
        }
        else if ((heldSeconds += World.Time.Delta) > HoldSeconds)
            Open();
        else
            HoldProgress.FillAmount = heldSeconds / HoldSeconds;
    }

    /// <summary>Closes the wheel, so that the coming release chooses nothing.</summary>
    public void TurnOff()
    {
        (isPressed, heldSeconds, hovered.Item) = (false, 0, null);
        EmotionButtonsRoot.Active = false;
        HoldProgress.FillAmount = 0;
        CloseImage.Color = CloseImageInactiveColor;
        foreach (var button in Buttons)
            button.ResetColor();
    }

    protected override void OnDispose() => TurnOff();

    void IPointerDown.PointerDown(PointerEvent e) =>
        isPressed =
            InitedController
            && !context.Player.Character.States[StateIds.Busy].Activated
            && context.References.ButtonDescriptions["emotions_button"].IsEnabled(context.Player);

    void IPointerUp.PointerUp(PointerEvent e)
    {
        var chosen = hovered.Item;
        var isShort = isPressed && !EmotionButtonsRoot.Active;
        TurnOff();
        if (isShort)
            OnShortPress?.Invoke();
        if (chosen is not null)
            OnSelect?.Invoke(chosen);
    }

    void IPointerEnter.PointerEnter(PointerEvent e) => CloseImage.Color = CloseImageActiveColor;

    void IPointerExit.PointerExit(PointerEvent e) => CloseImage.Color = CloseImageInactiveColor;

    protected override void OnDisabled() => TurnOff();

    void Open()
    {
        HoldProgress.FillAmount = 1;
        EmotionButtonsRoot.Active = true;
        PetEmotionsRoot.Active =
            context
                .References.Requirements.GetValueOrDefault("pet_dog_emotions_available")
                ?.Check(context.Player, context.CreateArguments())
            ?? false;
    }
}

/// <summary>One emotion on the wheel.</summary>
public sealed class EmotionButton : Component, IPointerEnter, IPointerExit
{
    Selection<string>? hovered;

    /// <summary>Names both a content view and a location action. Null for an unused button.</summary>
    public string? EmotionId { get; private set; }

    public SceneObject Root { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    public Image Background { get; set; } = null!;

    public Color ActiveColor { get; set; }

    public Color InactiveColor { get; set; }

    public void Init(GameManager manager, Selection<string> hovered, string? emotionId)
    {
        (this.hovered, EmotionId) = (hovered, emotionId);
        Root.Active = emotionId is not null;
        if (emotionId is not null)
            Icon.Sprite = manager.LoadManager.GetSprite(manager.References.ContentViews[emotionId].Sprite);
    }

    public void ResetColor() => Background.Color = InactiveColor;

    void IPointerEnter.PointerEnter(PointerEvent e)
    {
        Background.Color = ActiveColor;
        hovered?.Item = EmotionId;
    }

    void IPointerExit.PointerExit(PointerEvent e)
    {
        ResetColor();
        hovered?.Item = null;
    }
}
