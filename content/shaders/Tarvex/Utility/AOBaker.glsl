#include common

// Occluders darken the ground less the higher they are above it.
#ifdef VERTEX
#include transform

out float height;

void main() {
    vec3 world = objectToWorld(position);
    height = world.y;
    gl_Position = worldToClip(world);
}
#endif

#ifdef FRAGMENT
in float height;
out vec4 fragColor;

void main() { fragColor = vec4(vec3(clamp(0.5 + height * 0.15, 0.5, 1.0)), 1.0); }
#endif
