using System.Collections;

namespace Tiv;

/// <summary>What the intro shows while the game loads: films during the first download, otherwise pictures that explain the game.</summary>
internal sealed partial class CUIIntro
{
    private const float ShowTime = 5;

    private Node m_LoadingBG = null!;
    private List<TexturePicture> m_listLoadingBG = [];
    private UIButton m_btnNext = null!;
    private UIButton m_btnPre = null!;
    private Node m_Pagenation = null!;
    private List<UIToggle> m_aPagenationToggle = [];
    private bool m_IsMediaPlayer;
    private bool m_bMediaSkipOK;
    private bool _showing;
    private int m_nImageIndex;
    private float m_fShowImageTime;

    private static CMovieManager Films => CUIResources.s_Instance.MovieManager;

    /// <summary>Plays the films one after the other, then the pictures. Skipping one skips the other films, too.</summary>
    public void OnMediaStart()
    {
        m_IsMediaPlayer = true;
        CSoundManager.s_Instance.SetBGMPlay(false);
        Play("WorldMovie.mp4", () =>
        {
            if (Films.Skipped)
            {
                Finish();
            }
            else
            {
                Play("PromotionMovie.mp4", Finish);
            }
        });

        static void Play(string film, Action then)
        {
            Films.onEnd = then;
            Films.OnLoadStreamingPlay(film);
        }

        void Finish()
        {
            OnMovieEnd();
            OnLoadingBGStart();
        }
    }

    public void OnMovieEnd()
    {
        m_IsMediaPlayer = false;
        CSoundManager.s_Instance.SetBGMPlay(true);
        (Films.ACTIVE, Films.onEnd) = (false, null);
    }

    /// <summary>Allows the pictures to be shown.</summary>
    public void OnMediaSkipOK() => m_bMediaSkipOK = true;

    /// <summary>Lets the player skip the film that is playing; if there is none, the pictures begin.</summary>
    public void OnLoadingBGStart()
    {
        if (m_IsMediaPlayer)
        {
            Films.SetSkip(true);
        }
        else if (!_showing)
        {
            StartRoutine(StartPictures());
        }
    }

    public void OnLoadingBGStop()
    {
        _showing = false;
        m_LoadingBG.ActiveSelf = true;
        m_Pagenation.ActiveSelf = false;
        m_listLoadingBG.ForEach(static picture => picture.Node.ActiveSelf = false);
    }

    protected override void OnFrame()
    {
        if (_showing && (m_fShowImageTime += Clock.Delta) > ShowTime)
        {
            ShowImage(m_nImageIndex + 1);
        }
    }

    private IEnumerator StartPictures()
    {
        OnLoadingBGStop();
        yield return Wait.Until(() => m_bMediaSkipOK);
        for (int index = 0; index < m_listLoadingBG.Count; index++)
        {
            Pending<Texture>? picture = Scenes.Assets?.Begin<Texture>($"UITexture/Loading/UI_Texture_Intro_Guide{index + 1:D2}");
            yield return picture;
            m_listLoadingBG[index].Texture = picture?.Result;
        }
        m_LoadingBG.ActiveSelf = false;
        m_Pagenation.ActiveSelf = _showing = true;
        ShowImage(0);
    }

    /// <summary>Shows a picture. The last is followed by the first.</summary>
    private void ShowImage(int index)
    {
        m_nImageIndex = (index + m_listLoadingBG.Count) % m_listLoadingBG.Count;
        m_fShowImageTime = 0;
        for (int at = 0; at < m_listLoadingBG.Count; at++)
        {
            m_listLoadingBG[at].Node.ActiveSelf = at == m_nImageIndex;
            m_aPagenationToggle[at].SetQuietly(at == m_nImageIndex);
        }
    }
}
