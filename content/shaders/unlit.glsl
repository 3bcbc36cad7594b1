#include common
#include fog
#include surface

// Ignores lighting: flames, sparks, beams, ground decals.
#ifdef VERTEX
#include transform

out vec3 worldPosition;

void main()
{
    worldPosition = objectToWorld(position);
    gl_Position = worldToClip(worldPosition);
    outputSurface();
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
out vec4 fragColor;

void main()
{
    vec4 surface = sampleSurface();
    vec3 light = toLinear(surface.rgb) * (1.0 + _EmitValue);
    fragColor = vec4(toneMap(applyFog(light, worldPosition)), surface.a);
}
#endif
