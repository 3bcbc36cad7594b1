uniform vec4 _BorderColor = vec4(0.0);
uniform vec4 _PlayableExtents = vec4(1e6);

// Turns the ground outside the playable rectangle into dark forest floor.
// ragged: metres by which the edge is moved here.
vec3 applyBorder(vec3 surface, vec3 world, float ragged) {
    vec2 edgeOffset = abs(world.xz) - _PlayableExtents.xy;
    float outside = max(edgeOffset.x, edgeOffset.y) + ragged;
    return mix(surface, _BorderColor.rgb, 0.5 * clamp(outside * 1.5, 0.0, 1.0) + 0.3 * clamp(outside * 0.1, 0.0, 1.0));
}
