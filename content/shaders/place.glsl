#pragma keywords SKINNED RIBBON CASTER

// World to clip space; the light's clip space in the shadow pass.
vec4 seen(vec3 place)
{
#ifdef CASTER
    return shadowMatrix * vec4(place, 1.0);
#else
    return viewProjection * vec4(place, 1.0);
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

mat3x4 carrier()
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

vec3 placed(vec3 point) { return vec4(point + swelling * instanceX.y, 1.0) * carrier(); }

vec3 turned(vec3 way) { return vec4(way, 0.0) * carrier(); }
#else
vec3 placed(vec3 point)
{
    vec4 at = vec4(point, 1.0);
    vec3 place = vec3(dot(instanceX, at), dot(instanceY, at), dot(instanceZ, at));
#ifdef RIBBON
    // Both ribbon vertices lie on the centre line; expand them perpendicular to the view direction.
    vec3 way = vec3(dot(instanceX.xyz, normal), dot(instanceY.xyz, normal), dot(instanceZ.xyz, normal));
    vec3 across = cross(way, eye.xyz - place);
    place += across * (uv2.x * uv2.y * inversesqrt(max(dot(across, across), 1e-8)));
#endif
    return place;
}

// Cofactor matrix, correct under non-uniform scale.
vec3 turned(vec3 way)
{
    vec3 x = instanceX.xyz, y = instanceY.xyz, z = instanceZ.xyz;
    return vec3(dot(cross(y, z), way), dot(cross(z, x), way), dot(cross(x, y), way));
}
#endif
