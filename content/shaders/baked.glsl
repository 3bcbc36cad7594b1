#include common
#include fog

// Lit by the light baked into the vertex colours, and by one torch. The albedo is _Color times the tint.
#ifdef VERTEX
#include transform

out vec3 worldPosition;
out vec3 worldNormal;
out vec3 bakedLight;
out vec3 albedo;

uniform vec4 _Color = vec4(1.0);

void main()
{
    worldPosition = objectToWorld(position);
    worldNormal = objectToWorldNormal(normal);
    bakedLight = color.rgb;
    albedo = (_Color * instanceTint).rgb;
    gl_Position = worldToClip(worldPosition);
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec3 worldNormal;
in vec3 bakedLight;
in vec3 albedo;
out vec4 fragColor;

// The torch's w is 25 / range^2.
uniform vec4 _TorchLightPosition = vec4(0.0);
uniform vec4 _TorchColor = vec4(0.0);

void main()
{
    vec3 toTorch = _TorchLightPosition.xyz - worldPosition;
    float lambert = max(dot(normalize(toTorch), normalize(worldNormal)), 0.0);
    vec3 torch = _TorchColor.rgb * lambert / (_TorchLightPosition.w * dot(toTorch, toTorch) + 1.0);
    vec3 light = toLinear(albedo) * (vec3(0.04, 0.045, 0.06) + bakedLight + torch);
    fragColor = vec4(toneMap(applyFog(light, worldPosition)), 1.0);
}
#endif
