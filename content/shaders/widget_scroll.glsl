// A widget whose texture repeats and can be shifted.
#include widget

#ifdef FRAGMENT
uniform vec4 _MainTex_ST;

void main()
{
    vec4 texel = texture(_MainTex, fract(texCoord + _MainTex_ST.zw));
    fragColor = vec4(texel.rgb / max(texel.a, 0.002), texel.a) * tint;
    fragColor.a *= clipCoverage();
}
#endif
