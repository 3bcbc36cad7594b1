uniform vec4 _BorderColor = vec4(0.0);
uniform vec4 _PlayableExtents = vec4(1e6);

// Tints the ground outside the playable rectangle, and draws a dashed amber line along its edge.
vec3 applyBorder(vec3 surface, vec3 world) {
    vec2 edgeOffset = abs(world.xz) - _PlayableExtents.xy;
    float outside = max(edgeOffset.x, edgeOffset.y);
    surface = mix(surface, _BorderColor.rgb, 0.2 * clamp(outside * 3.0, 0.0, 1.0) + 0.3 * clamp(outside * 0.1, 0.0, 1.0));
    float along = edgeOffset.x > edgeOffset.y ? world.z : world.x;
    float dash = smoothstep(0.26, 0.3, abs(fract(along * 0.5) - 0.5) + 0.1);
    return mix(surface, vec3(0.95, 0.64, 0.23), 0.6 * dash * (1.0 - smoothstep(0.08, 0.12, abs(outside - 0.3))));
}
