namespace Tiv;

/// <summary>Moves from scene to scene.</summary>
internal sealed partial class CSceneLoadManager : MonoSingleton<CSceneLoadManager>
{
    public static bool s_blLoading { get; private set; }
}
