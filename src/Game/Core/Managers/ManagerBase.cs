using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Managers;

/// <summary>A service that the game manager initializes and disposes.</summary>
public interface IManager : IDisposable
{
    void Init(IGameRoot game);
}

/// <summary>A manager that the game manager creates and updates itself.</summary>
public abstract class ManagerBase : IManager
{
    public abstract void Init(IGameRoot game);

    public abstract void Dispose();

    public virtual void OnUpdate() { }
}

/// <summary>
/// A manager that is a component of the game manager's object. It is updated from the first frame, before Init.
/// </summary>
public abstract class ComponentManagerBase : Component, IManager, IUpdate
{
    public abstract void Init(IGameRoot game);

    public abstract void Dispose();

    public virtual void OnUpdate() { }

    void IUpdate.Update() => OnUpdate();
}
