namespace Emberhold.Platform.Scenes;

/// <summary>
/// A node of the scene graph, with a transform, components and children. Outside a world it is dormant and can be
/// assembled without any hooks running; it awakes synchronously when attached to a live parent or a scene.
/// </summary>
public sealed class SceneObject : Destroyable
{
    readonly List<Component> components = [];
    readonly List<SceneObject> children = [];
    bool active = true;
    bool destroyRequested;
    bool isDestroying;
    CancellationTokenSource? destroySource;

    public SceneObject(string name, SceneObject? parent = null)
        : this(name, new Transform(), parent) { }

    SceneObject(string name, Transform transform, SceneObject? parent)
    {
        Name = name;
        Transform = transform;
        transform.Object = this;
        if (parent is not null)
            SetParent(parent);
    }

    /// <summary>Creates a UI object with a <see cref="RectTransform"/>.</summary>
    public static SceneObject Rectangle(string name, SceneObject? parent = null) =>
        new(name, new RectTransform(), parent);

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>Rendering and physics layer; see <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    public RectTransform Rect =>
        Transform as RectTransform ?? throw new InvalidOperationException($"{Path} has no RectTransform");

    public SceneObject? Parent { get; private set; }

    /// <summary>The scene of a root object; null for children.</summary>
    public Scene? Scene { get; private set; }

    /// <summary>Null while dormant.</summary>
    public World? World { get; private set; }

    /// <summary>In draw and layout order.</summary>
    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own flag; the effective state is <see cref="ActiveInHierarchy"/>.</summary>
    public bool Active
    {
        get => active;
        set
        {
            // Hooks must not reactivate an object that is being destroyed.
            if (active == value || IsDestroyed || (value && isDestroying))
                return;
            active = value;
            Refresh();
            Parent?.Transform.ChildrenChanged();
        }
    }

    public bool ActiveInHierarchy { get; private set; }

    /// <summary>
    /// Stops the frame hooks and routines of the object and its descendants during a pause; see <see cref="FrameTime.IsPaused"/>.
    /// </summary>
    public bool IsPausable
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>Hierarchy path, for log messages.</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>Cancelled when the object is destroyed.</summary>
    public CancellationToken DestroyToken
    {
        get
        {
            if (IsDestroyed)
                return new CancellationToken(true);
            return (destroySource ??= new CancellationTokenSource()).Token;
        }
    }

    /// <summary>True if it or an ancestor is pending destruction.</summary>
    internal bool IsPendingDestroy { get; private set; }

    internal bool IsPausableInHierarchy { get; private set; }

    internal int AwaitingStart { get; set; }

    public T AddComponent<T>()
        where T : Component, new() => AddComponent(new T());

    /// <summary>Attaches a component that was configured before it awakes.</summary>
    public T AddComponent<T>(T component)
        where T : Component
    {
        if (component.Object is not null)
            throw new InvalidOperationException($"{typeof(T).Name} is already on {component.Object.Path}");
        component.Object = this;
        components.Add(component);
        component.Sync();
        return component;
    }

    /// <summary>Returns the first component assignable to the type, or null.</summary>
    public T? GetComponent<T>()
        where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>Searches this object, then its descendants depth first.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !ActiveInHierarchy && World is not null)
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return found;
    }

    public void GetComponentsInChildren<T>(List<T> found, bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !ActiveInHierarchy && World is not null)
            return;
        foreach (var component in components)
            if (component is T match)
                found.Add(match);
        foreach (var child in children)
            child.GetComponentsInChildren(found, includeInactive);
    }

    /// <summary>Searches this object, then its ancestors, including inactive ones.</summary>
    public T? GetComponentInParents<T>()
        where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.GetComponent<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Finds a descendant by name, depth first, including inactive ones.</summary>
    public SceneObject? Find(string name)
    {
        foreach (var child in children)
        {
            if (child.Name == name)
                return child;
            if (child.Find(name) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>True if this is the other object or one of its descendants.</summary>
    public bool IsWithin(SceneObject other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == other)
                return true;
        return false;
    }

    public void SetLayer(int layer, bool withChildren)
    {
        Layer = layer;
        if (withChildren)
            foreach (var child in children)
                child.SetLayer(layer, true);
    }

    /// <summary>Attaches it as the last child, keeping either its local or its world pose.</summary>
    public void SetParent(SceneObject parent, bool keepWorldPose = false)
    {
        if (parent.IsDestroyed)
            throw new InvalidOperationException($"{parent.Name} is destroyed and cannot be a parent");
        if (parent.IsWithin(this))
            throw new InvalidOperationException($"{Path} cannot be parented to itself or a descendant");
        Move(parent, null, keepWorldPose);
    }

    /// <summary>Makes it a root of the scene and awakes it.</summary>
    public void MoveTo(Scene scene, bool keepWorldPose = false) => Move(null, scene, keepWorldPose);

    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings)
                return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent?.Transform.ChildrenChanged();
        }
    }

    /// <summary>Drawn first, below its siblings.</summary>
    public void MoveToFirst() => SiblingIndex = 0;

    /// <summary>Drawn last, on top of its siblings.</summary>
    public void MoveToLast() => SiblingIndex = int.MaxValue;

    /// <summary>
    /// Destroys it at the end of the frame. Until then it stays valid but gets no frame hooks, and children that are
    /// reparented survive.
    /// </summary>
    public void Destroy()
    {
        if (IsDestroyed || destroyRequested)
            return;
        if (World is null)
        {
            DestroyNow();
            return;
        }
        destroyRequested = true;
        World.DestroyLater(this);
        UpdateState(World);
    }

    public void DestroyNow()
    {
        if (IsDestroyed)
            return;
        isDestroying = true;
        // Refresh even if already inactive: this call may come from a disabled hook while others are still pending.
        active = false;
        Refresh();
        // Repeat, because destroyed hooks may attach new children.
        while (NotifyDestroyed()) { }
        MarkDestroyed();
        Siblings?.Remove(this);
        Parent?.Transform.ChildrenChanged();
        Parent = null;
        Scene = null;
    }

    internal void Remove(Component component)
    {
        if (components.Remove(component) && component.AwaitsStart)
            AwaitingStart--;
    }

    internal void RunStarts()
    {
        if (AwaitingStart == 0)
            return;
        for (var i = 0; i < components.Count; i++)
            components[i].StartIfDue();
    }

    List<SceneObject>? Siblings => Parent?.children ?? Scene?.Roots;

    void Move(SceneObject? parent, Scene? scene, bool keepWorldPose)
    {
        if (IsDestroyed || isDestroying)
            throw new InvalidOperationException($"{Name} is destroyed and cannot be moved");
        if (scene is { IsLoaded: false })
            throw new InvalidOperationException($"Scene {scene.Name} is unloaded and cannot receive objects");
        var (position, rotation, scale) = keepWorldPose
            ? (Transform.Position, Transform.Rotation, Transform.WorldScale)
            : default;
        Siblings?.Remove(this);
        Parent?.Transform.ChildrenChanged();
        Parent = parent;
        Scene = scene;
        Siblings?.Add(this);
        Transform.ParentChanged();
        if (keepWorldPose)
            Transform.SetWorldPose(position, rotation, scale);
        Refresh();
        Parent?.Transform.ChildrenChanged();
    }

    /// <summary>Updates the state of the whole subtree, then calls its hooks, parents first.</summary>
    void Refresh()
    {
        // A live object under a dormant parent is inactive until that parent awakes.
        if ((Parent is null ? Scene?.World : Parent.World ?? World) is not { } world)
            return;
        UpdateState(world);
        using var tree = TreeSnapshot.Of(this);
        foreach (var part in tree.Objects)
        {
            for (var i = 0; i < part.components.Count; i++)
                part.components[i].Sync();
            for (var i = 0; i < part.components.Count && !part.ActiveInHierarchy; i++)
                part.components[i].StopRoutines();
        }
    }

    void UpdateState(World world)
    {
        World = world;
        ActiveInHierarchy = active && (Parent?.ActiveInHierarchy ?? true);
        IsPendingDestroy = destroyRequested || Parent is { IsPendingDestroy: true };
        IsPausableInHierarchy = IsPausable || Parent is { IsPausableInHierarchy: true };
        foreach (var child in children)
            child.UpdateState(world);
    }

    /// <summary>
    /// Calls the subtree's destroyed hooks, which may destroy other objects or reparent survivors, as pools do. Returns
    /// false if no hook was left to call.
    /// </summary>
    bool NotifyDestroyed()
    {
        var notifiedAny = false;
        using var tree = TreeSnapshot.Of(this);
        foreach (var part in tree.Objects)
        {
            if (!part.IsWithin(this))
                continue;
            part.isDestroying = true;
            for (var i = part.components.Count; --i >= 0; i = Math.Min(i, part.components.Count))
                notifiedAny |= part.components[i].NotifyDestroyed();
        }
        return notifiedAny;
    }

    void MarkDestroyed()
    {
        foreach (var child in children)
        {
            child.MarkDestroyed();
            // Otherwise a forgotten reference to one widget would keep the whole scene in memory.
            child.Parent = null;
        }
        children.Clear();
        foreach (var component in components)
            component.MarkDestroyed();
        IsDestroyed = true;
        if (destroySource is not null)
            World.Current.MainThread.Cancel(destroySource);
    }

    /// <summary>Pooled pre-order snapshot of a subtree, safe to iterate while handlers modify the hierarchy.</summary>
    readonly struct TreeSnapshot : IDisposable
    {
        [ThreadStatic]
        static Stack<List<SceneObject>>? pool;

        public List<SceneObject> Objects { get; private init; }

        public static TreeSnapshot Of(SceneObject top)
        {
            var objects = pool is { Count: > 0 } ? pool.Pop() : [];
            Collect(top, objects);
            return new TreeSnapshot { Objects = objects };
        }

        public void Dispose()
        {
            Objects.Clear();
            (pool ??= new Stack<List<SceneObject>>()).Push(Objects);
        }

        static void Collect(SceneObject part, List<SceneObject> objects)
        {
            objects.Add(part);
            foreach (var child in part.children)
                Collect(child, objects);
        }
    }
}
