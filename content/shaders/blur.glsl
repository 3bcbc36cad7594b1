#include fullscreen

// One direction of a separable binomial blur.
#ifdef FRAGMENT
in vec2 texCoord;
out vec4 fragColor;

uniform sampler2D _MainTex;
uniform vec4 _Step = vec4(0.0);

vec4 pair(float steps) { return texture(_MainTex, texCoord + _Step.xy * steps) + texture(_MainTex, texCoord - _Step.xy * steps); }

void main() { fragColor = (pair(0.0) * 3.0 + pair(1.0) * 4.0 + pair(2.0)) / 16.0; }
#endif
