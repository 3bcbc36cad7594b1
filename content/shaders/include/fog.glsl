#pragma keywords FOG

#if defined(FRAGMENT) || defined(VERTEX_LIGHTING)
// Distance and height fog, with in-scattering towards the sun.
vec3 applyFog(vec3 light, vec3 position)
{
#ifdef FOG
    vec3 viewRay = position - eye.xyz;
    float viewDistance = length(viewRay);
    float visibility = clamp(viewDistance * fog.x + fog.y, 0.0, 1.0);
    visibility *= 1.0 - parameters.x * clamp(position.y * fog.z + fog.w, 0.0, 1.0);
    float sunAmount = max(dot(viewRay, sunDirection.xyz) / viewDistance, 0.0);
    vec3 scattered = mix(fogColor.rgb, sunGlow.rgb, sunGlow.a * sunAmount * sunAmount * sunAmount);
    return mix(scattered, light, visibility);
#else
    return light;
#endif
}
#endif
