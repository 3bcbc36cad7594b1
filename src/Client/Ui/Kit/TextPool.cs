using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Kit;

/// <summary>A label that texts borrow.</summary>
public sealed class TextPoolItem(TextPool pool, Label text)
{
    public TextPool Pool { get; } = pool;

    public Label Text { get; } = text;

    /// <summary>Who has it, also while it waits to go back; none in the pool.</summary>
    internal CustomText? Owner { get; set; }
}

/// <summary>
/// The labels of all texts that are not seen. They are kept by the number of letters they have room for: a text gets one
/// back that is as large as the one it had, and none has to grow.
/// </summary>
public sealed class TextPool : Component, ILateUpdate
{
    public const int DefaultInfoSize = 8;

    [ThreadStatic]
    static TextPool? instance;

    readonly Dictionary<int, Stack<TextPoolItem>> bySize = [];
    readonly List<TextPoolItem> returning = [];

    /// <summary>Made when the first text needs it; it outlives every scene.</summary>
    public static TextPool Instance
    {
        get
        {
            if (!instance.Exists())
                instance = World.Current.Permanent.Create("texts").AddComponent<TextPool>();
            return instance;
        }
    }

    /// <summary>One of the size, else a small one, else a new one.</summary>
    public TextPoolItem GetText(CustomText owner, int size)
    {
        if (!OfSize(size).TryPop(out var item) && !OfSize(DefaultInfoSize).TryPop(out item))
            item = new TextPoolItem(this, SceneObject.Rectangle("label", Object).AddComponent<Label>());
        item.Owner = owner;
        item.Text.Enabled = true;
        return item;
    }

    /// <summary>
    /// Hides it now and takes it back at the end of the frame: an object that is being switched off keeps its children.
    /// </summary>
    /// <returns>How many letters it has room for.</returns>
    public int Release(TextPoolItem item)
    {
        item.Text.Enabled = false;
        returning.Add(item);
        return SizeOf(item);
    }

    /// <summary>Only for the text that has it.</summary>
    public void ReleaseImmediate(TextPoolItem item, CustomText owner)
    {
        if (item.Owner == owner)
            Return(item);
    }

    /// <summary>The next scene has other texts: every label is a small one again.</summary>
    public void SceneUnload()
    {
        var small = OfSize(DefaultInfoSize);
        foreach (var (size, items) in bySize)
            while (size != DefaultInfoSize && items.TryPop(out var item))
                small.Push(item);
    }

    public void LateUpdate()
    {
        foreach (var item in returning)
            Return(item);
        returning.Clear();
    }

    public void ShowTextPoolStatistic()
    {
        Log.Info("====================== TextPool Statistics ======================");
        foreach (var (size, items) in bySize)
            Log.Info($"Size: {size}, Count: {items.Count}");
        var letters = bySize.Sum(static kept => kept.Key * kept.Value.Count);
        Log.Info($"TotalSize: {letters}, TotalCount: {bySize.Values.Sum(static items => items.Count)}");
    }

    static int SizeOf(TextPoolItem item) => Math.Max(item.Text.Capacity, DefaultInfoSize);

    /// <summary>One that was destroyed with its text is gone.</summary>
    void Return(TextPoolItem item)
    {
        if (item.Owner is null || !item.Text.Exists() || IsDestroyed)
            return;
        item.Owner = null;
        item.Text.Enabled = false;
        item.Text.Object.SetParent(Object);
        OfSize(SizeOf(item)).Push(item);
    }

    Stack<TextPoolItem> OfSize(int size)
    {
        if (!bySize.TryGetValue(size, out var items))
            bySize[size] = items = [];
        return items;
    }
}
