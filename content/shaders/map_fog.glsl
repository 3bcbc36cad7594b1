#pragma keywords FOGMASKDISABLED
#include common

// Fog of war: banks of faceted cloud over the world map, which sink into the ground where the mask shows revealed regions. The mesh
// is in world space.

#ifdef VERTEX
uniform sampler2D _GlobalMapMask;
uniform mat4 _GlobalMapFogMatrix;
out vec3 worldPosition;
flat out vec3 shade;

void main()
{
    const float below = -4.0;
#ifdef FOGMASKDISABLED
    float revealed = 1.0;
#else
    vec4 mask = _GlobalMapFogMatrix * vec4(position.x, 0.0, position.z, 1.0);
    float revealed = textureLod(_GlobalMapMask, clamp(mask.xy / mask.w, 0.01, 0.99), 0.0).r;
#endif
    // The banks rise and fall slowly, each in its own time.
    float swell = 0.25 * sin(eye.w * 0.5 + position.x * 0.4 + position.z * 0.7);
    worldPosition = vec3(position.x, mix(position.y + swell, below, smoothstep(0.1, 0.9, revealed)), position.z);
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
    shade = color.rgb;
}
#endif

#ifdef FRAGMENT
// The light on clouds and haze at this hour, compared with the afternoon.
uniform vec4 _MapHaze;
in vec3 worldPosition;
flat in vec3 shade;
out vec4 fragColor;

void main()
{
    vec3 facet = normalize(cross(dFdx(worldPosition), dFdy(worldPosition)));
    float light = 0.84 + 0.2 * dot(facet * sign(facet.y), normalize(vec3(-0.8, 0.4, -0.2)));
    fragColor = vec4(shade * light * _MapHaze.rgb, 1.0);
}
#endif
