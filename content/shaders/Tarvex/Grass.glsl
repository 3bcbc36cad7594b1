#define VERTEX_LIGHTING
#include common
#include lighting
#include border

// Alpha-tested tufts from an atlas. Vertex red is 0 at the root and 1 at the tip. Lit per vertex, because the quads overlap.
#ifdef VERTEX
#include place
#include wind

out vec3 tint;
out vec3 haze;
out vec2 texturePoint;

void main() {
    vec3 world = placed(position);
    vec3 light = toLight(withBorder(vec3(1.0), world)) * lightAt(world, vec3(0.0, 1.0, 0.0));
    gl_Position = seen(world + bent(world, 0.1 * color.r));
    haze = throughAir(vec3(0.0), world);
    tint = throughAir(light, world) - haze;
    texturePoint = uv;
}
#endif

#ifdef FRAGMENT
in vec3 tint;
in vec3 haze;
in vec2 texturePoint;
out vec4 result;

uniform sampler2D _MainTex;

void main() {
    vec4 surface = texture(_MainTex, texturePoint);
    if (surface.a < 0.45)
        discard;
    result = vec4(toScreen(toLight(surface.rgb / surface.a) * tint + haze), 1.0);
}
#endif
