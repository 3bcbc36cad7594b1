#include common

// Silhouette of occluded geometry. The depth is biased towards the camera so that a body does not show through itself or grass.
#ifdef VERTEX
#include transform

void main() {
    vec3 world = objectToWorld(position);
    gl_Position = worldToClip(world + normalize(eye.xyz - world) * 1.1);
}
#endif

#ifdef FRAGMENT
out vec4 fragColor;

uniform vec4 _XRayColor = vec4(0.36, 0.41, 0.46, 1.0);

void main() { fragColor = _XRayColor; }
#endif
