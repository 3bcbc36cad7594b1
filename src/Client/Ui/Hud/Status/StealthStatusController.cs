/*
 * Turns the alertness of nearby characters into one displayed level. Init looks up the amount that
 * measures alertness for the player's location, and without one the indicator stays hidden.
 * LateUpdate evaluates that amount for each living character except the player, takes the highest
 * and passes it to Show only when the level changes.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.States;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Status;

/// <summary>Shows how alert the most alert living character is, in locations where stealth is tracked.</summary>
public sealed class StealthStatusController : ControllerBase, ILateUpdate
{
    const int MaxLevel = 5;

    /// <summary>
    /// Reused for all measurements to avoid building one per character and frame. Measure
    /// overwrites each key, so a new key must be set there too, or it would carry over from the
    /// previous character.
    /// </summary>
    readonly Arguments arguments = new();
    Characters characters = null!;
    CharacterModel playerCharacter = null!;
    IAmount? alertness;

    public SceneObject Root { get; set; } = null!;

    /// <summary>One state per alert level, starting with level 1.</summary>
    public StateElementBase Levels { get; set; } = null!;

    /// <summary>The id of the amount that measures alertness, by the id of each tracked location.</summary>
    public Dictionary<string, string> Locations { get; set; } = [];

    /// <summary>0 while hidden.</summary>
    public int Level { get; private set; }

    public void Init(GameManager manager, Characters characters, CharacterModel playerCharacter)
    {
        (this.characters, this.playerCharacter) = (characters, playerCharacter);
        // The location is read only here, so after a change of location Init has to run again.
        alertness = Locations.TryGetValue(manager.Player!.GlobalMapMovement.GetLocation().Id, out var amountId)
            ? manager.References.Amounts[amountId]
            : null;
        Show(0);
        CallInited();
    }

    public void LateUpdate()
    {
        if (alertness is null)
            return;
        var highest = 0;
        foreach (var character in characters.Values)
            if (character != playerCharacter && !character.IsDead)
                highest = Math.Max(highest, Measure(alertness, character));
        // Levels count from 1 and states from 0. With a MaxState of 3 there are four levels, so a
        // measured 7 is shown as level 4, which is state 3.
        var level = Math.Min(highest, Math.Min(Levels.MaxState + 1, MaxLevel));
        if (level != Level)
            Show(level);
    }

    protected override void OnDispose()
    {
        // Makes LateUpdate return early, so that it cannot bring the hidden indicator back.
        alertness = null;
        Show(0);
    }

    int Measure(IAmount amount, CharacterModel character)
    {
        // Position and rotation are those of the watching character; the player enters only as the
        // target.
        arguments["x"] = (double)character.Position.X;
        arguments["y"] = (double)character.Position.Y;
        arguments["z"] = (double)character.Position.Z;
        arguments["rotation"] = (double)character.Rotation.Y;
        arguments["source"] = character;
        arguments["target"] = playerCharacter;
        return amount.Generate(character, arguments).ToInt();
    }

    /// <summary>
    /// Keeps the level, the visibility and the state in step. Level 0 leaves the state alone, as it
    /// would become -1.
    /// </summary>
    void Show(int level)
    {
        Level = level;
        Root.Active = level > 0;
        if (level > 0)
            Levels.State = level - 1;
    }
}
