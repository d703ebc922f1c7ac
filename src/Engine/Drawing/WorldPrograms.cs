/*
 * Builds the GPU programs with which the world is drawn, in one of two variants picked by the
 * constructor's flag. The five surface programs go through Full or Cheap, which share one vertex
 * file but differ in light files and switches. The other nine are built alike for both variants.
 * WorldTargets later uses Shrink, Blur and Finish to turn the lit picture into the final one.
 */
namespace Tiv.Engine;

/// <summary>All shaders of one quality. They are compiled when that quality is first used.</summary>
internal sealed class WorldPrograms
{
    private const string Opening = "opening.glsl";
    private static readonly string[] s_light = ["light.glsl", Opening];

    public WorldPrograms(bool cheap)
    {
        if (cheap)
        {
            Things = Cheap("things", "mesh-cheap.frag");
            Actors = Cheap("actors", "mesh-cheap.frag", "SKINNED");
            Grass = Cheap("grass", "mesh-cheap.frag", "GRASS");
            Ground = Cheap("ground", "ground-cheap.frag", "GROUND");
            Water = Cheap("water", "water-cheap.frag", "GROUND");
        }
        else
        {
            Things = Full("things", "mesh.frag");
            Actors = Full("actors", "mesh.frag", "SKINNED");
            Grass = Full("grass", "mesh.frag", "GRASS");
            Ground = Full("ground", "ground.frag", "GROUND");
            Water = Full("water", "water.frag");
        }
        // Depth is drawn with the same mesh.vert as the surfaces, and actors get SKINNED here too,
        // so both must be kept in step with Things and Actors.
        ThingDepth = ShaderSources.Program("depth of things", "mesh.vert", "depth.frag", []);
        ActorDepth = ShaderSources.Program("depth of actors", "mesh.vert", "depth.frag", [], "SKINNED");
        Sky = ShaderSources.Program("sky", "whole.vert", "sky.frag", []);
        Effects = ShaderSources.Program("effects", "effect.vert", "effect.frag", []);
        Halos = ShaderSources.Program("halos", "effect.vert", "halo.frag", []);
        Mask = ShaderSources.Program("sun on the ground", "whole.vert", "mask.frag", []);
        // WorldTargets draws this and the next two with three vertices and sets no vertex data for
        // them.
        Shrink = ShaderSources.Program("glow", "whole.vert", "shrink.frag", []);
        Blur = ShaderSources.Program("soft glow", "whole.vert", "blur.frag", []);
        Finish = ShaderSources.Program("finish", "whole.vert", "finish.frag", []);
    }

    public GpuProgram Things { get; }
    public GpuProgram Actors { get; }
    public GpuProgram Grass { get; }
    public GpuProgram Ground { get; }
    public GpuProgram Water { get; }
    public GpuProgram ThingDepth { get; }
    public GpuProgram ActorDepth { get; }
    public GpuProgram Sky { get; }
    public GpuProgram Effects { get; }
    public GpuProgram Halos { get; }
    public GpuProgram Mask { get; }
    public GpuProgram Shrink { get; }
    public GpuProgram Blur { get; }
    public GpuProgram Finish { get; }

    private static GpuProgram Full(string name, string fragment, params string[] switches) =>
        ShaderSources.Program(name, "mesh.vert", fragment, s_light, switches);
    /// <summary>
    /// CHEAP goes behind the caller's own switches: actors get SKINNED and CHEAP, things only
    /// CHEAP. Of the light files only the opening is passed.
    /// </summary>
    private static GpuProgram Cheap(string name, string fragment, params string[] switches) =>
        ShaderSources.Program(name, "mesh.vert", fragment, [Opening], [.. switches, "CHEAP"]);
}
