uniform vec4 _Progress;
uniform vec4 _Rotate;

void main()
{
    // Height over the flask's bottom, measured along the tilted surface's normal.
    vec2 place = vec2(uv.x - 0.5, 0.5 - uv.y);
    float angle = radians(_Rotate.x);
    float height = place.y * cos(angle) - place.x * sin(angle) + 0.5;
    float edge = fwidth(height) + 0.00001;
    float full = clamp((_Progress.x - height) / edge + 0.5, 0.0, 1.0);
    result = tinted(texture(_MainTex, uv), color) * full * shown();
}
