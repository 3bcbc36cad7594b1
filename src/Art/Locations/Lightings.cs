/*
 * Defines how sun, ambient light, glow and fog change over the day and registers one data set per
 * climate. Common holds the full cycle, and the climates are copies of it that replace some phases
 * or the fog. None replaces the two rotation curves, so a change to the sun's path in Common
 * reaches them all. Underground is a separate, fixed kind of lighting without a day.
 */
using System.Numerics;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;

namespace Emberhold.Art.Locations;

/// <summary>The time-of-day lighting of each climate.</summary>
static class Lightings
{
    // The camera looks along yaw 45. The sun stays behind it or to its side, so that faces turned to the player are lit.
    static readonly SunLightSystemData Common = new()
    {
        // Brighter than white in the morning and evening, because the low sun strikes the ground at a flat angle.
        Morning = new(new Color(1.3f, 0.98f, 0.66f), Color.FromHex("#6C82B4")),
        Day = Phase("#F8DCB0", "#8A9FC8"),
        Evening = new(new Color(1.35f, 0.93f, 0.54f), Color.FromHex("#6474A8")),
        // A violet afterglow: nothing casts a shadow then.
        DarkestNight = Phase("#C0A694", "#7C88B4"),
        Night = Phase("#9A9ABE", "#3E4870"),
        RotationX = OverDay(
            (0, 50),
            (5, 46),
            (6, 24),
            (8, 38),
            (12, 48),
            (16, 40),
            (18, 27),
            (19, 24),
            (20, 42),
            (24, 50)
        ),
        RotationY = OverDay(
            (0, 95),
            (5, 110),
            (6, -35),
            (8, -28),
            (12, -8),
            (15, 80),
            (18, 118),
            (19, 120),
            (20, 85),
            (24, 95)
        ),
        FogDistance = new Vector2(27, 110),
        FogTint = new Color(1.15f, 1.05f, 0.92f),
    };

    public static void Register(AssetLibrary assets)
    {
        Add("Common", Common);
        // This and the next four climates change only the day phase and the fog tint. Their
        // mornings, evenings and nights stay those of Common.
        Add("Autumn", Common with { Day = Phase("#FADEB0", "#8E9EC4"), FogTint = new Color(1.3f, 1.12f, 0.85f) });
        Add("River", Common with { Day = Phase("#FCE6C4", "#8CA8D0"), FogTint = new Color(1.2f, 1.2f, 1.15f) });
        Add("Dust", Common with { Day = Phase("#FCE0B4", "#A2A8C4"), FogTint = new Color(1.35f, 1.2f, 0.95f) });
        Add("Smoke", Common with { Day = Phase("#F8D4AE", "#8E96B6"), FogTint = new Color(1.1f, 0.9f, 0.75f) });
        Add("Glade", Common with { Day = Phase("#F0E0C0", "#989CD2"), FogTint = new Color(1.1f, 1.05f, 1.1f) });
        // Replaces all five phases and pulls the fog in, so that it ends at 75 and not at 110.
        Add(
            "Mire",
            Common with
            {
                Morning = new(new Color(1.1f, 0.95f, 0.72f), Color.FromHex("#7890A0")),
                Day = Phase("#F0E0B8", "#92A4BA"),
                Evening = new(new Color(1.1f, 0.82f, 0.52f), Color.FromHex("#74889C")),
                DarkestNight = Phase("#B8B0A4", "#88A2BC"),
                Night = Phase("#6C90B4", "#4A6A8C"),
                FogDistance = new Vector2(23, 75),
                FogTint = new Color(0.85f, 0.9f, 0.85f),
            }
        );
        // The only climate here to set Glow, which Common leaves at its default. Its fog range is
        // the shortest, from 23 to 70.
        Add(
            "Snow",
            Common with
            {
                Morning = new(new Color(1.05f, 0.8f, 0.64f), Color.FromHex("#7488BC")),
                Day = Phase("#D0C2AE", "#94AAD2"),
                Evening = new(new Color(1.05f, 0.72f, 0.52f), Color.FromHex("#6C7CB4")),
                DarkestNight = Phase("#62608A", "#6070A4"),
                Night = Phase("#4C6088", "#44547A"),
                Glow = new(new Color(0.5f, 0.38f, 0.26f), 4.5f),
                FogDistance = new Vector2(23, 70),
                FogTint = new Color(1.3f, 1.2f, 1.1f),
            }
        );
        // Has its own type and its own key prefix, so it is not found among the climates. It is
        // built when the factory runs, not while registering.
        assets.Add(
            "FixedSunLightSystemData/Underground",
            static () =>
                new FixedSunLightSystemData
                {
                    EnablePointLight = true,
                    Glow = new(new Color(1.4f, 1.05f, 0.68f), 7),
                    SunLightColor = Color.FromHex("#6080A0"),
                    SunLightIntensity = 0.45f,
                    SunLightRotation = new Vector3(65, 10, 0),
                    AmbientSkyColor = Color.FromHex("#3A4860"),
                }
        );

        // The data is built once, when Register runs, and each call of the factory returns that
        // same instance. A change made to it would show for everyone who uses the climate.
        void Add(string name, SunLightSystemData data) => assets.Add($"SunLightSystemData/{name}", () => data);
    }

    /// <summary>
    /// Hex colours end at 1 per channel. Phases that must be brighter, such as the morning with a
    /// red of 1.3, are built from Color values instead.
    /// </summary>
    static LightPhase Phase(string light, string ambient) => new(Color.FromHex(light), Color.FromHex(ambient));

    /// <summary>
    /// Turns hours into fractions of a day: (6, 24) becomes 24 degrees at 0.25. The keys for 0 and
    /// 24 must hold the same angle, as 50 and 95 do above, or the light jumps at midnight.
    /// </summary>
    static Curve OverDay(params (float Hour, float Degrees)[] keys) =>
        Curve.Smooth([.. keys.Select(static key => (key.Hour / 24, key.Degrees))]);
}
