#define VERTEX_LIGHTING
#include common
#include fog

// Mist and gas in the light of the sky, shaded per vertex. Vertex alpha gives the shape.
#ifdef VERTEX
#include transform

uniform vec4 _Color = vec4(1.0);

out vec4 tint;

void main()
{
    vec3 world = objectToWorld(position);
    gl_Position = worldToClip(world);
    tint = color * _Color * instanceTint;
    vec3 light = toLinear(tint.rgb) * (ambientAbove.rgb + 0.35 * sunColor.rgb);
    tint.rgb = toneMap(applyFog(light, world));
}
#endif

#ifdef FRAGMENT
in vec4 tint;
out vec4 fragColor;

void main() { fragColor = tint; }
#endif
