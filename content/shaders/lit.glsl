#pragma keywords SWAY DISSOLVE RIM
#include common
#include lighting
#include surface

#ifdef VERTEX
#include place
#ifdef SWAY
#include wind
#endif

out vec3 worldPosition;
out vec3 worldNormal;

void main()
{
    worldPosition = placed(position);
#ifdef SWAY
    // Wind sway grows with the square of the height.
    worldPosition += bent(worldPosition, 0.004 * position.y * position.y);
#endif
    gl_Position = seen(worldPosition);
#ifndef CASTER
    worldNormal = turned(normal);
    paint();
#endif
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec3 worldNormal;
out vec4 result;

#ifdef DISSOLVE
uniform float _Dissolve = 0.0;

// Discards fragments in voxel-sized cells. Returns the glow of cells about to disappear.
float crumbled()
{
    vec3 bit = floor(worldPosition * 14.0);
    float last = fract(sin(dot(bit, vec3(12.9898, 78.233, 37.719))) * 43758.5453) * 0.98 + 0.01;
    if (last < _Dissolve)
        discard;
    return _Dissolve > 0.0 ? max(1.0 - (last - _Dissolve) * 10.0, 0.0) : 0.0;
}
#endif
#ifdef RIM
uniform vec4 _RimColor = vec4(0.0);
#endif

void main()
{
#ifdef DISSOLVE
    float embers = crumbled();
#endif
#ifndef CASTER
    vec4 surface = painted();
    vec3 own = toLight(surface.rgb);
    vec3 facing = normalize(worldNormal);
    vec3 light = own * (lightAt(worldPosition, facing) + _EmitValue);
#ifdef RIM
    float edge = 1.0 - max(dot(facing, normalize(eye.xyz - worldPosition)), 0.0);
    light += toLight(_RimColor.rgb) * (_RimColor.a * edge * edge);
#endif
#ifdef DISSOLVE
    light = mix(light, vec3(1.6, 0.6, 0.12), embers);
#endif
    result = vec4(toScreen(throughAir(light, worldPosition)), surface.a);
#endif
}
#endif
