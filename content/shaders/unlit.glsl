#pragma keywords TEXTURED ROUND
#include common
#include air

// Shows its own colour in any light: flames, sparks, beams, marks on the ground.
#ifdef VERTEX
#include place

out vec3 worldPosition;
out vec4 albedo;
out vec2 texturePoint;

uniform vec4 _Color = vec4(1.0);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);

void main()
{
    worldPosition = placed(position);
    gl_Position = seen(worldPosition);
    albedo = color * _Color * instanceTint;
    texturePoint = uv * _MainTex_ST.xy + _MainTex_ST.zw;
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec4 albedo;
in vec2 texturePoint;
out vec4 result;

uniform float _EmitValue = 0.0;
#ifdef TEXTURED
uniform sampler2D _MainTex;
#endif

void main()
{
    vec4 surface = albedo;
#ifdef TEXTURED
    surface *= texture(_MainTex, texturePoint);
#endif
#ifdef ROUND
    surface.a *= roundness(texturePoint);
#endif
    vec3 light = toLight(surface.rgb) * (1.0 + _EmitValue);
    result = vec4(toScreen(throughAir(light, worldPosition)), surface.a);
}
#endif
