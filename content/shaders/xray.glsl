#include common

// Silhouette of occluded geometry. The depth is biased towards the camera so that a body does not show through itself or grass.
// The bias is smaller above the waist, where it would otherwise skip a wall right in front, and larger far from the middle of a
// body, because a bear is longer than a survivor.
#ifdef VERTEX
#include transform

void main() {
    vec3 world = objectToWorld(position);
    float reach = distance(world.xz, objectToWorld(vec3(0.0)).xz);
    float bias = mix(1.5, 0.85, smoothstep(0.6, 1.1, world.y)) + clamp(4.0 * (reach - 0.3), 0.0, 1.6);
    gl_Position = worldToClip(world + normalize(eye.xyz - world) * bias);
}
#endif

#ifdef FRAGMENT
out vec4 fragColor;

uniform vec4 _XRayColor = vec4(0.36, 0.41, 0.46, 1.0);

void main() { fragColor = _XRayColor; }
#endif
