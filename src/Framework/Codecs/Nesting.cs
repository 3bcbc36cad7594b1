namespace Emberhold.Framework.Codecs;

/// <summary>How deep a decoder is inside its input: nesting without end would use up the stack.</summary>
internal struct Nesting
{
    private const int Deepest = 256;

    private int _depth;

    public void Enter()
    {
        if (++_depth > Deepest)
            throw new FormatException();
    }

    public void Leave() => _depth--;
}
