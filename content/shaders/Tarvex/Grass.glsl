#define VERTEX_LIGHTING
#include common
#include lighting
#include border

// Alpha-tested tufts from an atlas. Vertex red is 0 at the root and 1 at the tip. Lit per vertex, because the quads overlap.
#ifdef VERTEX
#include transform
#include wind

out vec3 tint;
out vec3 haze;
out vec2 texCoord;

void main() {
    vec3 world = objectToWorld(position);
    vec3 light = toLinear(applyBorder(vec3(1.0), world, 0.0)) * computeLighting(world, vec3(0.0, 1.0, 0.0));
    gl_Position = worldToClip(world + windOffset(world, 0.1 * color.r));
    haze = applyFog(vec3(0.0), world);
    tint = applyFog(light, world) - haze;
    texCoord = uv;
}
#endif

#ifdef FRAGMENT
in vec3 tint;
in vec3 haze;
in vec2 texCoord;
out vec4 fragColor;

uniform sampler2D _MainTex;

void main() {
    vec4 surface = texture(_MainTex, texCoord);
    if (surface.a < 0.45)
        discard;
    fragColor = vec4(toneMap(toLinear(surface.rgb / surface.a) * tint + haze), 1.0);
}
#endif
