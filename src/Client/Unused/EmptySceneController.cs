using Emberhold.Client.App;
using Emberhold.Client.Scene;

namespace Emberhold.Client.Unused;

/// <summary>A main scene with no content, ready as soon as it is initialized.</summary>
public sealed class EmptySceneController : SceneControllerBase, IMainSceneController
{
    public IUiController? UiController => null;

    public bool IsHome => false;

    public void SetEnableFog(bool enable) { }

    public override void Init(GameManager manager)
    {
        base.Init(manager);
        CallInitCompleted();
    }
}
