#include fullscreen

// One step of the trodden-ground mask: fades it and adds a round stamp.
#ifdef FRAGMENT
in vec2 texCoord;
out vec4 fragColor;

uniform sampler2D _MainTex;
uniform vec4 _PaintUV = vec4(0.0);
uniform float _BrushScale = 1.0;
uniform float _BrushStrength = 0.0;
uniform float _LerpCoef = 0.0;

void main()
{
    float stamp = _BrushStrength * (1.0 - smoothstep(0.0, 1.3 * _BrushScale, distance(texCoord, _PaintUV.xy)));
    float worn = texture(_MainTex, texCoord).r - _LerpCoef;
    fragColor = vec4(vec3(clamp(worn + stamp * (1.0 - worn), 0.0, 1.0)), 1.0);
}
#endif
