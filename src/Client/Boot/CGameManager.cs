namespace Tiv;

/// <summary>The step that the game is in.</summary>
internal sealed partial class CGameManager : MonoSingleton<CGameManager>
{
    /// <summary>The player stands in the world.</summary>
    public static bool s_blInGameStart { get; set; }
}
