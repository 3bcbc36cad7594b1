#include common
#include air
#include surface

// Ignores lighting: flames, sparks, beams, ground decals.
#ifdef VERTEX
#include place

out vec3 worldPosition;

void main()
{
    worldPosition = placed(position);
    gl_Position = seen(worldPosition);
    paint();
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
out vec4 result;

void main()
{
    vec4 surface = painted();
    vec3 light = toLight(surface.rgb) * (1.0 + _EmitValue);
    result = vec4(toScreen(throughAir(light, worldPosition)), surface.a);
}
#endif
