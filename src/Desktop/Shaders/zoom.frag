uniform vec4 zoomFactor;
uniform vec4 offsetX;
uniform vec4 offsetY;

void main()
{
    vec2 center = vec2(0.5) + vec2(offsetX.x, -offsetY.x);
    result = texture(_MainTex, center + (uv - center) * (1.0 - 0.1 * zoomFactor.x));
}
