using System.Collections.Concurrent;
using Emberhold.Framework.Diagnostics;
using SkiaSharp;

namespace Emberhold.Platform.Text;

[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
}

/// <summary>A font family. Missing characters come from the fallback font, then from any system font.</summary>
public sealed class Font
{
    const string Inter = "/usr/share/fonts/opentype/inter/";
    const string DejaVu = "/usr/share/fonts/truetype/dejavu/";

    static readonly Lazy<Family[]> SystemFonts = new(() =>
        Array.ConvertAll(
            SKFontManager.Default.GetFontFamilies(),
            static name => new Family(SKFontManager.Default.MatchFamily(name))
        )
    );

    static readonly ConcurrentDictionary<int, Face?> SystemFallbackCache = new();

    /// <summary>For body text.</summary>
    public static readonly Font Body = new(
        $"{Inter}Inter-Regular.otf",
        $"{Inter}Inter-Bold.otf",
        $"{Inter}Inter-Italic.otf",
        $"{Inter}Inter-BoldItalic.otf"
    );

    /// <summary>For titles and large numbers.</summary>
    public static readonly Font Heading = new(
        $"{Inter}InterDisplay-SemiBold.otf",
        $"{Inter}InterDisplay-ExtraBold.otf",
        $"{Inter}InterDisplay-SemiBoldItalic.otf",
        $"{Inter}InterDisplay-ExtraBoldItalic.otf"
    );

    static readonly Font Fallback = new(
        $"{DejaVu}DejaVuSans.ttf",
        $"{DejaVu}DejaVuSans-Bold.ttf",
        $"{DejaVu}DejaVuSans.ttf",
        $"{DejaVu}DejaVuSans-Bold.ttf"
    );

    readonly Lazy<Face>[] faces;

    Font(params string[] files) => faces = Array.ConvertAll(files, static file => new Lazy<Face>(() => Load(file)));

    /// <summary>True if the font, or optionally a fallback, has a glyph for the character.</summary>
    public bool Has(int character, bool withFallbacks = true) =>
        GetFace(FontStyle.Normal).Has(character)
        || withFallbacks && FindFallback(character, FontStyle.Normal) is not null;

    internal Face GetFace(FontStyle style) => faces[(int)style].Value;

    internal Face GetFace(FontStyle style, int character)
    {
        var own = GetFace(style);
        return own.Has(character) ? own : FindFallback(character, style) ?? own;
    }

    static Face? FindFallback(int character, FontStyle style)
    {
        var fallback = Fallback.GetFace(style);
        return fallback.Has(character)
            ? fallback
            : SystemFallbackCache.GetOrAdd(
                character,
                static character => Array.Find(SystemFonts.Value, family => family.CanDraw(character))?.Face
            );
    }

    static Face Load(string file)
    {
        if (File.Exists(file) && SKTypeface.FromFile(file) is { } typeface)
            return new Face(typeface);
        Log.Error($"Font {file} is missing; using the system default");
        return new Face(SKTypeface.Default);
    }

    /// <summary>A system font, loaded only when one of its glyphs is needed.</summary>
    sealed class Family(SKTypeface typeface)
    {
        readonly SKFont outlines = new(typeface);
        readonly Lazy<Face> face = new(() => new Face(typeface));

        public Face Face => face.Value;

        /// <summary>Rejects bitmap-only fonts and formats that the shaper cannot read.</summary>
        public bool CanDraw(int character)
        {
            if (outlines.GetGlyph(character) is not (> 0 and var glyph))
                return false;
            using var outline = outlines.GetGlyphPath(glyph);
            return outline is not null && Face.Has(character);
        }
    }
}
