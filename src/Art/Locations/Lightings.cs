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
        Morning = Phase("#FFB884", "#8494B4"),
        Day = Phase("#F8E0B8", "#88A0C0"),
        Evening = Phase("#FFA860", "#7884AC"),
        DarkestNight = Phase("#4A4C70", "#56628E"),
        Night = Phase("#5870A4", "#48608E"),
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
        FogDistance = new Vector2(25, 95),
        FogTint = new Color(1.15f, 1.05f, 0.92f),
    };

    public static void Register(AssetLibrary assets)
    {
        Add("Common", Common);
        Add("Autumn", Common with { Day = Phase("#FAE2B8", "#92A4BE"), FogTint = new Color(1.3f, 1.12f, 0.85f) });
        Add("River", Common with { Day = Phase("#FFEBCC", "#90AECE"), FogTint = new Color(1.2f, 1.2f, 1.15f) });
        Add(
            "Mire",
            Common with
            {
                Morning = Phase("#B0A488", "#7C948E"),
                Day = Phase("#CCC8AC", "#90A4A8"),
                Evening = Phase("#BC9468", "#74888C"),
                Night = Phase("#4C7484", "#48707C"),
                FogDistance = new Vector2(21, 62),
                FogTint = new Color(0.85f, 0.9f, 0.85f),
            }
        );
        Add(
            "Snow",
            Common with
            {
                Morning = Phase("#E0AC90", "#8496C0"),
                Day = Phase("#D0C2AE", "#94AAD2"),
                Evening = Phase("#E09870", "#7884B4"),
                Night = Phase("#48609A", "#405684"),
                FogDistance = new Vector2(23, 70),
                FogTint = new Color(1.3f, 1.2f, 1.1f),
            }
        );
        assets.Add(
            "FixedSunLightSystemData/Underground",
            static () =>
                new FixedSunLightSystemData
                {
                    EnablePointLight = true,
                    SunLightColor = Color.FromHex("#6080A0"),
                    SunLightIntensity = 0.45f,
                    SunLightRotation = new Vector3(65, 10, 0),
                    AmbientSkyColor = Color.FromHex("#3A4860"),
                }
        );

        void Add(string name, SunLightSystemData data) => assets.Add($"SunLightSystemData/{name}", () => data);
    }

    static LightPhase Phase(string light, string ambient) => new(Color.FromHex(light), Color.FromHex(ambient));

    static Curve OverDay(params (float Hour, float Degrees)[] keys) =>
        Curve.Smooth([.. keys.Select(static key => (key.Hour / 24, key.Degrees))]);
}
