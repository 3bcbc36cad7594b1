#pragma keywords FOGMASKDISABLED
#include common

// Fog of war: a sheet of drifting cloud over the world map, cut open by the mask of the revealed regions.
// The mesh is in world space.

#ifdef VERTEX
uniform mat4 _GlobalMapFogMatrix;
out vec2 groundPosition;
out vec4 maskPosition;

void main()
{
    groundPosition = position.xz;
    maskPosition = _GlobalMapFogMatrix * vec4(position, 1.0);
    gl_Position = viewProjection * vec4(position, 1.0);
}
#endif

#ifdef FRAGMENT
uniform sampler2D _GlobalMapMask;
uniform sampler2D _MainTex;
// The light on clouds and haze at this hour, compared with the afternoon.
uniform vec4 _MapHaze;
in vec2 groundPosition;
in vec4 maskPosition;
out vec4 fragColor;

void main()
{
#ifdef FOGMASKDISABLED
    discard;
#else
    float revealed = texture(_GlobalMapMask, maskPosition.xy / maskPosition.w).r;
    if (revealed > 0.97)
        discard;
    // Red is the cloud's density and green its sunlit side.
    vec2 cloud = texture(_MainTex, groundPosition * 0.022 + eye.w * vec2(0.004, 0.002)).rg;
    float cover = 1.0 - smoothstep(0.15, 0.62, revealed + (0.5 - cloud.r) * 0.7 * (1.0 - revealed * revealed));
    vec3 shade = mix(vec3(0.33, 0.39, 0.47), vec3(0.66, 0.70, 0.75), cloud.r * 0.55 + cloud.g * 0.45);
    fragColor = vec4(shade * _MapHaze.rgb, cover * (0.74 + 0.26 * cloud.r));
#endif
}
#endif
