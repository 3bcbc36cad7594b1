#pragma keywords TEXTURED ROUND

// Albedo. ROUND applies a radial alpha falloff to a quad, for glows, smoke and soft decals.
#ifdef VERTEX
out vec4 albedo;
out vec2 texturePoint;

uniform vec4 _Color = vec4(1.0);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);

void paint()
{
    albedo = color * _Color * instanceTint;
    texturePoint = uv * _MainTex_ST.xy + _MainTex_ST.zw;
}
#endif

#ifdef FRAGMENT
in vec4 albedo;
in vec2 texturePoint;

uniform float _EmitValue = 0.0;
#ifdef TEXTURED
uniform sampler2D _MainTex;
#endif

vec4 painted()
{
    vec4 surface = albedo;
#ifdef TEXTURED
    surface *= texture(_MainTex, texturePoint);
#endif
#ifdef ROUND
    vec2 off = texturePoint * 2.0 - 1.0;
    float near = max(1.0 - dot(off, off), 0.0);
    surface.a *= near * near;
#endif
    return surface;
}
#endif
