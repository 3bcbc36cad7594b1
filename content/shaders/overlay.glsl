#include common

// Redraws a part of a screen copy. _DrunkData warps it: x is the wave count, y the speed, z the strength.
#ifdef VERTEX
#include place

out vec2 texturePoint;

uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);

void main() {
    gl_Position = seen(placed(position));
    texturePoint = uv * _MainTex_ST.xy + _MainTex_ST.zw;
}
#endif

#ifdef FRAGMENT
in vec2 texturePoint;
out vec4 result;

uniform sampler2D _MainTex;
uniform vec4 _DrunkData = vec4(0.0);

void main() {
    vec2 wave = sin(texturePoint.yx * _DrunkData.x + eye.w * _DrunkData.y * 0.1);
    result = vec4(texture(_MainTex, texturePoint + wave * _DrunkData.z * 0.01).rgb, 1.0);
}
#endif
