using Emberhold.Client.App;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Appearance;

/// <summary>The survivor's figure inside a dialog. The dialog supplies camera, light and rotation.</summary>
public sealed class CharacterPreview : IDisposable
{
    /// <summary>Indexed by gender.</summary>
    public static readonly IReadOnlyList<string> TemplatePaths =
    [
        "Prefabs/LocationScreen/Characters/Survivor/character_man_ui",
        "Prefabs/LocationScreen/Characters/Survivor/character_woman_ui",
    ];

    readonly SceneObject parent;
    readonly GameManager? manager;

    /// <param name="manager">Only a figure that holds items needs it.</param>
    public CharacterPreview(int gender, SceneObject parent, GameManager? manager = null)
    {
        (this.parent, this.manager) = (parent, manager);
        Recreate(gender);
    }

    /// <summary>Null after disposal.</summary>
    public CharacterContainer? Container { get; private set; }

    public SkinnedRenderer? MeshRenderer => Container?.MeshRenderer;

    public void Recreate(int gender)
    {
        Dispose();
        Container = World
            .Current.Assets.Find<Template>(TemplatePaths[gender == 0 ? 0 : 1])!
            .Create<CharacterContainer>(parent);
        Container.AnimatorController.Init(manager);
    }

    /// <param name="extraRenderers">Further renderers that get the same mesh and texture.</param>
    public void GenerateBody(CharacterGenerationData data, params ReadOnlySpan<SkinnedRenderer> extraRenderers)
    {
        if (MeshRenderer is { } renderer)
            CharacterGenerationController.GenerateBody(
                [.. extraRenderers, renderer],
                data,
                CharacterVisualContext.Preview(CharacterType.Player)
            );
    }

    public void SetLayer(int layer) => Container?.Object.SetLayer(layer, withChildren: true);

    public void Dispose()
    {
        if (Container.Exists())
        {
            Container.AnimatorController.Dispose();
            Container.Object.Active = false;
            Container.Object.Destroy();
        }
        Container = null;
    }
}
