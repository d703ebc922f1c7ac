using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>A vertex and a fragment shader, whose values are set by name.</summary>
internal sealed class GpuProgram
{
    private readonly Dictionary<string, (int Place, Matrix4x4 Value)> _values = [];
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
            throw new PlatformException(PlatformFault.Drawing,
                $"The graphics driver refuses the shader \"{name}\": {gl.GetProgramInfoLog(_program)}");
        }
        gl.DeleteShader(one);
        gl.DeleteShader(two);
    }

    public void Use() => Gpu.GL.UseProgram(_program);

    public void Set(string name, float value) => Set(name, new Matrix4x4 { M11 = value }, 1);
    public void Set(string name, int value) => Set(name, new Matrix4x4 { M11 = value }, 0);
    public void Set(string name, Vector2 value) => Set(name, new Matrix4x4 { X = new Vector4(value, 0, 0) }, 2);
    public void Set(string name, Vector3 value) => Set(name, new Matrix4x4 { X = new Vector4(value, 0) }, 3);
    public void Set(string name, Vector4 value) => Set(name, new Matrix4x4 { X = value }, 4);
    public void Set(string name, Matrix4x4 value) => Set(name, value, 16);

    /// <summary>Binds a texture to a texture unit and passes the number of that unit to the shader.</summary>
    public void Set(string name, int unit, uint texture, TextureTarget target = TextureTarget.Texture2D)
    {
        Gpu.GL.ActiveTexture(TextureUnit.Texture0 + unit);
        Gpu.GL.BindTexture(target, texture);
        Set(name, unit);
    }

    /// <summary>Sends a value to the shader only if it has changed. Most are the same in each frame, and comparing costs less than sending.</summary>
    /// <param name="numbers">How many numbers of the matrix are used; 0 stands for a single whole number.</param>
    private unsafe void Set(string name, Matrix4x4 value, int numbers)
    {
        ref (int Place, Matrix4x4 Value) known = ref CollectionsMarshal.GetValueRefOrAddDefault(_values, name, out bool exists);
        if (!exists)
        {
            known.Place = Gpu.GL.GetUniformLocation(_program, name);
        }
        if (known.Value == value)
        {
            return;
        }
        known.Value = value;
        switch (numbers)
        {
            case 0: Gpu.GL.Uniform1(known.Place, (int)value.M11); break;
            case 1: Gpu.GL.Uniform1(known.Place, value.M11); break;
            case 2: Gpu.GL.Uniform2(known.Place, 1, (float*)&value); break;
            case 3: Gpu.GL.Uniform3(known.Place, 1, (float*)&value); break;
            case 4: Gpu.GL.Uniform4(known.Place, 1, (float*)&value); break;
            default: Gpu.GL.UniformMatrix4(known.Place, 1, false, (float*)&value); break;
        }
    }

    private static uint Compile(GL gl, string name, ShaderType type, string source)
    {
        uint shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
        {
            throw new PlatformException(PlatformFault.Drawing,
                $"The graphics driver refuses the shader \"{name}\": {gl.GetShaderInfoLog(shader)}");
        }
        return shader;
    }
}
