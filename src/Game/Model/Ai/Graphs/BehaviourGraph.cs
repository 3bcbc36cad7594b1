using System.Collections.Concurrent;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Assets;

namespace Emberhold.Game.Model.Ai.Graphs;

/// <summary>One NPC's instance of a behaviour tree with a blackboard. See docs/add-a-behaviour.md for the format.</summary>
public sealed class BehaviourGraph
{
    static readonly ConcurrentDictionary<string, DataNode?> Assets = [];

    readonly GraphNode root;

    /// <summary>Throws if the asset has an unknown type, key or variable.</summary>
    public BehaviourGraph(DataNode asset)
    {
        Blackboard = new Blackboard(asset.TryGetNode("blackboard"));
        root = GraphFields.Build<GraphNode>(asset.GetNode("root"), this);
    }

    public static string Folder => Path.Combine(Content.Folder, "graphs");

    public Blackboard Blackboard { get; }

    /// <summary>The static-data ids that the nodes name, for the content check.</summary>
    public List<(string Family, string Id)> ReferencedIds { get; } = [];

    public bool IsRunning => root.IsRunning;

    /// <summary>Returns the parsed asset, or null if there is none or the path leads out of the content folder.</summary>
    public static DataNode? Load(string path) =>
        Assets.GetOrAdd(
            path,
            static path =>
                Content.ReadText("graphs/" + path, ".json") is { } text
                    ? (DataNode?)JsonReader.Read(text, refuseRepeatedKeys: true)
                    : null
        );

    /// <summary>Runs one step, starting from the root if the graph is not running.</summary>
    public NodeStatus Tick(Agent npc) => root.Tick(npc);

    /// <summary>Aborts the running nodes. The blackboard keeps its values.</summary>
    public void End() => root.End();
}

public enum NodeStatus
{
    Running = 1,
    Success,
    Failure,
}

public abstract class GraphNode
{
    public bool IsRunning { get; private set; }

    public NodeStatus Tick(Agent npc)
    {
        if (!IsRunning)
        {
            IsRunning = true;
            OnStart(npc);
        }
        var status = OnUpdate(npc);
        if (status != NodeStatus.Running)
            End();
        return status;
    }

    public void End()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        OnEnd();
    }

    protected virtual void OnStart(Agent npc) { }

    protected abstract NodeStatus OnUpdate(Agent npc);

    /// <summary>Called when the node has finished or was aborted.</summary>
    protected virtual void OnEnd() { }
}

/// <summary>A node that succeeds or fails within one step.</summary>
public abstract class InstantGraphNode : GraphNode
{
    protected sealed override NodeStatus OnUpdate(Agent npc) => TryApply(npc) ? NodeStatus.Success : NodeStatus.Failure;

    protected abstract bool TryApply(Agent npc);
}

public interface IGraphCondition
{
    bool IsTrue(Agent npc);
}

/// <summary>A node's reference to a variable or literal. An unbound field reads as its fallback.</summary>
public sealed class Field<T>(BlackboardVariable? variable, T fallback)
{
    public bool IsBound => variable is not null;

    public T Value
    {
        get => variable?.Value is T value ? value : fallback;
        set => variable?.Value = value;
    }
}

/// <summary>Binds the fields of one node. A value is a literal, or "$name" for a blackboard variable.</summary>
public sealed class GraphFields
{
    readonly HashSet<string> read = ["type"];
    readonly DataNode node;
    readonly BehaviourGraph graph;

    GraphFields(DataNode node, BehaviourGraph graph) => (this.node, this.graph) = (node, graph);

    public static T Build<T>(DataNode node, BehaviourGraph graph)
        where T : class
    {
        var fields = new GraphFields(node, graph);
        var built = FactoryManager.Factory.Build<T>(node.GetString("type"), fields);
        return node.Keys.Except(fields.read).FirstOrDefault() is { } unread
            ? throw new FormatException($"\"{node.GetString("type")}\" has no field \"{unread}\".")
            : built;
    }

    public Field<T> Get<T>(string key, T fallback = default!)
    {
        read.Add(key);
        if (!node.TryGetValue(key, out var raw))
            return new(null, fallback);
        if (raw is not string text || !text.StartsWith('$'))
            return new(new BlackboardVariable(typeof(T), BlackboardSerializer.Convert(typeof(T), raw)), fallback);
        return graph.Blackboard.TryGetValue(text[1..], out var variable) && variable.Type == typeof(T)
            ? new(variable, fallback)
            : throw new FormatException($"\"{key}\" needs a {typeof(T).Name} variable, which \"{text}\" is not.");
    }

    /// <param name="family">The family that the text is an id of.</param>
    public Field<string> GetText(string key, string? family = null)
    {
        var field = Get(key, "");
        if (family is not null)
            graph.ReferencedIds.Add((family, field.Value));
        return field;
    }

    public Field<CharacterModel?> GetTarget() => Get<CharacterModel?>("target");

    public T GetChild<T>(string key)
        where T : class
    {
        read.Add(key);
        return Build<T>(node.GetNode(key), graph);
    }

    public List<T> GetChildren<T>(string key)
        where T : class
    {
        read.Add(key);
        return node.GetNodeList(key).ConvertAll(child => Build<T>(child, graph));
    }
}
