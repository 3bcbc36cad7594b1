#include common
#pragma keywords RECTANGLE

// Area-of-attack indicator on a ground quad: a ring sector around the middle, or a lane from the near edge.
#ifdef VERTEX
#include transform

out vec2 point;

void main()
{
    gl_Position = worldToClip(objectToWorld(position));
    point = uv - 0.5;
}
#endif

#ifdef FRAGMENT
in vec2 point;
out vec4 fragColor;

uniform vec4 _Color = vec4(1.0);
uniform float _BorderWidth = 0.0;
uniform float _BorderAlpha = 1.0;
uniform float _Angle = 1.0;
uniform float _OuterRadius = 0.5;
uniform float _InnerRadius = 0.0;
uniform float _Multiply = 0.3;
uniform float _Width = 1.0;
uniform float _Length = 1.0;

void main()
{
    // Distance to the outline, positive inside.
#ifdef RECTANGLE
    float depth = min(_Width * 0.5 - abs(point.x), min(point.y + 0.5, _Length - 0.5 - point.y));
    float border = _BorderWidth * 0.02;
#else
    float radius = length(point);
    float depth = min(_OuterRadius - radius, _InnerRadius > 0.0 ? radius - _InnerRadius : 1.0);
    if (_Angle < 1.0)
        depth = min(depth, (_Angle * 3.14159265 - abs(atan(point.x, point.y))) * radius);
    float border = _BorderWidth;
#endif
    float pixel = length(fwidth(point));
    float inside = smoothstep(-pixel, 0.0, depth);
    float interior = smoothstep(border, border + pixel, depth);
    fragColor = vec4(_Color.rgb, _Color.a * inside * mix(_BorderAlpha, _Multiply, interior));
}
#endif
