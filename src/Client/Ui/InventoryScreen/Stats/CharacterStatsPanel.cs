using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Stats;

/// <summary>The player's name, level, health, needs and combat stats. Changes within one frame animate once.</summary>
public sealed class CharacterStatsPanel : ControllerBase, ILateUpdate
{
    static readonly string[] CombatStats = ["armor", "move_speed_modifier", "attack_speed_modifier"];

    Player player = null!;
    CharacterModel character = null!;
    ExperienceResource experience = null!;
    bool combatStatsChanged;

    public CustomText NameLabel { get; set; } = null!;

    public CustomText LevelNumberLabel { get; set; } = null!;

    public BarAnimation? ExpProgressBar { get; set; }

    public HealthController HealthController { get; set; } = null!;

    /// <summary>By the id of the need's stat; each shows how much is left before the need is at its maximum.</summary>
    public Dictionary<string, HungryLabelComponent> NeedLabels { get; set; } = [];

    public StatLabelComponent AttackLabel { get; set; } = null!;

    public StatLabelComponent ArmorLabel { get; set; } = null!;

    public StatLabelComponent MoveSpeedLabel { get; set; } = null!;

    public StatLabelComponent AttackSpeedLabel { get; set; } = null!;

    public void Init(GameManager manager)
    {
        (player, character) = (manager.Player!, manager.Player!.Character);
        experience = player.Resources.Get<ExperienceResource>("experience");
        player.OnSetPlayerName += ShowName;
        experience.LevelChanged += OnLevelChanged;
        character.MoveBlendChanged += MarkCombatStatsChanged;
        UntilDisposed.Add(() =>
        {
            player.OnSetPlayerName -= ShowName;
            experience.LevelChanged -= OnLevelChanged;
            character.MoveBlendChanged -= MarkCombatStatsChanged;
        });
        UntilDisposed.OnInventory(character.Equip, OnEquipmentChanged);
        UntilDisposed.OnAmount(experience, OnExperienceChanged);
        foreach (var id in CombatStats)
            UntilDisposed.OnAmount(character.Stats[id], OnCombatStatChanged);
        foreach (var id in NeedLabels.Keys)
        {
            var amount = character.Stats[id].GetAmount();
            ShowNeed(character.Stats[id], amount, amount);
            UntilDisposed.OnAmount(character.Stats[id], ShowNeed);
        }
        UntilDisposed.Add(HealthController).Init(manager);
        HealthController.Attach(character);
        CallInited();
        ShowName(player.Name);
        ShowLevel();
        ShowCombatStats(animate: false);
    }

    public void LateUpdate()
    {
        if (combatStatsChanged && InitedController)
            ShowCombatStats(animate: true);
    }

    void MarkCombatStatsChanged() => combatStatsChanged = true;

    void OnEquipmentChanged(IInventories equipment) => MarkCombatStatsChanged();

    void OnCombatStatChanged(IResource stat, double oldValue, double newValue) => MarkCombatStatsChanged();

    void OnLevelChanged(IResource resource, int oldIndex, int newIndex) => ShowLevel();

    void OnExperienceChanged(IResource resource, double oldValue, double newValue) => ShowLevel();

    void ShowName(string name) => NameLabel.Text = name;

    void ShowLevel()
    {
        LevelNumberLabel.Text = $"{experience.Level:00}";
        ExpProgressBar?.SetValue(experience.LevelProgress);
    }

    /// <summary>Hot food can lower the cold below zero, which shows as full warmth.</summary>
    void ShowNeed(IResource need, double oldValue, double newValue) =>
        NeedLabels[need.Id]
            .SetAmount((need.NeedMaximum() - Math.Max(0, newValue)).ToInt(), (oldValue - newValue).ToInt() > 0);

    void ShowCombatStats(bool animate)
    {
        combatStatsChanged = false;
        var speed = character.AvatarDescription.MoveSpeed * (float)character.Stats["move_speed_modifier"].GetAmount();
        AttackLabel.SetAmount(ItemStats.Damage(player.References, character.Weapon, character.WeaponStack), animate);
        ArmorLabel.SetAmount(character.Stats["armor"].GetAmount().ToInt(), animate);
        MoveSpeedLabel.SetAmount((speed * character.GetMaximumMoveBlend() * 10).ToInt(), animate);
        AttackSpeedLabel.SetAmount(
            ItemStats.AttacksPerSecond(character, character.Weapon, character.WeaponStack),
            animate
        );
    }
}
