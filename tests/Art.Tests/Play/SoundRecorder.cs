using System.Reflection;
using Emberhold.Client.App;
using Emberhold.Client.Common.Sounds;

namespace Emberhold.Art.Tests.Play;

/// <summary>A silent sound manager that lists what it was asked to play.</summary>
public class SoundRecorder : DispatchProxy
{
    public List<string> Sounds { get; } = [];

    public List<string> Music { get; } = [];

    /// <summary>Replaces the game's sound manager.</summary>
    public static SoundRecorder Attach(GameManager game)
    {
        game.SoundManager = Create<ISoundManager, SoundRecorder>();
        return (SoundRecorder)game.SoundManager;
    }

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        if (targetMethod!.Name == nameof(ISoundManager.PlaySound))
            Sounds.Add((string)args![0]!);
        else if (targetMethod.Name == nameof(ISoundManager.ChangeMusic) && Music.LastOrDefault() != (string)args![0]!)
            Music.Add((string)args[0]!);
        if (targetMethod.ReturnType == typeof(bool))
            return targetMethod.Name == $"get_{nameof(ISoundManager.IsInited)}";
        return targetMethod.ReturnType == typeof(float) ? 0f : null;
    }
}
