#pragma keywords SWAY DISSOLVE RIM FILL CUTAWAY
#include common
#include lighting
#include surface

#ifdef VERTEX
#include transform
#ifdef SWAY
#include wind
#endif

out vec3 worldPosition;
out vec3 worldNormal;

void main()
{
    worldPosition = objectToWorld(position);
#ifdef SWAY
    // Wind sway grows with the square of the height.
    worldPosition += windOffset(worldPosition, 0.004 * position.y * position.y);
#endif
    gl_Position = worldToClip(worldPosition);
#ifndef CASTER
    worldNormal = objectToWorldNormal(normal);
    outputSurface();
#endif
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec3 worldNormal;
out vec4 fragColor;

#ifdef DISSOLVE
uniform float _Dissolve = 0.0;

// Discards fragments in voxel-sized cells. Returns the glow of cells about to disappear.
float dissolve()
{
    vec3 cell = floor(worldPosition * 14.0);
    float threshold = fract(sin(dot(cell, vec3(12.9898, 78.233, 37.719))) * 43758.5453) * 0.98 + 0.01;
    if (threshold < _Dissolve)
        discard;
    return _Dissolve > 0.0 ? max(1.0 - (threshold - _Dissolve) * 10.0, 0.0) : 0.0;
}
#endif
#ifdef RIM
uniform vec4 _RimColor = vec4(0.0);
#endif
#if defined(CUTAWAY) && !defined(CASTER)
// Centre in xyz, radius in w.
uniform vec4 _Cutaway = vec4(0.0);

// Screen-door transparency where the view ray passes the centre within the radius. The foot of a trunk stays solid.
void cutAway()
{
    float offset = length(cross(normalize(worldPosition - eye.xyz), _Cutaway.xyz - eye.xyz));
    float amount = clamp(_Cutaway.w - offset, 0.0, 1.0) * clamp(worldPosition.y * 4.0 - 2.0, 0.0, 1.0);
    // 4x4 Bayer matrix.
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    int mixed = pixel.x ^ pixel.y;
    int rank = (mixed & 1) << 3 | (pixel.y & 1) << 2 | (mixed & 2) | (pixel.y & 2) >> 1;
    if (float(rank) < amount * 12.0)
        discard;
}
#endif

void main()
{
#ifdef DISSOLVE
    float edgeGlow = dissolve();
#endif
#ifndef CASTER
#ifdef CUTAWAY
    cutAway();
#endif
    vec4 surface = sampleSurface();
    vec3 baseColor = toLinear(surface.rgb);
    vec3 surfaceNormal = normalize(worldNormal);
    vec3 lighting = computeLighting(worldPosition, surfaceNormal);
#ifdef FILL
    // A fill light at the camera keeps characters readable in shadow and at night.
    float facing = max(dot(surfaceNormal, normalize(eye.xyz - worldPosition)), 0.0);
    lighting = max(lighting, vec3(1.0, 0.95, 0.9) * (0.15 + 0.95 * facing * facing));
#endif
    vec3 light = baseColor * (lighting + _EmitValue);
#ifdef RIM
    float edge = 1.0 - max(dot(surfaceNormal, normalize(eye.xyz - worldPosition)), 0.0);
    light += toLinear(_RimColor.rgb) * (_RimColor.a * edge * edge);
#endif
#ifdef DISSOLVE
    light = mix(light, vec3(1.6, 0.6, 0.12), edgeGlow);
#endif
    fragColor = vec4(toneMap(applyFog(light, worldPosition)), surface.a);
#endif
}
#endif
