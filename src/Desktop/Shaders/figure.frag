uniform vec4 _Opacity;
uniform vec4 _AddColor;
uniform vec4 _Saturation;

void main()
{
    vec4 picture = tinted(texture(_MainTex, uv), color);
    float grey = dot(picture.rgb, vec3(0.299, 0.587, 0.114));
    picture.rgb = mix(vec3(grey), picture.rgb, _Saturation.x) + _AddColor.rgb * picture.a;
    result = clamp(picture, 0.0, 1.0) * _Opacity.x * shown();
}
