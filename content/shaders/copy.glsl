#include fullscreen

#ifdef FRAGMENT
in vec2 texCoord;
out vec4 fragColor;

uniform sampler2D _MainTex;
uniform vec4 _Color = vec4(1.0);

void main() { fragColor = texture(_MainTex, texCoord) * _Color; }
#endif
