#include common

// Dashes that run along a line, away from its start, and fade out after a few metres. The texture repeats once a metre.
#ifdef VERTEX
#include transform

out float metres;

void main()
{
    gl_Position = worldToClip(objectToWorld(position));
    metres = uv.x;
}
#endif

#ifdef FRAGMENT
in float metres;
out vec4 fragColor;

uniform vec4 _Color = vec4(1.0);

const float DashesPerMetre = 1.6;
const float MetresPerSecond = 1.2;
const float FadeStart = 3.5;
const float FadeEnd = 7.0;

void main()
{
    float isDash = step(fract((metres - eye.w * MetresPerSecond) * DashesPerMetre), 0.55);
    fragColor = vec4(_Color.rgb, _Color.a * isDash * (1.0 - smoothstep(FadeStart, FadeEnd, metres)));
}
#endif
