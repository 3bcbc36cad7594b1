#pragma keywords FOG

#if defined(FRAGMENT) || defined(VERTEX_LIGHTING)
// Distance and height fog, with in-scattering towards the sun.
vec3 throughAir(vec3 light, vec3 position)
{
#ifdef FOG
    vec3 way = position - eye.xyz;
    float far = length(way);
    float seen = clamp(far * fog.x + fog.y, 0.0, 1.0);
    seen *= 1.0 - numbers.x * clamp(position.y * fog.z + fog.w, 0.0, 1.0);
    float towards = max(dot(way, sunDirection.xyz) / far, 0.0);
    vec3 air = mix(fogColor.rgb, sunGlow.rgb, sunGlow.a * towards * towards * towards);
    return mix(air, light, seen);
#else
    return light;
#endif
}
#endif
