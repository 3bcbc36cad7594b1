#pragma keywords PLANAR_REFLECTION
#include common
#include lighting
#include border

// Standing water with slow ripples. Vertex blue rises towards the shore, where iron turns the water red.
#ifdef VERTEX
#include transform

out vec3 worldPosition;
out vec4 clipPosition;
out float shore;

void main() {
    worldPosition = objectToWorld(position);
    gl_Position = clipPosition = worldToClip(worldPosition);
    shore = color.b;
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec4 clipPosition;
in float shore;
out vec4 fragColor;

uniform vec4 _Color = vec4(0.2, 0.16, 0.16, 0.8);
uniform vec4 _ShoreColor = vec4(0.5, 0.27, 0.14, 0.7);
#ifdef PLANAR_REFLECTION
uniform sampler2D _ReflectionTex;
#endif

void main() {
    vec2 coord = worldPosition.xz;
    float ripple = sin(coord.x * 2.1 + coord.y * 2.6 + 1.6 * sin(coord.x * 0.8 - coord.y * 0.9 + eye.w * 0.3) + eye.w * 0.7);
    vec4 surface = mix(_Color, _ShoreColor, smoothstep(0.35, 0.72, shore + ripple * 0.03));
    vec3 light = toLinear(applyBorder(surface.rgb, worldPosition, 0.0)) * computeLighting(worldPosition, vec3(0.0, 1.0, 0.0));
    vec3 reflected = ambientAbove.rgb * (0.075 + 0.025 * smoothstep(0.8, 0.95, ripple));
#ifdef PLANAR_REFLECTION
    vec4 reflection = texture(_ReflectionTex, clipPosition.xy / clipPosition.w * 0.5 + 0.5 + ripple * 0.002);
    reflected = mix(reflected, toLinear(reflection.rgb) * 0.25, reflection.a);
#endif
    fragColor = vec4(toneMap(applyFog(light + reflected, worldPosition)), surface.a);
}
#endif
