namespace Emberhold.Framework.Codecs;

/// <summary>How deep a decoder is inside its input: nesting without end would use up the stack.</summary>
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
