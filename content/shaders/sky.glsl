#include common

#ifdef VERTEX
out vec3 viewRay;

void main()
{
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    vec4 near = unproject * vec4(corner, -1.0, 1.0);
    vec4 far = unproject * vec4(corner, 1.0, 1.0);
    viewRay = far.xyz / far.w - near.xyz / near.w;
    gl_Position = vec4(corner, 1.0, 1.0);
}
#endif

#ifdef FRAGMENT
in vec3 viewRay;
out vec4 fragColor;

float stars(vec3 direction)
{
    vec3 cell = floor(direction * 90.0);
    float hash = fract(sin(dot(cell, vec3(12.9898, 78.233, 37.719))) * 43758.5453);
    vec3 fromCenter = fract(direction * 90.0) - 0.5;
    return step(0.98, hash) * smoothstep(0.16, 0.02, dot(fromCenter, fromCenter)) * (hash - 0.975) * 40.0;
}

// Thin cloud bands, lit from below on the sun's side.
float clouds(vec3 direction)
{
    vec2 coord = direction.xz / (direction.y + 0.15);
    coord = vec2(coord.x + coord.y * 0.4, coord.y * 2.6 - coord.x);
    float drift = sin(coord.x * 1.1 + sin(coord.y * 0.6)) + 0.8 * sin(coord.y * 1.7 + 1.5 * sin(coord.x * 0.8 + 2.0));
    return smoothstep(0.7, 0.85, drift) * 0.5 + smoothstep(1.1, 1.2, drift) * 0.5;
}

void main()
{
    vec3 direction = normalize(viewRay);
    float up = clamp(direction.y, 0.0, 1.0);
    vec3 light = mix(skyLow.rgb, skyHigh.rgb, 1.0 - pow(1.0 - up, 3.0));
    float sun = max(dot(direction, sunDirection.xyz), 0.0);
    light = mix(light, sunGlow.rgb, sunGlow.a * pow(sun, 6.0) * (1.0 - up * 0.6));
    light = mix(light, mix(skyLow.rgb, sunGlow.rgb, 0.35 + 0.4 * sun), 0.5 * clouds(vec3(direction.x, up, direction.z)) * smoothstep(0.03, 0.15, up) * smoothstep(0.45, 0.12, up));
    light += sunColor.rgb * (smoothstep(0.9992, 0.9996, sun) * 2.0);
    if (skyLow.w > 0.0)
        light += stars(direction) * skyLow.w * smoothstep(0.02, 0.35, up);
    fragColor = vec4(toneMap(light), 1.0);
}
#endif
