#include common

// Shadows of drifting clouds over the world map. The mesh is in world space.

#ifdef VERTEX
uniform vec4 _CloudShadowTex_ST;
out vec2 texCoord;

void main()
{
    texCoord = position.xz * _CloudShadowTex_ST.xy + _CloudShadowTex_ST.zw + eye.w * vec2(0.006, 0.003);
    gl_Position = viewProjection * vec4(position, 1.0);
}
#endif

#ifdef FRAGMENT
uniform sampler2D _CloudShadowTex;
in vec2 texCoord;
out vec4 fragColor;

void main()
{
    float density = texture(_CloudShadowTex, texCoord).r;
    fragColor = vec4(0.04, 0.07, 0.12, 0.32 * smoothstep(0.5, 0.75, density));
}
#endif
