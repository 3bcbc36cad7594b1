#include cover

#ifdef FRAGMENT
in vec2 texturePoint;
out vec4 result;

uniform sampler2D _MainTex;
uniform vec4 _Color = vec4(1.0);

void main() { result = texture(_MainTex, texturePoint) * _Color; }
#endif
