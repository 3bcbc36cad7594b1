namespace Emberhold.Framework.Codecs;

/// <summary>Limits a decoder's recursion depth, so that deeply nested input cannot overflow the stack.</summary>
struct Nesting
{
    const int Deepest = 256;

    int depth;

    public void Enter()
    {
        if (++depth > Deepest)
            throw new FormatException();
    }

    public void Leave() => depth--;
}
