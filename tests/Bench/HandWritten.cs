/*
 * Draws one captured frame straight through Rlgl. The constructor copies corners, batches and the
 * first camera, and loads the shader, the indices and the pictures once. Draw then sends all
 * corners again and makes one call for each batch. Both need a current OpenGL context, so the
 * window must be open first, and presenting the picture is left to the caller.
 */
using System.Numerics;
using Raylib_cs;
using Runemarch.Engine.Drawing;

namespace Runemarch.Tests.Bench;

/// <summary>The least that shows given corners: send them all, one call a batch, no scene behind it.</summary>
internal sealed unsafe class HandWritten
{
    /// <summary>
    /// The camera comes as four rows; the last is added whole, as if the corner had a fourth part
    /// of 1. The locations 0 to 2 must match the attributes set in the constructor.
    /// </summary>
    private const string Corners = """
        #version 330
        layout(location = 0) in vec3 corner;
        layout(location = 1) in vec2 place;
        layout(location = 2) in vec4 tint;
        uniform vec4 camera[4];
        out vec2 uv;
        out vec4 color;
        void main()
        {
            gl_Position = corner.x * camera[0] + corner.y * camera[1] + corner.z * camera[2] + camera[3];
            uv = place;
            color = tint;
        }
        """;

    /// <summary>
    /// Only the tint is multiplied by its alpha here, which suits pictures whose colours already
    /// are. A white tint with alpha 0.5 halves all four channels, as the premultiplied blending in
    /// Draw expects.
    /// </summary>
    private const string Pixels = """
        #version 330
        in vec2 uv;
        in vec4 color;
        uniform sampler2D picture;
        out vec4 result;
        void main()
        {
            result = texture(picture, uv) * vec4(color.rgb * color.a, color.a);
        }
        """;

    private readonly Vertex[] vertices;
    private readonly (int First, int Count, uint Picture)[] batches;
    private readonly Matrix4x4 camera;
    private readonly uint array;
    private readonly uint buffer;
    private readonly uint shader;
    private readonly int cameraPlace;

    /// <param name="frame">Its corners and batches are copied.</param>
    public HandWritten(Frame frame)
    {
        // The array may be longer than the part in use, so only VertexCount corners are taken.
        vertices = frame.Vertices.AsSpan(0, frame.VertexCount).ToArray();
        camera = frame.Cameras[0].ViewProjection;
        shader = Raylib.LoadShaderFromMemory(Corners, Pixels).Id;
        fixed (byte* name = "camera\0"u8)
            cameraPlace = Rlgl.GetLocationUniform(shader, (sbyte*)name);
        // Bound before the buffers, because it records the attributes and the index buffer that
        // Draw later gets back with one call.
        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        // Only reserves the space; Draw fills it.
        buffer = Rlgl.LoadVertexBuffer(null, vertices.Length * sizeof(Vertex), true);
        // Must match the layout of Vertex: three floats from byte 0, two floats from 12, and from
        // 20 four bytes, which are scaled to 0 to 1.
        Rlgl.SetVertexAttribute(0, 3, 0x1406, false, sizeof(Vertex), 0);
        Rlgl.SetVertexAttribute(1, 2, 0x1406, false, sizeof(Vertex), 12);
        Rlgl.SetVertexAttribute(2, 4, 0x1401, true, sizeof(Vertex), 20);
        for (var i = 0u; i < 3; i++)
            Rlgl.EnableVertexAttribute(i);
        fixed (ushort* indices = frame.Indices)
            Rlgl.LoadVertexBufferElement(indices, frame.IndexCount * sizeof(ushort), false);
        // Each batch loads its own picture, even if it shares the texture with another, and must
        // have a main texture.
        batches = frame.Batches.Select(static batch => (batch.FirstIndex, batch.IndexCount, Load(batch.Material.MainTexture!))).ToArray();
        Rlgl.DisableVertexArray();
    }

    public void Draw()
    {
        // Sets every state it relies on, since other drawing may have left it different.
        Rlgl.Viewport(0, 0, Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        Rlgl.DisableScissorTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        fixed (Vertex* first = vertices)
            Rlgl.UpdateVertexBuffer(buffer, first, vertices.Length * sizeof(Vertex), 0);
        Rlgl.EnableVertexArray(array);
        Rlgl.EnableShader(shader);
        // Matrix4x4 lies in memory row by row, so its 16 floats fill camera[0] to camera[3] in
        // order.
        fixed (Matrix4x4* rows = &camera)
            Rlgl.SetUniform(cameraPlace, rows, (int)ShaderUniformDataType.Vec4, 4);
        Rlgl.ActiveTextureSlot(0);
        foreach (var (first, count, picture) in batches)
        {
            Rlgl.EnableTexture(picture);
            // Both numbers count indices, not corners or triangles.
            Rlgl.DrawVertexArrayElements(first, count, null);
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
    }

    /// <summary>
    /// Expects four bytes a pixel. Only one mipmap level is loaded, so the filter for shrinking
    /// must be one that needs no others.
    /// </summary>
    private static uint Load(Texture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            var id = Rlgl.LoadTexture(pixels, picture.Width, picture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
            Rlgl.TextureParameters(id, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
            Rlgl.TextureParameters(id, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
            return id;
        }
    }
}
