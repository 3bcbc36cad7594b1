#pragma keywords TEXTURED
#include common
#include lighting

// Vertex colour: red runs from 0 at the root to 1 at the tip, green is the blade's brightness. Lit with the ground's
// normal.
#ifdef VERTEX
#include transform
#include wind

out vec3 worldPosition;
out vec4 albedo;
out vec2 texCoord;

uniform vec4 _Color = vec4(0.33, 0.39, 0.24, 1.0);
uniform vec4 _TipColor = vec4(0.55, 0.6, 0.36, 1.0);
uniform float _Softness = 0.22;
uniform float _FadeDistance = 1000.0;

void main()
{
    worldPosition = objectToWorld(position);
    // Shrink into the ground with distance, to hide the pop when the patch is culled.
    worldPosition.y *= clamp((_FadeDistance - distance(worldPosition, eye.xyz)) * 0.15, 0.0, 1.0);
    worldPosition += windOffset(worldPosition, _Softness * color.r * color.r);
    gl_Position = worldToClip(worldPosition);
    albedo = vec4(mix(_Color.rgb, _TipColor.rgb, color.r) * color.g, 1.0) * instanceTint;
    texCoord = uv;
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec4 albedo;
in vec2 texCoord;
out vec4 fragColor;

#ifdef TEXTURED
uniform sampler2D _MainTex;
#endif

void main()
{
    vec4 surface = albedo;
#ifdef TEXTURED
    surface *= texture(_MainTex, texCoord);
    if (surface.a < 0.5)
        discard;
#endif
    vec3 light = toLinear(surface.rgb) * computeLighting(worldPosition, vec3(0.0, 1.0, 0.0));
    fragColor = vec4(toneMap(applyFog(light, worldPosition)), surface.a);
}
#endif
