using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>A pair of shaders and the values they take by name.</summary>
internal sealed class GpuProgram
{
    private readonly Dictionary<string, int> _places = [];
    private readonly uint _program;

    public GpuProgram(string name, string vertex, string fragment)
    {
        GL gl = Gpu.GL;
        _program = gl.CreateProgram();
        uint one = Compile(gl, name, ShaderType.VertexShader, vertex);
        uint two = Compile(gl, name, ShaderType.FragmentShader, fragment);
        gl.AttachShader(_program, one);
        gl.AttachShader(_program, two);
        gl.LinkProgram(_program);
        if (gl.GetProgram(_program, ProgramPropertyARB.LinkStatus) == 0)
        {
            throw new PlatformException(PlatformFault.Drawing, $"The graphics driver refuses the shader \"{name}\": {gl.GetProgramInfoLog(_program)}");
        }
        gl.DeleteShader(one);
        gl.DeleteShader(two);
    }

    public void Use() => Gpu.GL.UseProgram(_program);

    public void Set(string name, float value) => Gpu.GL.Uniform1(Place(name), value);
    public void Set(string name, int value) => Gpu.GL.Uniform1(Place(name), value);
    public void Set(string name, Vector2 value) => Gpu.GL.Uniform2(Place(name), value);
    public void Set(string name, Vector3 value) => Gpu.GL.Uniform3(Place(name), value);
    public void Set(string name, Vector4 value) => Gpu.GL.Uniform4(Place(name), value);
    public unsafe void Set(string name, Matrix4x4 value) => Gpu.GL.UniformMatrix4(Place(name), 1, false, (float*)&value);

    /// <summary>Binds a texture to a unit and names the unit.</summary>
    public void Set(string name, int unit, uint texture, TextureTarget target = TextureTarget.Texture2D)
    {
        Gpu.GL.ActiveTexture(TextureUnit.Texture0 + unit);
        Gpu.GL.BindTexture(target, texture);
        Set(name, unit);
    }

    private int Place(string name)
    {
        if (!_places.TryGetValue(name, out int place))
        {
            _places[name] = place = Gpu.GL.GetUniformLocation(_program, name);
        }
        return place;
    }

    private static uint Compile(GL gl, string name, ShaderType type, string source)
    {
        uint shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
        {
            throw new PlatformException(PlatformFault.Drawing, $"The graphics driver refuses the shader \"{name}\": {gl.GetShaderInfoLog(shader)}");
        }
        return shader;
    }
}
