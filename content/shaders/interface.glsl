#include widget

#ifdef FRAGMENT
void main()
{
    fragColor = sampleSprite() * tint;
    fragColor.a *= clipCoverage();
}
#endif
