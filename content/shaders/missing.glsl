#include common

#ifdef VERTEX
#include place

void main() { gl_Position = seen(placed(position)); }
#endif

#ifdef FRAGMENT
out vec4 result;

void main() { result = vec4(1.0, 0.0, 1.0, 1.0); }
#endif
