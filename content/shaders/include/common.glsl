layout(std140) uniform Frame
{
    mat4 viewProjection;
    mat4 unproject;
    mat4 shadowMatrix;
    vec4 eye;
    vec4 sunDirection;
    vec4 sunColor;
    vec4 ambientAbove;
    vec4 ambientBelow;
    vec4 skyHigh;
    vec4 skyLow;
    vec4 sunGlow;
    vec4 fogColor;
    vec4 fog;
    vec4 parameters;
    vec4 wind;
    vec4 lightPositions[8];
    vec4 lightColors[8];
};

// Gamma to linear, approximated with a gamma of 2.
vec3 toLinear(vec3 color) { return color * color; }

// Tone mapping and linear to gamma. Palette colours pass unchanged; only highlights are compressed, so fire does not
// clip.
vec3 toneMap(vec3 light)
{
    float peak = max(light.r, max(light.g, light.b));
    float excess = max(peak - 0.6, 0.0) / 0.4;
    float mappedPeak = min(peak, 0.6) + 0.4 * excess / (1.0 + excess);
    vec3 mapped = light * (mappedPeak / max(peak, 0.001));
    return sqrt(mix(mapped, vec3(mappedPeak), 0.25 * excess / (2.0 + excess)));
}

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
layout(location = 4) in vec2 uv2;
layout(location = 5) in vec4 weights;
layout(location = 6) in vec4 bones;
layout(location = 7) in vec4 instanceX;
layout(location = 8) in vec4 instanceY;
layout(location = 9) in vec4 instanceZ;
layout(location = 10) in vec4 instanceTint;
layout(location = 11) in vec3 swelling;
#endif
