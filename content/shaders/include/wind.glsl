// Wind displacement at a world position, scaled by softness. Gusts travel along the wind direction.
vec3 windOffset(vec3 world, float softness)
{
    float phase = dot(world.xz, wind.xz);
    float gust = sin(phase * 0.35 - eye.w * 1.7) * 0.6 + sin(phase * 0.9 + world.z * 0.4 - eye.w * 3.1) * 0.4;
    vec3 offset = wind.xyz * (softness * (0.45 + 0.55 * gust));
    // Lower the vertex so that bending roughly preserves length.
    return offset - vec3(0.0, 0.5 * dot(offset, offset), 0.0);
}
