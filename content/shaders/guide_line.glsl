#include common

// Dashes on the ground that run away from the player and fade out after a few metres.
#ifdef VERTEX
#include transform

out vec3 fromPlayer;

// The player's position in xyz.
uniform vec4 _Cutaway = vec4(0.0);

void main()
{
    vec3 world = objectToWorld(position);
    fromPlayer = world - _Cutaway.xyz;
    gl_Position = worldToClip(world);
}
#endif

#ifdef FRAGMENT
in vec3 fromPlayer;
out vec4 fragColor;

uniform vec4 _Color = vec4(1.0);

const float DashesPerMetre = 1.6;
const float MetresPerSecond = 1.2;
const float FadeStart = 3.5;
const float FadeEnd = 7.0;

void main()
{
    float metres = length(fromPlayer.xz);
    float isDash = step(fract((metres - eye.w * MetresPerSecond) * DashesPerMetre), 0.55);
    fragColor = vec4(_Color.rgb, _Color.a * isDash * (1.0 - smoothstep(FadeStart, FadeEnd, metres)));
}
#endif
