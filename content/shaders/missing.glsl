#include common

#ifdef VERTEX
#include place

void main() { gl_Position = viewProjection * vec4(placed(position), 1.0); }
#endif

#ifdef FRAGMENT
out vec4 result;

void main() { result = vec4(1.0, 0.0, 1.0, 1.0); }
#endif
