uniform vec4 _TintColor;
uniform vec4 _Color;

void main()
{
    vec4 tint = clamp(2.0 * _TintColor * color * _Color, 0.0, 1.0);
    result = tinted(texture(_MainTex, uv), tint) * shown();
#ifdef ADDS
    result.a = 0.0;
#endif
}
