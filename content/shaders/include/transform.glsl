#pragma keywords SKINNED RIBBON CASTER

// World to clip space; the light's clip space in the shadow pass.
vec4 worldToClip(vec3 world)
{
#ifdef CASTER
    return shadowMatrix * vec4(world, 1.0);
#else
    return viewProjection * vec4(world, 1.0);
#endif
}

// Model to world space, by bone matrices or by the instance matrix.
#ifdef SKINNED
uniform samplerBuffer boneRows;

mat3x4 bone(float index)
{
    int first = int(instanceX.x) + int(index) * 3;
    return mat3x4(texelFetch(boneRows, first), texelFetch(boneRows, first + 1), texelFetch(boneRows, first + 2));
}

mat3x4 skinMatrix()
{
    mat3x4 rows = bone(bones.x);
    // Most low-poly vertices have a single bone.
    if (weights.y > 0.0)
    {
        rows = rows * weights.x + bone(bones.y) * weights.y;
        if (weights.z > 0.0)
            rows += bone(bones.z) * weights.z + bone(bones.w) * weights.w;
    }
    return rows;
}

vec3 objectToWorld(vec3 point) { return vec4(point + swelling * instanceX.y, 1.0) * skinMatrix(); }

vec3 objectToWorldNormal(vec3 direction) { return vec4(direction, 0.0) * skinMatrix(); }
#else
vec3 objectToWorld(vec3 point)
{
    vec4 local = vec4(point, 1.0);
    vec3 world = vec3(dot(instanceX, local), dot(instanceY, local), dot(instanceZ, local));
#ifdef RIBBON
    // Both ribbon vertices lie on the centre line; expand them perpendicular to the view direction.
    vec3 direction = vec3(dot(instanceX.xyz, normal), dot(instanceY.xyz, normal), dot(instanceZ.xyz, normal));
    vec3 side = cross(direction, eye.xyz - world);
    world += side * (uv2.x * uv2.y * inversesqrt(max(dot(side, side), 1e-8)));
#endif
    return world;
}

// Cofactor matrix, correct under non-uniform scale.
vec3 objectToWorldNormal(vec3 direction)
{
    vec3 x = instanceX.xyz, y = instanceY.xyz, z = instanceZ.xyz;
    return vec3(dot(cross(y, z), direction), dot(cross(z, x), direction), dot(cross(x, y), direction));
}
#endif
