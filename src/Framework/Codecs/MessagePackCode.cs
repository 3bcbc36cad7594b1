/*
 * Holds the first byte of each MessagePack value, which tells its type and sometimes its content.
 * The decoder's range checks depend on the ascending order of these codes.
 */
namespace Emberhold.Framework.Codecs;

/// <summary>MessagePack format bytes. Extension types are not supported.</summary>
static class MessagePackCode
{
    /// <summary>
    /// The three Fixed codes start ranges whose low bits hold the length: 0x83 is a map of three
    /// entries. A map or array has room for 15, a string for 31.
    /// </summary>
    public const byte FixedMap = 0x80;
    public const byte FixedArray = 0x90;
    public const byte FixedStr = 0xA0;
    public const byte Nil = 0xC0;
    public const byte False = 0xC2;
    public const byte True = 0xC3;
    public const byte Bin8 = 0xC4;
    public const byte Bin16 = 0xC5;
    public const byte Bin32 = 0xC6;
    public const byte Real32 = 0xCA;
    public const byte Real64 = 0xCB;
    public const byte UnsignedInt8 = 0xCC;
    public const byte UnsignedInt16 = 0xCD;
    public const byte UnsignedInt32 = 0xCE;
    public const byte UnsignedInt64 = 0xCF;
    public const byte SignedInt8 = 0xD0;
    public const byte SignedInt16 = 0xD1;
    public const byte SignedInt32 = 0xD2;
    public const byte SignedInt64 = 0xD3;
    public const byte Str8 = 0xD9;
    public const byte Str16 = 0xDA;
    public const byte Str32 = 0xDB;
    public const byte Array16 = 0xDC;
    public const byte Array32 = 0xDD;
    public const byte Map16 = 0xDE;
    public const byte Map32 = 0xDF;
    public const byte NegativeFixed = 0xE0;
}
