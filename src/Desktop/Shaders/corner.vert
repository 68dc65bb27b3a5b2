layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 tint;

uniform vec4 camera[4];
uniform vec4 pictureArea;

out vec2 uv;
out vec4 color;
#ifdef NEEDS_WORLD
out vec2 world;
#endif

void main()
{
    gl_Position = corner.x * camera[0] + corner.y * camera[1] + corner.z * camera[2] + camera[3];
    uv = place * pictureArea.xy + pictureArea.zw;
    color = tint;
#ifdef NEEDS_WORLD
    world = corner.xy;
#endif
}
