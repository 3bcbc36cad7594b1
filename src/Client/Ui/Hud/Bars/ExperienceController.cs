using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Bars;

/// <summary>Look of the experience bar, from the parameters of the content view "experience_bar".</summary>
public sealed class ExperienceBarViewDescription(DataNode node)
{
    public Color ActiveBoostColor { get; } = node.GetColor32("active_boost_color");

    public Color InactiveBoostColor { get; } = node.GetColor32("inactive_boost_color");

    /// <summary>Format of the boost's percentage.</summary>
    public string BoostString { get; } = node.GetString("boost_string");

    /// <summary>Seconds between the animations that call attention to a boost.</summary>
    public float AnimationPeriod { get; } = node.GetFloat("animation_period");

    /// <summary>A boost is shown only below this level.</summary>
    public float IgnoreBoostLevel { get; } = node.GetFloat("ignore_boost_level");

    /// <summary>A boost tints the bar and animates only if the multiplier differs from 1 by more than this.</summary>
    public float ExperienceBoostActivationValue { get; } = node.GetFloat("experience_boost_activation_value");
}

public sealed class ExperienceContainer : Component
{
    public required CustomText LevelLabel { get; set; }

    /// <summary>Flashes each gain.</summary>
    public required CustomText ExpLabel { get; set; }

    public required TweenAnimation ExpAnimation { get; set; }

    public required BarAnimation BarAnimation { get; set; }

    public required SceneObject ExpBoostGo { get; set; }

    public required CustomText BoostAmountLabel { get; set; }

    /// <summary>Calls attention to the boost indicator.</summary>
    public required TweenAnimation DelayAnimation { get; set; }

    /// <summary>Plays around the player at a new level.</summary>
    public required SfxInstanceController LevelUpSfx { get; set; }
}

/// <summary>The player's level, the progress within it, and any experience multiplier.</summary>
public sealed class ExperienceController : ControllerBase, IUpdate
{
    const string ExperienceBarViewId = "experience_bar";
    const string ExpStr = "+{0}xp";
    const float BoostCheckPeriod = 1;

    /// <summary>Seconds for which the new level stands above the notice of its gains.</summary>
    const float TitleSeconds = 3;

    /// <summary>Seconds after which the title counts as read.</summary>
    const float TitleReadSeconds = 0.5f;

    /// <summary>Distance from the upper edge of the screen at which the title starts to rise.</summary>
    const float TitleTop = 138;

    const float TitleRise = 12;

    GameManager manager = null!;
    BattleController battle = null!;
    Player player = null!;
    ExperienceResource experience = null!;
    ExperienceBarViewDescription view = null!;
    double multiplier;
    bool isBoostActive;
    float sinceBoostCheck;
    float sinceBoostAnimation;
    UiNotifyHudController? title;
    double celebratedAt;
    bool isTitleWithdrawn;
    bool wasFree;

    public ExperienceContainer Container { get; set; } = null!;

    /// <summary>The area of the title that celebrates a new level, while it is shown.</summary>
    public WidgetBox? TitleArea => title?.Owner == this ? WidgetBox.Of(title.Root.Rect) : null;

    bool IsBoostHighlighted => isBoostActive && Math.Abs(multiplier - 1) > view.ExperienceBoostActivationValue;

    Color CurrentColor => IsBoostHighlighted ? view.ActiveBoostColor : view.InactiveBoostColor;

    public void Init(BattleController battle)
    {
        (this.battle, manager, player) = (battle, battle.Manager, battle.Manager.Player!);
        view = new ExperienceBarViewDescription(manager.References.ContentViews[ExperienceBarViewId].ParamsNode);
        experience = player.Resources.Get<ExperienceResource>("experience");
        UntilDisposed.OnAmount(experience, OnAmountChanged);
        experience.LevelChanged += OnLevelChanged;
        UntilDisposed.Add(() => experience.LevelChanged -= OnLevelChanged);
        (multiplier, sinceBoostCheck, sinceBoostAnimation) = (double.NaN, 0, 0);
        manager.ModelView.CelebratedLevel ??= experience.Level;
        Container.BarAnimation.SetValue(ShowLevel());
        CheckBoost();
        CallInited();
    }

    public void Update()
    {
        if (!InitedController)
            return;
        var isFree =
            manager.InputController.IsInPlay
            && !manager.GameSceneManager.IsSwitching
            && !battle.BattleUiController.FollowNotices.HasWarning;
        if (!isFree)
            WithdrawTitle();
        // From the second frame on, because events that waited for a window to close warn in the first.
        else if (
            wasFree
            && experience.Level > manager.ModelView.CelebratedLevel
            // The warnings of a fight would withdraw it again and again.
            && !(isTitleWithdrawn && battle.Character.EnemyTarget.Item is not null)
        )
            Celebrate(experience.Level);
        wasFree = isFree;
        if ((sinceBoostCheck += World.Time.Delta) >= BoostCheckPeriod)
        {
            sinceBoostCheck = 0;
            CheckBoost();
        }
        if (IsBoostHighlighted && (sinceBoostAnimation += World.Time.Delta) >= view.AnimationPeriod)
        {
            sinceBoostAnimation = 0;
            Container.DelayAnimation.Play(false);
        }
    }

    /// <summary>A full screen covers the HUD.</summary>
    protected override void OnDisabled() => wasFree = false;

    protected override void OnDispose()
    {
        Container.ExpAnimation.Stop();
        Container.DelayAnimation.Stop();
        // The pool ends with the scene.
        RemoveTitle();
    }

    void OnAmountChanged(IResource resource, double oldValue, double newValue)
    {
        if (newValue > oldValue)
        {
            // Rounded, because the difference of two fractional totals has a long tail.
            Container.ExpLabel.Text = string.Format(ExpStr, Math.Round(newValue - oldValue, 2));
            Container.ExpLabel.Color = CurrentColor;
            if (IsOn)
                Container.ExpAnimation.Play(false);
        }
        Container.BarAnimation.AnimateValue(ShowLevel());
    }

    void OnLevelChanged(IResource resource, int oldIndex, int newIndex)
    {
        Container.BarAnimation.SetValue(ShowLevel());
        manager.PlaySound("sounds_character_level_up");
        battle.BattleUiController.FollowNotify(
            World.Texts.Translate("notify_level_up"),
            NotifyHudType.Good,
            isLimited: false
        );
        if (newIndex <= oldIndex)
            return;
        var levels = Math.Max(oldIndex, 0)..newIndex;
        var gains = RewardNotice.List(
            manager,
            RewardInfo.GetInfo(player, experience.Levels[levels].Select(static level => level.Reward))
        );
        var recipes = CountNewRecipes(levels);
        if (gains != "")
            battle.BattleUiController.Notify(
                World.Texts.Translate(recipes > 0 ? "notify_received_recipes" : "notify_received", gains, recipes),
                NotifyHudType.Reward,
                isLimited: false
            );
    }

    void Celebrate(int level)
    {
        manager.ModelView.CelebratedLevel = level;
        celebratedAt = World.Time.Now;
        isTitleWithdrawn = false;
        Container.LevelUpSfx.Play(battle.PlayerView.Transform);
        title = manager.CacheManager.Take<UiNotifyHudController>(CacheType.Object, UiNotifyHudController.PoolKey);
        title.Object.Rect.AnchoredPosition = new Vector2(0, title.Object.Parent!.Rect.Size.Y / 2 - TitleTop);
        (title.Offset, title.AlphaDelay, title.Owner) = (new Vector2(0, TitleRise), TitleSeconds / 2, this);
        title.Show(
            World.Texts.Translate("notify_level_title", level),
            size: 68,
            delay: 0,
            speed: TitleSeconds,
            NotifyHudType.Neutral
        );
    }

    /// <summary>
    /// Makes way for a warning, a window or the death screen. A title that has barely been seen comes again afterwards, once no
    /// enemy is near.
    /// </summary>
    void WithdrawTitle()
    {
        if (title?.Owner != this)
            return;
        RemoveTitle();
        if (World.Time.Now - celebratedAt >= TitleReadSeconds)
            return;
        manager.ModelView.CelebratedLevel = experience.Level - 1;
        isTitleWithdrawn = true;
    }

    /// <summary>The title may have returned to its pool meanwhile, and serve another owner.</summary>
    void RemoveTitle()
    {
        if (title?.Owner == this)
            title.Dispose();
        title = null;
    }

    /// <summary>Counts the recipes that have come within reach with the given completed levels.</summary>
    int CountNewRecipes(Range levels) =>
        player.Researches.SortedRecipes.Count(recipe =>
            player.Researches.TryGetResearchByRecipe(recipe, out var research)
            && research is { IsBought: false, Description.LevelRequirement: LevelRequirement { Level: var level } }
            && level - 1 > levels.Start.Value
            && level - 1 <= levels.End.Value
            && research.Description.Requirement.Check(player)
        );

    /// <summary>Writes the level and returns the progress within it.</summary>
    float ShowLevel()
    {
        Container.LevelLabel.Text = $"{experience.Level}";
        return experience.LevelProgress;
    }

    void CheckBoost()
    {
        var current = experience.Modifier.Generate(player);
        var isActive = Math.Abs(current - 1) > 0.001 && view.IgnoreBoostLevel > experience.CurrentLevelIndex + 1;
        if (current == multiplier && isActive == isBoostActive)
            return;
        (multiplier, isBoostActive) = (current, isActive);
        Container.BarAnimation.Bar.Color = CurrentColor;
        Container.ExpBoostGo.Active = isActive;
        Container.BoostAmountLabel.Text = string.Format(view.BoostString, Math.Round((current - 1) * 100));
    }
}
