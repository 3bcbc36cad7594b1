/*
 * Walks through a whole day in small steps and checks that sky colour, light intensity and light
 * direction never jump, including across midnight, where the hour wraps to 0.
 */
using System.Numerics;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.Platform.Tests.Drawing;

public class DaylightTests
{
    [Fact]
    public void LightingIsContinuousOverTheDay()
    {
        const float step = 0.02f;
        for (var hour = 0f; hour < 24; hour += step)
        {
            var (now, next) = (Daylight.At(hour), Daylight.At((hour + step) % 24));
            Assert.True(Vector4.Distance(now.SkyLow, next.SkyLow) < 0.02f, $"sky colour jumps at {hour}");
            Assert.Equal(now.Intensity, next.Intensity, 0.05f);
            // A quaternion and its negative are the same rotation, hence the absolute value below.
            // A dot product of 0.999 allows a turn of about 5 degrees per step, and bigger jumps
            // pass only while the light is almost out.
            var alignment = Quaternion.Dot(Daylight.RotationAt(hour), Daylight.RotationAt((hour + step) % 24));
            Assert.True(MathF.Abs(alignment) > 0.999f || now.Intensity < 0.05f, $"sun rotation jumps at {hour}");
            Assert.True(
                Vector3.Transform(Vector3.UnitZ, Daylight.RotationAt(hour)).Y < 0,
                $"light from below at {hour}"
            );
        }
    }
}
