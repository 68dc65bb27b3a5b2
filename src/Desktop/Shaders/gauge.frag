uniform vec4 _Progress;
uniform vec4 _Rotate;
// Height and phase.
uniform vec4 _Wave;

void main()
{
    // Height over the flask's bottom, measured along the tilted surface's normal.
    vec2 place = vec2(uv.x - 0.5, 0.5 - uv.y);
    float angle = radians(_Rotate.x);
    float height = place.y * cos(angle) - place.x * sin(angle) + 0.5;
    height += sin(uv.x * 7.0 + _Wave.y) * _Wave.x * min(1.0, 10.0 * min(_Progress.x, 1.0 - _Progress.x));
    float edge = fwidth(height) + 0.00001;
    float full = clamp((_Progress.x - height) / edge + 0.5, 0.0, 1.0);
    vec4 liquid = tinted(texture(_MainTex, uv), color);
    float surface = 1.0 - smoothstep(0.04, 0.07, _Progress.x - height);
    liquid.rgb = mix(liquid.rgb, vec3(liquid.a), 0.55 * surface);
    result = liquid * full * shown();
}
