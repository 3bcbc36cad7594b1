using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>A pooled label.</summary>
public sealed class TextPoolItem(TextPool pool, Label text)
{
    public TextPool Pool { get; } = pool;

    public Label Text { get; } = text;

    /// <summary>The borrower, also while the return is pending; null in the pool.</summary>
    internal CustomText? Owner { get; set; }
}

/// <summary>
/// Pool of labels, bucketed by character capacity so that a text gets back a label that does not have to grow.
/// </summary>
public sealed class TextPool : Component, ILateUpdate
{
    public const int DefaultInfoSize = 8;

    [ThreadStatic]
    static TextPool? instance;

    readonly Dictionary<int, Stack<TextPoolItem>> bySize = [];
    readonly List<TextPoolItem> returning = [];

    /// <summary>Created on first use; survives scene changes.</summary>
    public static TextPool Instance
    {
        get
        {
            if (!instance.Exists())
                instance = World.Current.Permanent.Create("texts").AddComponent<TextPool>();
            return instance;
        }
    }

    /// <summary>Takes a label of the requested size, else of the default size, else creates one.</summary>
    public TextPoolItem GetText(CustomText owner, int size)
    {
        if (!OfSize(size).TryPop(out var item) && !OfSize(DefaultInfoSize).TryPop(out item))
            item = new TextPoolItem(this, SceneObject.Rectangle("label", Object).AddComponent<Label>());
        item.Owner = owner;
        item.Text.Enabled = true;
        return item;
    }

    /// <summary>
    /// Hides the label now and returns it in the late update, because children cannot be reparented while their parent
    /// is being deactivated.
    /// </summary>
    /// <returns>The label's capacity in characters.</returns>
    public int Release(TextPoolItem item)
    {
        item.Text.Enabled = false;
        returning.Add(item);
        return SizeOf(item);
    }

    /// <summary>Does nothing unless the caller owns the label.</summary>
    public void ReleaseImmediate(TextPoolItem item, CustomText owner)
    {
        if (item.Owner == owner)
            Return(item);
    }

    /// <summary>Moves every pooled label into the default bucket, since the next scene has different texts.</summary>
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

    /// <summary>Skips labels that were destroyed with their text.</summary>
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
