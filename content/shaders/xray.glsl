#include common

// Silhouette of occluded geometry. The depth is biased towards the camera so that a body does not show through itself or grass.
#ifdef VERTEX
#include transform

out float rim;

void main() {
    vec3 world = objectToWorld(position);
    vec3 toEye = normalize(eye.xyz - world);
    rim = 1.0 - abs(dot(normalize(objectToWorldNormal(normal)), toEye));
    gl_Position = worldToClip(world + toEye * 1.1);
}
#endif

#ifdef FRAGMENT
in float rim;
out vec4 fragColor;

uniform vec4 _XRayColor = vec4(0.9, 0.87, 0.8, 1.0);

void main() { fragColor = vec4(_XRayColor.rgb * (0.62 + 0.38 * rim), _XRayColor.a); }
#endif
