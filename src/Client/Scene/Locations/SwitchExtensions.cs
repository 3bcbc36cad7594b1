using System.Collections;
using Emberhold.Client.Common.Tweens;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations;

/// <summary>Helpers for template parts that switch between two states.</summary>
static class SwitchExtensions
{
    public static void SetActive(this List<SceneObject> objects, bool active)
    {
        foreach (var part in objects)
            part.Active = active;
    }

    public static void PlayTowards(this TweenVector3Animation tween, bool end, bool immediately)
    {
        tween.Stop();
        if (end)
            tween.Play(immediately);
        else
            tween.PlayInvert(immediately);
    }

    /// <summary>Runs an action after some seconds, as a routine of the component.</summary>
    public static void After(this Component owner, double seconds, Action action)
    {
        if (seconds > 0)
            owner.StartRoutine(Run());
        else
            action();

        IEnumerator Run()
        {
            yield return Wait.Seconds(seconds);
            action();
        }
    }
}
