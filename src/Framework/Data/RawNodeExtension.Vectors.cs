/*
 * Builds vectors and colours from numbers stored in data nodes. A getter for a single value reads
 * the numbers with GetFloatList or GetByteList, checks their count, and hands them to the overload
 * that takes the bare numbers and indexes them without a check of its own. The getters for whole
 * lists convert row by row through those same overloads but have no default, so a row with too few
 * numbers throws.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;

namespace Emberhold.Framework.Data;

// Vectors and colours are stored as lists of numbers.
public static partial class RawNodeExtension
{
    /// <summary>
    /// The count must match exactly: one or three numbers give the default, as does a missing key,
    /// whose list is empty. A stored null still throws in ReadList.
    /// </summary>
    public static Vector2 GetVector2(this DataNode node, string key, Vector2 defaultValue = default) =>
        node.GetFloatList(key) is { Count: 2 } numbers ? numbers.GetVector2() : defaultValue;

    public static Vector3 GetVector3(this DataNode node, string key, Vector3 defaultValue = default) =>
        node.GetFloatList(key) is { Count: 3 } numbers ? numbers.GetVector3() : defaultValue;

    /// <summary>Like <c>GetVector3</c>, but ignores numbers after the third.</summary>
    public static Vector3 GetLeadingVector3(this DataNode node, string key, Vector3 defaultValue = default) =>
        node.GetFloatList(key) is { Count: >= 3 } numbers ? numbers.GetVector3() : defaultValue;

    /// <summary>
    /// Only an empty list gives the default; one to three numbers throw when the fourth is indexed.
    /// </summary>
    public static Vector4 GetVector4(this DataNode node, string key, Vector4 defaultValue = default) =>
        node.GetFloatList(key) is { Count: > 0 } numbers ? numbers.GetVector4() : defaultValue;

    public static Color GetColor(this DataNode node, string key, Color defaultValue = default) =>
        node.GetFloatList(key) is { Count: > 0 } numbers ? numbers.GetColor() : defaultValue;

    public static Color32 GetColor32(this DataNode node, string key, Color32 defaultValue = default) =>
        node.GetByteList(key) is { Count: > 0 } numbers ? numbers.GetColor32() : defaultValue;

    /// <summary>Reads a hexadecimal colour: RGB, RGBA, RRGGBB or RRGGBBAA.</summary>
    public static Color GetColorHex(this DataNode node, string key, Color defaultValue = default) =>
        Color32.TryParseHex(node.GetString(key), out var color) ? color : defaultValue;

    public static Vector2 GetVector2(this List<float> numbers) => new(numbers[0], numbers[1]);

    public static Vector3 GetVector3(this List<float> numbers) => new(numbers[0], numbers[1], numbers[2]);

    public static Vector4 GetVector4(this List<float> numbers) => new(numbers[0], numbers[1], numbers[2], numbers[3]);

    /// <summary>
    /// Alpha is taken only from a list of exactly four numbers and is otherwise 1, so [0.2, 0.4,
    /// 0.6] is opaque.
    /// </summary>
    public static Color GetColor(this List<float> numbers) =>
        new(numbers[0], numbers[1], numbers[2], numbers.Count == 4 ? numbers[3] : 1);

    public static Color32 GetColor32(this List<byte> numbers) =>
        new(numbers[0], numbers[1], numbers[2], numbers.Count == 4 ? numbers[3] : (byte)255);

    /// <summary>
    /// Numbers after the second in a row are ignored here, unlike in the getter for a single
    /// vector.
    /// </summary>
    public static List<Vector2> GetVector2List(this DataNode node, string key) =>
        ReadRows(node, key, RawValue.ToFloat).ConvertAll(GetVector2);

    public static List<Vector3> GetVector3List(this DataNode node, string key) =>
        ReadRows(node, key, RawValue.ToFloat).ConvertAll(GetVector3);

    public static List<Vector4> GetVector4List(this DataNode node, string key) =>
        ReadRows(node, key, RawValue.ToFloat).ConvertAll(GetVector4);

    /// <summary>
    /// Passes the row index to ReadList, so an error in the third row is reported as "element 2".
    /// </summary>
    public static List<Color> GetColorList(this List<object?> list) =>
        [.. list.Select((row, i) => ReadList(i, row, RawValue.ToFloat).GetColor())];

    /// <summary>
    /// Components are whole bytes: 256 throws OverflowException, and a fraction such as 0.4 rounds
    /// to 0.
    /// </summary>
    public static List<Color32> GetColor32List(this List<object?> list) =>
        [.. list.Select((row, i) => ReadList(i, row, RawValue.ToByte).GetColor32())];

    /// <summary>Returns the 16 bytes in RFC 4122 network byte order.</summary>
    public static byte[] GetBytesUUID(this Guid guid) => guid.ToByteArray(bigEndian: true);
}
