#include common

#ifdef VERTEX
#include transform

void main() { gl_Position = worldToClip(objectToWorld(position)); }
#endif

#ifdef FRAGMENT
out vec4 fragColor;

void main() { fragColor = vec4(1.0, 0.0, 1.0, 1.0); }
#endif
