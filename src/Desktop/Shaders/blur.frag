uniform vec4 _Size;
uniform vec4 pixel;

void main()
{
    vec4 sum = texture(_MainTex, uv) * 0.2;
    for (int i = 0; i < 8; i++)
    {
        float angle = float(i) * 0.7853982;
        vec2 way = vec2(cos(angle), sin(angle)) * pixel.xy * _Size.x * 2.0;
        sum += texture(_MainTex, uv + way) * 0.06 + texture(_MainTex, uv + way * 2.0) * 0.04;
    }
    result = sum;
}
