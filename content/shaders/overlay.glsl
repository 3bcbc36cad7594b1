#include common

// Redraws a part of a screen copy. _DrunkData warps it: x is the wave count, y the speed, z the strength.
#ifdef VERTEX
#include transform

out vec2 texCoord;

uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);

void main() {
    gl_Position = worldToClip(objectToWorld(position));
    texCoord = uv * _MainTex_ST.xy + _MainTex_ST.zw;
}
#endif

#ifdef FRAGMENT
in vec2 texCoord;
out vec4 fragColor;

uniform sampler2D _MainTex;
uniform vec4 _DrunkData = vec4(0.0);

void main() {
    vec2 wave = sin(texCoord.yx * _DrunkData.x + eye.w * _DrunkData.y * 0.1);
    fragColor = vec4(texture(_MainTex, texCoord + wave * _DrunkData.z * 0.01).rgb, 1.0);
}
#endif
