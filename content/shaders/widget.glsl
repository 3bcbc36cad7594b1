// Shared by all widget shaders, which include it and compute the final colour.
#ifdef VERTEX
layout(location = 0) in vec2 position;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
layout(location = 4) in vec4 clip;
layout(location = 5) in float radius;

uniform mat4 _Place;

out vec2 place;
out vec2 texturePoint;
out vec4 tint;
flat out vec4 window;
flat out float corner;

void main()
{
    gl_Position = _Place * vec4(position, 0.0, 1.0);
    place = position;
    texturePoint = uv;
    tint = color;
    window = clip;
    corner = radius;
}
#endif

#ifdef FRAGMENT
in vec2 place;
in vec2 texturePoint;
in vec4 tint;
flat in vec4 window;
flat in float corner;
out vec4 result;

uniform sampler2D _MainTex;

// Textures use premultiplied alpha, which avoids fringes on soft edges.
vec4 picture()
{
    vec4 seen = texture(_MainTex, texturePoint);
    return vec4(seen.rgb / max(seen.a, 0.002), seen.a);
}

// Coverage of this pixel by the rounded clip rectangle.
float visible()
{
    vec2 beyond = abs(place - (window.xy + window.zw) * 0.5) - (window.zw - window.xy) * 0.5 + corner;
    float way = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - corner;
    return clamp(0.5 - way, 0.0, 1.0);
}
#endif
