#pragma keywords SHADOWS SOFT_SHADOWS LIGHTS_2 LIGHTS_4 LIGHTS_8
#include fog

#if defined(FRAGMENT) || defined(VERTEX_LIGHTING)
#ifdef SHADOWS
uniform sampler2DShadow shadowMap;

float sunVisibility(vec3 position, vec3 normal)
{
    vec3 shadowCoord = (shadowMatrix * vec4(position + normal * 0.04, 1.0)).xyz * 0.5 + 0.5;
#ifdef SOFT_SHADOWS
    vec2 texelStep = vec2(parameters.y, parameters.y * 0.4);
    float lit = texture(shadowMap, vec3(shadowCoord.xy + texelStep.xy, shadowCoord.z))
        + texture(shadowMap, vec3(shadowCoord.xy - texelStep.xy, shadowCoord.z))
        + texture(shadowMap, vec3(shadowCoord.xy + vec2(-texelStep.y, texelStep.x), shadowCoord.z))
        + texture(shadowMap, vec3(shadowCoord.xy + vec2(texelStep.y, -texelStep.x), shadowCoord.z));
    lit *= 0.25;
#else
    float lit = texture(shadowMap, shadowCoord);
#endif
    // Fade out towards the edge of the shadow map.
    vec2 fromCenter = abs(shadowCoord.xy - 0.5);
    lit = min(lit + max(max(fromCenter.x, fromCenter.y) * 12.0 - 5.0, 0.0), 1.0);
    return mix(sunDirection.w, 1.0, lit);
}
#else
float sunVisibility(vec3 position, vec3 normal) { return 1.0; }
#endif

vec3 computeLighting(vec3 position, vec3 normal)
{
    vec3 light = mix(ambientBelow.rgb, ambientAbove.rgb, normal.y * 0.5 + 0.5);
    float sun = dot(normal, sunDirection.xyz);
    if (sun > 0.0)
        light += sunColor.rgb * (sun * sunVisibility(position, normal));
    // Cheap ambient occlusion: everything darkens towards its foot, which ties it to the ground.
    light *= clamp(0.45 + position.y * 0.9 + max(normal.y, 0.0), 0.45, 1.0);
#ifdef LIGHTS_2
    // A compile-time count: on a software rasteriser a dynamic loop costs as much as the rest of the shader.
#if defined(LIGHTS_8)
    const int count = 8;
#elif defined(LIGHTS_4)
    const int count = 4;
#else
    const int count = 2;
#endif
    for (int i = 0; i < count; i++)
    {
        vec3 lightVector = lightPositions[i].xyz - position;
        float distanceSquared = dot(lightVector, lightVector);
        float attenuation = max(1.0 - distanceSquared * lightPositions[i].w, 0.0);
        float lambert = max(dot(normal, lightVector) * inversesqrt(distanceSquared), 0.0);
        light += lightColors[i].rgb * (attenuation * attenuation * (0.25 + 0.75 * lambert));
    }
#endif
    return light;
}
#endif
