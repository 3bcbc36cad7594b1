#include common

// Full-screen triangle. The fragment stage gets its UV (0 to 1) in texCoord.
#ifdef VERTEX
out vec2 texCoord;

void main()
{
    texCoord = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    gl_Position = vec4(texCoord * 2.0 - 1.0, 0.0, 1.0);
}
#endif
