namespace Emberhold.Framework.Codecs;

/// <summary>Limits a decoder's recursion depth, so that deeply nested input cannot overflow the stack.</summary>
struct DepthGuard
{
    const int MaxDepth = 256;

    int depth;

    public void Enter()
    {
        if (++depth > MaxDepth)
            throw new FormatException();
    }

    public void Leave() => depth--;
}
