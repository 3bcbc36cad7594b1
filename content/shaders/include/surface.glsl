#pragma keywords TEXTURED ROUND

// Albedo. ROUND applies a radial alpha falloff to a quad, for glows and soft decals.
#ifdef VERTEX
out vec4 albedo;
out vec2 texCoord;

uniform vec4 _Color = vec4(1.0);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);

void outputSurface()
{
    albedo = color * _Color * instanceTint;
    texCoord = uv * _MainTex_ST.xy + _MainTex_ST.zw;
}
#endif

#ifdef FRAGMENT
in vec4 albedo;
in vec2 texCoord;

uniform float _EmitValue = 0.0;
#ifdef TEXTURED
uniform sampler2D _MainTex;
#endif

vec4 sampleSurface()
{
    vec4 surface = albedo;
#ifdef TEXTURED
    surface *= texture(_MainTex, texCoord);
#endif
#ifdef ROUND
    vec2 fromCenter = texCoord * 2.0 - 1.0;
    float falloff = max(1.0 - dot(fromCenter, fromCenter), 0.0);
    surface.a *= falloff * falloff;
#endif
    return surface;
}
#endif
