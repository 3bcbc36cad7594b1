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
    vec4 numbers;
    vec4 wind;
    vec4 lightPositions[8];
    vec4 lightColors[8];
};

// Gamma to linear, approximated with a gamma of 2.
vec3 toLight(vec3 color) { return color * color; }

// Tone mapping and linear to gamma. Palette colours pass unchanged; only highlights are compressed, so fire does not
// clip.
vec3 toScreen(vec3 light)
{
    float most = max(light.r, max(light.g, light.b));
    float over = max(most - 0.6, 0.0) / 0.4;
    float kept = min(most, 0.6) + 0.4 * over / (1.0 + over);
    vec3 bent = light * (kept / max(most, 0.001));
    return sqrt(mix(bent, vec3(kept), 0.25 * over / (2.0 + over)));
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
