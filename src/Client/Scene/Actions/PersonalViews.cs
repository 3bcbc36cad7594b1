using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Scene.Play;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Needs;
using Emberhold.Game.Model.Actions.Perks;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actions;

sealed class DefecateLocationActionView : CharacterActionView<DefecateLocationAction>
{
    protected override void OnInit()
    {
        PlayUntilEnd("sounds_character_pee");
        AnimatorController.Piss();
        UntilEnd.Add(AnimatorController.StopPiss);
        if (Character.CharacterContainer.UrinePixelate is { } censor)
            UntilEnd.Add(censor).Init(BattleController.LocationCamera);
        StopPoseAtEnd();
        ShowProgress(Action.Duration);
        FollowSpeed();
    }
}

/// <summary>Washing, in a piece of furniture or in a shower of the location.</summary>
sealed class ShowerLocationActionView : CharacterActionView<CleanlinessLocationAction>
{
    protected override void OnInit()
    {
        PlaySound("sounds_interface_main_click");
        FollowSpeed();
        if (Action.Started)
            StartClean();
        Action.StartClean += StartClean;
        UntilEnd.Add(() => Action.StartClean -= StartClean);
    }

    void StartClean()
    {
        if (Objects.LocationTriggers.GetValueOrDefault(Action.Target!) is CleanlinessShowerController shower)
        {
            shower.StartFx();
            UntilEnd.Add(shower.StopFx);
        }
        if (
            BattleController.BuilderController.GetBuildingController(Action.Target as IBuilding)
            is CleanlinessStructureController sauna
        )
        {
            sauna.StartFx();
            UntilEnd.Add(sauna.StopFx);
        }
        PlayUntilEnd("sounds_character_take_a_shower");
        (Character as DressedCharacterController)?.Undress();
        UntilEnd.Add(Character.ModelView.OnUpdateBodyParts);
        AnimatorController.TakeShower();
        StopPoseAtEnd();
        ShowProgress(Action.Duration);
    }
}

class EmotionLocationActionView : CharacterActionView<EmotionLocationAction>
{
    protected override void OnInit()
    {
        Character.PlayEmotion(Action.EmotionId);
        StopPoseAtEnd();
        Action.CompleteFirstPhase += StopPose;
        UntilEnd.Add(() => Action.CompleteFirstPhase -= StopPose);
    }

    void StopPose() => AnimatorController.StopActionStance();
}

/// <summary>Sitting by the fire. The camera centres on it meanwhile, which shows everyone around it.</summary>
sealed class SitByFireLocationActionView : EmotionLocationActionView
{
    const float PanSpeed = 2;
    const float ReturnSeconds = 2;

    /// <summary>Metres by which the player sits back, so that no feet lie in the embers.</summary>
    const float FootRoom = 0.4f;

    CameraModelView Camera => Manager.ModelView.CameraModelView;

    protected override void OnInit()
    {
        base.OnInit();
        if (!Character.IsPlayer || BattleController.Location.FirePosition is not { } fire)
            return;
        var focus = new SceneObject("camera focus", BattleController.Object);
        focus.Transform.Position = fire;
        Camera.SetSmoothFollow(true);
        Camera.SetFollowSpeedModifier(PanSpeed);
        Camera.SetTargetTransformFollow(focus.Transform);
        AnimatorController.Shift.Stance = (Model.Position - fire).OnGround().Normalized() * FootRoom;
        UntilEnd.Add(() =>
        {
            AnimatorController.Shift.Stance = default;
            Camera.ResetToCharacterTransformFollow();
            focus.Destroy();
            BattleController.StartRoutine(Return(Camera));
        });
    }

    static IEnumerator Return(CameraModelView camera)
    {
        camera.ResetFollowSpeedModifier();
        yield return Wait.Seconds(ReturnSeconds);
        camera.SetSmoothFollow(!camera.FollowCharacterTransform);
    }
}

/// <summary>Looking into the distance while the camera pulls back.</summary>
sealed class CharacterZoomOutLocationActionView
    : CharacterActionView<CharacterZoomOutLocationAction, CharacterZoomOutLocationActionViewDescription>
{
    float startDistance;
    float stopHeight;

    CameraSystemController Camera => BattleController.CameraSystemController;

    protected override void OnInit()
    {
        startDistance = Camera.TargetCameraDistance;
        AnimatorController.LookOut();
        StopPoseAtEnd();
        ObserveUpdate(_ => Camera.SetCameraDistance(startDistance + AddedDistance()));
        Action.OnStop += OnStop;
        UntilEnd.Add(() =>
        {
            Action.OnStop -= OnStop;
            Camera.SetCameraDistance(startDistance);
        });
    }

    float AddedDistance()
    {
        var (curves, progress) = (Manager.References.CurveReferences, Action.GetProgress());
        return Action.ExitSequence
            ? stopHeight * curves["CharacterZoomOutCameraHeightOut"].Evaluate(progress - 1)
            : startDistance
                * ViewDescription.HeightMultiplier
                * curves["CharacterZoomOutCameraHeight"].Evaluate(progress);
    }

    void OnStop()
    {
        AnimatorController.StopLookOut();
        AnimatorController.StopActionStance();
        stopHeight = Camera.TargetCameraDistance - startDistance;
    }
}

/// <summary>Plays random tunes, each a set number of times, with pauses between them.</summary>
sealed class PlayGuitarLocationActionView
    : CharacterActionView<PlayGuitarLocationAction, PlayGuitarLocationActionViewDescription>
{
    ISoundUnit? playing;
    string? tune;
    int playsLeft;
    double wait;

    protected override void OnInit()
    {
        Model.CallSetTool(ViewDescription.GuitarToolId);
        Model.CallAnimation(ViewDescription.PlayAnimation, ViewDescription.PlayAnimationIndex, "", -1);
        AnimatorController.Hands.SwitchTool(useTool: true);
        ObserveUpdate(Update);
        UntilEnd.Add(() =>
        {
            playing?.Stop(ViewDescription.FadeOut);
            Model.CallSetTool("");
        });
    }

    void Update(double deltaTime)
    {
        if ((wait -= deltaTime) > 0 || ViewDescription.SoundDict.Count == 0)
            return;
        if (playsLeft <= 0 && playing is not null)
        {
            playing.Stop(ViewDescription.FadeOut);
            (playing, wait) = (null, ViewDescription.FadeOut + ViewDescription.PauseTime);
            return;
        }
        if (playsLeft <= 0)
        {
            var tunes = ViewDescription.SoundDict;
            tune = tunes.Keys.Where(id => id != tune || tunes.Count == 1).ToList().Random(RandomSource.Cosmetic);
            playsLeft = tunes[tune];
        }
        playsLeft--;
        playing = Manager.SoundManager?.PlaySound(tune!, Character.Transform, ViewDescription.FadeIn);
        wait = playing is null ? ViewDescription.PauseTime : playing.Length - ViewDescription.FadeOut;
    }
}

sealed class SpeechLocationActionView : LocationActionView<SpeechLocationAction, SpeechLocationActionViewDescription>
{
    protected override void OnActionComplete()
    {
        if (Action.CharacterModel is { } speaker && BattleController.Characters.TryGetValue(speaker, out var view))
            view.Say(
                ViewDescription.Text,
                ViewDescription.NotifyHudType,
                ViewDescription.Duration,
                ViewDescription.NotifyPriority,
                ViewDescription.Offset
            );
    }
}

sealed class PlaySoundLocationActionView : LocationActionView<ILocationAction, PlaySoundLocationActionViewDescription>
{
    protected override void OnActionComplete() => PlaySound(ViewDescription.Sound);
}

/// <summary>For actions that show only through the states they set.</summary>
sealed class EmptyLocationActionView : LocationActionView<ILocationAction, SimpleLocationActionViewDescription>;

sealed class PersonalViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public PersonalViewTypes()
    {
        Add<DefecateLocationActionView>("defecate");
        Add<ShowerLocationActionView>("furniture_shower", "bunker_shower");
        Add<EmotionLocationActionView>("emotion");
        Add<SitByFireLocationActionView>("sit_by_fire");
        Add<CharacterZoomOutLocationActionView>("character_zoom_out");
        Add<PlayGuitarLocationActionView>("play_guitar");
        Add<SpeechLocationActionView>("speech");
        Add<PlaySoundLocationActionView>("play_sound");
        Add<EmptyLocationActionView>(
            "character_sneak",
            "character_speed_up",
            "character_healing",
            "delay",
            "player_leave_location",
            "player_force_leave_location",
            "show_tutorial_location_leave_dialog"
        );
    }
}
