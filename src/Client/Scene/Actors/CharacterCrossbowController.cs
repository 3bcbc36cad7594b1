using Emberhold.Client.App;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors;

/// <summary>Shows the belt crossbow once the player has earned it.</summary>
public sealed class CharacterCrossbowController(SceneObject crossbow) : Component, IStart
{
    const string FlagId = "mechanic_quest_end";

    BoolFlag? flag;

    public void Start()
    {
        crossbow.Active = false;
        if (GameManager.Instance?.Player?.BoolFlags.GetValueOrDefault(FlagId) is not { } earned)
            return;
        flag = earned;
        flag.Changed += Show;
        Show();
    }

    protected override void OnDestroyed() => flag?.Changed -= Show;

    void Show() => crossbow.Active |= flag!.IsActive;
}
