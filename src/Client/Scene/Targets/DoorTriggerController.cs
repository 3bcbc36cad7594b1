using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

/// <summary>Sits on a character's trigger collider and tells scene triggers which character entered them.</summary>
public sealed class DoorTriggerController : Component
{
    public CharacterModel? CharacterModel { get; set; }
}
