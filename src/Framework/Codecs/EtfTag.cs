namespace Emberhold.Framework.Codecs;

/// <summary>
/// The subset of Erlang external term format tags that credentials use. UTF-8 atoms, process ids, functions and
/// compressed terms are not supported.
/// </summary>
static class EtfTag
{
    public const byte Version = 131;
    public const byte NewFloat = 70;
    public const byte SmallInteger = 97;
    public const byte Integer = 98;
    public const byte Atom = 100;
    public const byte SmallTuple = 104;
    public const byte LargeTuple = 105;
    public const byte Nil = 106;
    public const byte String = 107;
    public const byte List = 108;
    public const byte Binary = 109;
    public const byte SmallBig = 110;
    public const byte Map = 116;

    public const string True = "true";
    public const string False = "false";
    public const string Undefined = "undefined";
}
