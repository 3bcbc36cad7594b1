// Shared by all widget shaders, which include it and compute the final colour.
#ifdef VERTEX
layout(location = 0) in vec2 position;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
layout(location = 4) in vec4 clip;
layout(location = 5) in float radius;

uniform mat4 _Transform;

out vec2 canvasPosition;
out vec2 texCoord;
out vec4 tint;
flat out vec4 clipRect;
flat out float cornerRadius;

void main()
{
    gl_Position = _Transform * vec4(position, 0.0, 1.0);
    canvasPosition = position;
    texCoord = uv;
    tint = color;
    clipRect = clip;
    cornerRadius = radius;
}
#endif

#ifdef FRAGMENT
in vec2 canvasPosition;
in vec2 texCoord;
in vec4 tint;
flat in vec4 clipRect;
flat in float cornerRadius;
out vec4 fragColor;

uniform sampler2D _MainTex;

// Textures use premultiplied alpha, which avoids fringes on soft edges.
vec4 sampleSprite()
{
    vec4 texel = texture(_MainTex, texCoord);
    return vec4(texel.rgb / max(texel.a, 0.002), texel.a);
}

// Coverage of this pixel by the rounded clip rectangle.
float clipCoverage()
{
    vec2 edgeOffset = abs(canvasPosition - (clipRect.xy + clipRect.zw) * 0.5) - (clipRect.zw - clipRect.xy) * 0.5 + cornerRadius;
    float signedDistance = length(max(edgeOffset, 0.0)) + min(max(edgeOffset.x, edgeOffset.y), 0.0) - cornerRadius;
    return clamp(0.5 - signedDistance, 0.0, 1.0);
}
#endif
