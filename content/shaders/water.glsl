#include common
#include lighting

// Faceted water with slow waves and a Fresnel sky reflection.
#ifdef VERTEX
#include place

out vec3 worldPosition;
out vec4 albedo;

uniform vec4 _Color = vec4(0.15, 0.3, 0.33, 0.88);
uniform float _WaveHeight = 0.06;

void main()
{
    worldPosition = placed(position);
    float time = eye.w;
    worldPosition.y += _WaveHeight
        * (sin(worldPosition.x * 0.9 + time * 0.9) + sin(worldPosition.z * 1.3 - time * 0.7 + worldPosition.x * 0.4));
    gl_Position = seen(worldPosition);
    albedo = color * _Color * instanceTint;
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec4 albedo;
out vec4 result;

void main()
{
    // Flat shading from screen-space derivatives; mesh normals are ignored.
    vec3 facing = normalize(cross(dFdx(worldPosition), dFdy(worldPosition)));
    facing *= sign(facing.y);
    vec3 toEye = normalize(eye.xyz - worldPosition);
    float grazing = 1.0 - max(dot(facing, toEye), 0.0);
    grazing *= grazing;
    float mirrored = 0.06 + 0.6 * grazing * grazing;
    vec3 up = reflect(-toEye, facing);
    vec3 sky = mix(skyLow.rgb, skyHigh.rgb, clamp(up.y * 1.4, 0.0, 1.0));
    float glint = max(dot(up, sunDirection.xyz), 0.0);
    glint *= glint * glint * glint;
    sky += sunColor.rgb * (glint * glint * glint * glint * sunAt(worldPosition, facing));
    vec3 light = mix(toLight(albedo.rgb) * lightAt(worldPosition, facing), sky, mirrored);
    result = vec4(toScreen(throughAir(light, worldPosition)), mix(albedo.a, 1.0, mirrored));
}
#endif
