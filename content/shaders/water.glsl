#include common
#include lighting

// Faceted water with slow waves and a Fresnel sky reflection.
#ifdef VERTEX
#include transform

out vec3 worldPosition;
out vec4 albedo;

uniform vec4 _Color = vec4(0.15, 0.3, 0.33, 0.88);
uniform float _WaveHeight = 0.06;

void main()
{
    worldPosition = objectToWorld(position);
    float time = eye.w;
    worldPosition.y += _WaveHeight
        * (sin(worldPosition.x * 0.9 + time * 0.9) + sin(worldPosition.z * 1.3 - time * 0.7 + worldPosition.x * 0.4));
    gl_Position = worldToClip(worldPosition);
    albedo = color * _Color * instanceTint;
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec4 albedo;
out vec4 fragColor;

void main()
{
    // Flat shading from screen-space derivatives; mesh normals are ignored.
    vec3 surfaceNormal = normalize(cross(dFdx(worldPosition), dFdy(worldPosition)));
    surfaceNormal *= sign(surfaceNormal.y);
    vec3 toEye = normalize(eye.xyz - worldPosition);
    float grazing = 1.0 - max(dot(surfaceNormal, toEye), 0.0);
    grazing *= grazing;
    float fresnel = 0.06 + 0.6 * grazing * grazing;
    vec3 reflection = reflect(-toEye, surfaceNormal);
    vec3 sky = mix(skyLow.rgb, skyHigh.rgb, clamp(reflection.y * 1.4, 0.0, 1.0));
    float glint = max(dot(reflection, sunDirection.xyz), 0.0);
    glint *= glint * glint * glint;
    sky += sunColor.rgb * (glint * glint * glint * glint * sunVisibility(worldPosition, surfaceNormal));
    vec3 light = mix(toLinear(albedo.rgb) * computeLighting(worldPosition, surfaceNormal), sky, fresnel);
    fragColor = vec4(toneMap(applyFog(light, worldPosition)), mix(albedo.a, 1.0, fresnel));
}
#endif
