#pragma keywords REFLECTIONS BAKED_AO GROUND_PAINT
#include common
#include lighting
#include border

#ifdef FLATTEN
vec3 drawnPosition(vec3 world) { return vec3(world.x, world.y * 0.2 - 0.06, world.z); }

#ifdef VERTEX
// Wind-blown ridges: 1 in the blue lee of a crest, fading out until the next one. They come and go in broad patches.
float drift(vec3 world) {
    vec2 wind = vec2(dot(world.xz, vec2(0.5, 0.866)), dot(world.xz, vec2(-0.866, 0.5)));
    float ridge = fract(wind.x * 0.1 + 0.42 * sin(wind.y * 0.28) + 0.16 * sin(wind.y * 0.75 + wind.x * 0.2));
    float patches = clamp(0.6 + 1.3 * sin(wind.y * 0.33 + 0.8 * sin(wind.x * 0.15)) * sin(wind.x * 0.17 + 2.0), 0.0, 1.0);
    return patches * clamp(ridge * 9.0, 0.0, 1.0) * clamp(1.0 - ridge * 1.6, 0.0, 1.0);
}
#endif
#else
vec3 drawnPosition(vec3 world) { return world; }
#endif

// Three ground layers weighted by vertex colour: red selects layer 1, green layer 2. The layers are smooth colour fields and
// are sampled per vertex; the only per-pixel sample is the mix mask, which breaks the blend up into facets.
#ifdef VERTEX
#include transform

out vec3 worldPosition;
out vec3 layer0;
out vec3 layer1;
out vec3 layer2;
out vec2 blend;
#ifdef FLATTEN
out float lee;
#endif

uniform sampler2D _Layer0;
uniform sampler2D _Layer1;
uniform sampler2D _Layer2;
uniform vec4 _Layer0_ST = vec4(1.0);
uniform vec4 _Layer1_ST = vec4(1.0);
uniform vec4 _Layer2_ST = vec4(1.0);
#ifdef REFLECTIONS
uniform sampler2D _LayerWet;
uniform vec4 _LayerWet_ST = vec4(1.0);
#endif

void main() {
    worldPosition = objectToWorld(position);
    gl_Position = worldToClip(drawnPosition(worldPosition));
#ifdef FLATTEN
    lee = drift(worldPosition);
#endif
    layer0 = texture(_Layer0, worldPosition.xz * _Layer0_ST.xy).rgb;
    layer1 = texture(_Layer1, worldPosition.xz * _Layer1_ST.xy).rgb;
    layer2 = texture(_Layer2, worldPosition.xz * _Layer2_ST.xy).rgb;
    blend = color.rg;
#ifdef REFLECTIONS
    vec3 wet = texture(_LayerWet, worldPosition.xz * _LayerWet_ST.xy).rgb;
    float depth = clamp(-worldPosition.y * 5.0, 0.0, 1.0);
    layer0 = mix(layer0, wet, depth);
    layer1 = mix(layer1, wet, depth);
    layer2 = mix(layer2, wet, depth);
#endif
}
#endif

#ifdef FRAGMENT
in vec3 worldPosition;
in vec3 layer0;
in vec3 layer1;
in vec3 layer2;
in vec2 blend;
#ifdef FLATTEN
in float lee;
#endif
out vec4 fragColor;

uniform sampler2D _LayerMix;
uniform vec4 _LayerMix_ST = vec4(1.0);
#ifdef BAKED_AO
uniform sampler2D _AOTexture;
uniform float _AOOpacity = 0.0;
#endif
#ifdef GROUND_PAINT
uniform sampler2D _RoadSystemBlendTex;
#endif
uniform float _WorldSize = 1.0;

void main() {
    vec3 facet = texture(_LayerMix, worldPosition.xz * _LayerMix_ST.xy).rgb - 0.5;
    vec3 surface = mix(layer0, layer1, smoothstep(0.5, 0.56, blend.x + facet.r * 0.7));
    surface = mix(surface, layer2, smoothstep(0.29, 0.33, blend.y + facet.g * 0.3));
#ifdef FLATTEN
    surface *= mix(vec3(1.0), vec3(0.76, 0.84, 0.96), smoothstep(0.1, 0.7, lee + facet.r * 0.5));
#endif
    surface = applyBorder(surface * (1.0 + facet.b * 0.08), worldPosition, facet.r * 2.5);
#ifdef BAKED_AO
    surface *= max(texture(_AOTexture, worldPosition.xz * vec2(1.0, -1.0) / _WorldSize + 0.5).r, _AOOpacity);
#endif
#ifdef GROUND_PAINT
    surface *= mix(vec3(1.0), vec3(0.9, 0.93, 0.97), texture(_RoadSystemBlendTex, worldPosition.xz / _WorldSize + 0.5).r);
#endif
    vec3 surfaceNormal = normalize(cross(dFdx(worldPosition), dFdy(worldPosition)));
    vec3 light = toLinear(surface) * computeLighting(drawnPosition(worldPosition), surfaceNormal * sign(surfaceNormal.y));
    fragColor = vec4(toneMap(applyFog(light, worldPosition)), 1.0);
}
#endif
