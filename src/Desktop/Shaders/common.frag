// Pictures and results have their colours multiplied by alpha.
in vec2 uv;
in vec4 color;
#ifdef NEEDS_WORLD
in vec2 world;
#endif

uniform sampler2D _MainTex;

out vec4 result;

#ifdef CLIPPED
uniform vec4 clipRectangle;
uniform vec2 clipSoftness;
#endif

#if defined(CUT_BY_WORLD) || defined(CUT_BY_PICTURE)
uniform vec4 _ClipRange0;
#endif
#ifdef CUT_BY_WORLD
uniform vec4 _ClipArgs0;
#endif
#ifdef CUT_BY_PICTURE
uniform sampler2D _ClipTex;
#endif

// How much of a point the rectangles around it let through.
float shown()
{
    float part = 1.0;
#ifdef CLIPPED
    vec2 inside = min(world - clipRectangle.xy, clipRectangle.zw - world);
    vec2 soft = clamp(inside / max(clipSoftness, vec2(0.00001)), 0.0, 1.0);
    part *= soft.x * soft.y;
#endif
#if defined(CUT_BY_WORLD) || defined(CUT_BY_PICTURE)
    vec2 place = world * _ClipRange0.zw + _ClipRange0.xy;
#endif
#ifdef CUT_BY_WORLD
    vec2 edge = clamp((1.0 - abs(place)) * min(_ClipArgs0.xy, 100000.0), 0.0, 1.0);
    part *= edge.x * edge.y;
#endif
#ifdef CUT_BY_PICTURE
    part *= abs(place.x) > 1.0 || abs(place.y) > 1.0 ? 0.0 : texture(_ClipTex, vec2(place.x, -place.y) * 0.5 + 0.5).a;
#endif
    return part;
}

vec4 tinted(vec4 picture, vec4 by)
{
    return picture * vec4(by.rgb * by.a, by.a);
}
