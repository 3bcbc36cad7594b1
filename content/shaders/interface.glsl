#include widget

#ifdef FRAGMENT
void main()
{
    result = picture() * tint;
    result.a *= visible();
}
#endif
