/*
 * Plays a named film through the shared CMovieManager, turns the music on when it ends, and then
 * runs the caller's action.
 */
namespace Tiv;

/// <summary>Plays films during the game.</summary>
internal static partial class CGameUtility
{
    [Lasts(Life.Program)] private static Action? onEndMoviePlayCallBack;

    public static void InGameViewPlayMovie(string name, bool streaming, bool skip, bool musicOff, Action? onEnd)
    {
        CMovieManager films = CUIResources.s_Instance.MovieManager;
        (films.onEnd, onEndMoviePlayCallBack) = (InGameViewPlayMovieEndEvt, onEnd);
        if (musicOff)
        {
            CSoundManager.s_Instance.SetBGMPlay(false);
        }
        if (streaming)
        {
            films.OnLoadStreamingPlay(name);
        }
        else
        {
            films.OnLoadCacheFilePlay(name);
        }
        // A film that can't be played has already ended inside the call above, and SetSkip could
        // show the button again. Starting a film allows skipping, so the caller's choice is set
        // afterwards.
        if (films.IsPlaying())
        {
            films.SetSkip(skip);
        }
    }

    private static void InGameViewPlayMovieEndEvt()
    {
        CSoundManager.s_Instance.SetBGMPlay(true);
        CMovieManager films = CUIResources.s_Instance.MovieManager;
        (films.ACTIVE, films.onEnd) = (false, null);
        (Action? then, onEndMoviePlayCallBack) = (onEndMoviePlayCallBack, null);
        // The field is already empty here, so an action that starts another film keeps its new
        // callback.
        then?.Invoke();
    }
}
