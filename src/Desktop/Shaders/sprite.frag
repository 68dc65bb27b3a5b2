void main()
{
    result = tinted(texture(_MainTex, uv), color) * shown();
}
