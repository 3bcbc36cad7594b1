#include common

// Darkens the corners of the view. The mesh is in clip space.
#ifdef VERTEX
out vec4 tint;

void main()
{
    gl_Position = vec4(position.xy, 0.0, 1.0);
    tint = color;
}
#endif

#ifdef FRAGMENT
in vec4 tint;
out vec4 fragColor;

void main() { fragColor = tint; }
#endif
