using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Game.Model.Characters;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Clearing;

/// <summary>The clearing with the survivor of the player: he stands where he went the last time, and grows hungry.</summary>
public sealed class PlayedClearing : Component
{
    internal static void Register(AssetLibrary assets) =>
        assets.AddTemplate(
            "Scenes/clearing",
            static () =>
            {
                var scene = new SceneObject("played clearing");
                scene.AddComponent<PlayedClearing>();
                return scene;
            }
        );

    protected override void OnWake()
    {
        var manager = GameManager.Instance!;
        var character = manager.Player!.Character;
        CampScene.Build(World).AddComponent(new Body(character));
        SurvivorPanel.Build(manager).MoveTo(World.Scene);
        character.SwitchConsumable(true);
    }

    /// <summary>Tells the model where he is.</summary>
    sealed class Body(CharacterModel character) : Component, ILateUpdate
    {
        protected override void OnWake()
        {
            if (character.InitedPosition)
                (Transform.Position, Transform.Yaw) = (character.Position, character.Rotation.Y);
            character.InitPosition();
        }

        public void LateUpdate()
        {
            if (character.Position == Transform.Position)
                return;
            character.SyncPositionFromTransform(Transform.Position);
            character.SetRotation(new Vector3(0, Transform.Yaw, 0), sendEvent: false);
            CryptoManager.BumpVersion();
        }
    }
}
