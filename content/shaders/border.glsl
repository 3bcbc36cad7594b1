uniform vec4 _BorderColor = vec4(0.0);
uniform vec4 _PlayableExtents = vec4(1e6);

// Tints the ground outside the playable rectangle, with a visible step at its edge.
vec3 applyBorder(vec3 surface, vec3 world) {
    vec2 edgeOffset = abs(world.xz) - _PlayableExtents.xy;
    float outside = max(edgeOffset.x, edgeOffset.y);
    return mix(surface, _BorderColor.rgb, 0.2 * clamp(outside * 3.0, 0.0, 1.0) + 0.3 * clamp(outside * 0.1, 0.0, 1.0));
}
