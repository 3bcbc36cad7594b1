using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Managers;

/// <summary>A part of the program that lives as long as the game manager, which begins and ends it.</summary>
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

/// <summary>A manager beside the game manager on its object: it runs from the first frame on, long before its Init.</summary>
public abstract class ComponentManagerBase : Component, IManager, IUpdate
{
    public abstract void Init(IGameRoot game);

    public abstract void Dispose();

    public virtual void OnUpdate() { }

    void IUpdate.Update() => OnUpdate();
}
