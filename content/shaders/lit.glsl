#pragma keywords SWAY DISSOLVE RIM FILL CUTAWAY
#include common
#include lighting
#include surface

#if defined(CUTAWAY) && !defined(CASTER)
// Centre in xyz, radius in w; 0 disables it.
uniform vec4 _Cutaway = vec4(0.0);

// Height of a wall, which is lowered. 0 for everything else, which is dithered.
uniform float _WallHeight = 0.0;
#endif

#ifdef VERTEX
#include transform
#ifdef SWAY
#include wind
#endif

out vec3 worldPosition;
out vec3 worldNormal;

#if defined(CUTAWAY) && !defined(CASTER)
// 1 in build mode, which shows all walls.
uniform float _IsBuilding = 0.0;

// Lowers a wall along the local x axis to its foot if the line of sight to the ground at the centre passes through it.
vec3 lowerWall(vec3 point)
{
    const float reach = 1.6;
    const float foot = 0.45;
    vec3 centre = vec3(_Cutaway.x, 0.0, _Cutaway.z) - objectToWorld(vec3(0.0));
    vec3 camera = eye.xyz - objectToWorld(vec3(0.0));
    vec3 across = vec3(instanceX.z, instanceY.z, instanceZ.z);
    float near = dot(centre, across);
    float far = dot(camera, across);
    if (near * far >= 0.0)
        return point;
    vec3 crossing = mix(centre, camera, near / (near - far));
    float offset = abs(dot(crossing, vec3(instanceX.x, instanceY.x, instanceZ.x)));
    float amount = clamp(3.0 * (reach - offset), 0.0, 1.0) * clamp(3.0 * (_WallHeight - crossing.y), 0.0, 1.0)
        * sign(_Cutaway.w) * (1.0 - _IsBuilding);
    // Not quite flat, so that the upper parts still cover the lower ones.
    point.y -= 0.97 * amount * max(point.y - foot, 0.0);
    return point;
}
#endif

#ifdef DISSOLVE
// The progress at which this facet disappears.
flat out float dissolveAt;
#endif

void main()
{
#ifdef DISSOLVE
    dissolveAt = 0.98 * fract(dot(position, vec3(7.31, 3.17, 5.23)) + dot(normal, vec3(2.39, 4.71, 3.53))) + 0.01;
#endif
    worldPosition = objectToWorld(position);
#ifdef SWAY
    // Wind sway grows with the square of the height.
    worldPosition += windOffset(worldPosition, 0.004 * position.y * position.y);
#endif
    vec3 drawnPosition = worldPosition;
#if defined(CUTAWAY) && !defined(CASTER)
    // Lit as at its full height, because the whole wall still casts its shadow, which would fall on the lowered top.
    if (_WallHeight > 0.0)
        drawnPosition = lowerWall(worldPosition);
#endif
    gl_Position = worldToClip(drawnPosition);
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

flat in float dissolveAt;

// Discards whole facets. Returns the glow of those about to disappear.
float dissolve()
{
    if (dissolveAt < _Dissolve)
        discard;
    return _Dissolve > 0.0 ? max(1.0 - (dissolveAt - _Dissolve) * 10.0, 0.0) : 0.0;
}
#endif
#ifdef RIM
uniform vec4 _RimColor = vec4(0.0);
#endif
#if defined(CUTAWAY) && !defined(CASTER)
// Share of the pixels that stay: none before the centre, half around it, all from the radius on. The foot of a tree or building
// always stays.
float coverage()
{
    vec3 axis = normalize(eye.xyz - _Cutaway.xyz);
    vec3 offset = worldPosition - _Cutaway.xyz;
    float ahead = dot(offset, axis);
    float beside = length(offset - ahead * axis);
    float share = max(clamp(beside - 0.6, 0.0, 0.5), 1.0 - 0.5 * (_Cutaway.w - beside));
    return mix(1.0, min(share, 1.0), clamp(ahead, 0.0, 1.0) * clamp(2.0 * offset.y + 1.2, 0.0, 1.0));
}

// Ordered 4x4 dithering.
float ditherThreshold()
{
    ivec2 p = ivec2(gl_FragCoord.xy) & 3;
    int x = p.x ^ p.y;
    int bits = ((x & 1) << 3) | ((p.y & 1) << 2) | (x & 2) | ((p.y & 2) >> 1);
    return (float(bits) + 0.5) / 16.0;
}
#endif

void main()
{
#ifdef DISSOLVE
    float edgeGlow = dissolve();
#endif
#ifndef CASTER
#ifdef CUTAWAY
    if (_WallHeight == 0.0 && coverage() < ditherThreshold())
        discard;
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
#ifdef FILL
    // Sky light along the upper edges separates them from the ground.
    float skyEdge = (1.0 - facing) * (1.0 - facing) * clamp(0.3 + surfaceNormal.y, 0.0, 1.0);
    light += (ambientAbove.rgb + 0.3 * sunColor.rgb) * (0.55 * skyEdge);
#endif
#ifdef RIM
    float edge = 1.0 - max(dot(surfaceNormal, normalize(eye.xyz - worldPosition)), 0.0);
    light += toLinear(_RimColor.rgb) * (_RimColor.a * edge * edge);
#endif
#ifdef DISSOLVE
    light = mix(light, vec3(0.8, 0.34, 0.1), 0.4 * edgeGlow);
#endif
    fragColor = vec4(toneMap(applyFog(light, worldPosition)), surface.a);
#endif
}
#endif
