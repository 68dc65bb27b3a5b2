// Pictures and results have their colours multiplied by alpha.
in vec2 uv;
in vec4 color;
in vec2 world;

uniform sampler2D _MainTex;

out vec4 result;

#ifdef CLIPPED
uniform vec4 clipRectangle;
uniform vec2 clipSoftness;

float shown()
{
    vec2 inside = min(world - clipRectangle.xy, clipRectangle.zw - world);
    vec2 part = clamp(inside / max(clipSoftness, vec2(0.00001)), 0.0, 1.0);
    return part.x * part.y;
}
#else
float shown()
{
    return 1.0;
}
#endif

vec4 tinted(vec4 picture, vec4 by)
{
    return picture * vec4(by.rgb * by.a, by.a);
}
