#pragma keywords LINE
#include common

// A ground marking with a border, on a quad: a ring sector around its centre or, with LINE, a lane from its near edge.
// All lengths are fractions of the quad.
#ifdef VERTEX
#include transform

out vec2 texCoord;

void main()
{
    gl_Position = worldToClip(objectToWorld(position));
    texCoord = uv;
}
#endif

#ifdef FRAGMENT
in vec2 texCoord;
out vec4 fragColor;

uniform vec4 _Color = vec4(1.0);
uniform float _BorderWidth = 0.01;
uniform float _BorderAlpha = 1.0;
uniform float _Multiply = 1.0;
uniform float _Angle = 360.0;
uniform float _InnerRadius = 0.0;
uniform float _OuterRadius = 0.0;
uniform float _Length = 0.0;
uniform float _Width = 1.0;

// The length of the lane's quad in metres, which is the unit of _Length, and its ratio to the width.
const float LaneLength = 20.0;
const float LaneAspect = 10.0;

// Distance to the nearest edge; negative outside.
float depthInside()
{
    vec2 p = texCoord - 0.5;
#ifdef LINE
    float along = min(texCoord.y, _Length / LaneLength - texCoord.y) * LaneAspect;
    return min(along, _Width / 2.0 - abs(p.x));
#else
    float radius = length(p);
    float depth = _OuterRadius - radius;
    if (_InnerRadius > 0.0)
        depth = min(depth, radius - _InnerRadius);
    if (_Angle < 360.0)
        depth = min(depth, radius * sin(clamp(radians(_Angle) / 2.0 - abs(atan(p.x, p.y)), -1.57, 1.57)));
    return depth;
#endif
}

void main()
{
    float depth = depthInside();
    float pixel = max(fwidth(depth), 1e-5);
    float alpha = mix(_BorderAlpha, _Color.a, smoothstep(_BorderWidth, _BorderWidth + pixel, depth));
    fragColor = vec4(_Color.rgb * _Multiply, alpha * smoothstep(0.0, pixel, depth));
}
#endif
