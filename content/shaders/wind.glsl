// Wind displacement at a world position, scaled by softness. Gusts travel along the wind direction.
vec3 bent(vec3 place, float softness)
{
    float along = dot(place.xz, wind.xz);
    float gust = sin(along * 0.35 - eye.w * 1.7) * 0.6 + sin(along * 0.9 + place.z * 0.4 - eye.w * 3.1) * 0.4;
    vec3 way = wind.xyz * (softness * (0.45 + 0.55 * gust));
    // Lower the vertex so that bending roughly preserves length.
    return way - vec3(0.0, 0.5 * dot(way, way), 0.0);
}
