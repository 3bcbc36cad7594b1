namespace Emberhold.Framework.Codecs;

/// <summary>
/// Limits the depth and the number of nodes of a decoded tree: deep input would overflow the stack, and a node takes up
/// to a hundred times the memory of its one or two bytes of input.
/// </summary>
struct TreeGuard(int maxNodes)
{
    const int MaxDepth = 256;

    int depth;
    int nodes;

    public void Add()
    {
        if (++nodes > maxNodes)
            throw new FormatException($"More than {maxNodes} values");
    }

    public void Enter()
    {
        if (++depth > MaxDepth)
            throw new FormatException();
    }

    public void Leave() => depth--;
}
