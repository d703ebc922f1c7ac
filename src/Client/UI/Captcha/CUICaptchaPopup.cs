/*
 * Runs a picture puzzle whose result is reported to the server. Ask opens the window if the option
 * check allows it; UIInitial then marks the account, picks a picture and sets the deadline, and
 * OnStart cuts the pieces once the picture's size is known. From there the pieces drive the
 * puzzle: they call DragStart, CheckSuccess and DragEnd by name. OnFrame runs the clock and, after
 * a loss, keeps the closing message up. A hole, its tint and its piece share one index in their
 * arrays, of which the first m_nPieceCount are in use.
 */
using System.Globalization;

namespace Tiv;

/// <summary>
/// A puzzle that only a person can solve: pieces have to be put back into a picture. The account stays marked until then, so
/// leaving the game doesn't get around it.
/// </summary>
[Window(UI_UID.CaptchaPopup, "UI/CaptchaPopup", Layer.TopPopup)]
internal sealed class CUICaptchaPopup : CUIPopup
{
    /// <summary>
    /// Limit for each axis on its own, itself excluded: a piece that is off by (9, 9) fits, one
    /// that is off by (10, 0) is a miss.
    /// </summary>
    private const float Near = 10;
    private const float HideTime = 0.2f;
    private const float ViewTime = 0.5f;

    private static readonly string[] m_LoadingList =
    [
        "Domain01", .. Numbered("Dungeon", 23), .. Numbered("Event_Dungeon", 2),
        .. Numbered("GuildRaid", 5), .. Numbered("Loading_", 8), "Ship_Boarding", "Ship_Sailing", "Siege01",
    ];

    [Widget] private TexturePicture m_Image_BG = null!;
    [Widget] private Node m_RTrans_Image = null!;
    [Widget] private Label m_Text_Time = null!;
    [Widget] private Label m_Text_Info = null!;
    [Widget] private Node[] m_Image_Origin = [];
    [Widget] private Picture[] m_Image_ColorBG = [];
    [Widget] private CUICaptchaDrag[] m_Image_Piece = [];
    [Widget] private CUICaptchaRewardSlot m_Slot_First = null!;
    [Widget] private CUICaptchaRewardSlot m_Slot_Second = null!;

    private int m_nPieceCount;
    private int m_nSuccessCount;
    private int m_nFailCount;
    private long m_Time_End;
    private bool m_blSuccess;
    private bool m_blTimeout;

    /// <summary>The key of the text that says why the player has lost; null before. After a loss, the game can only be closed.</summary>
    private string? _lost;

    private enum Result { Solved, Misses, TimeOver }

    private static CGameTable.CGameConfig Config => CGameTable.GameConfig;
    /// <summary>
    /// Once this is true, CheckSuccess turns every drop down and OnFrame stops the clock, so a
    /// finished puzzle can't be decided a second time.
    /// </summary>
    private bool IsOver => m_blSuccess || m_blTimeout || m_nFailCount >= Config.Captcha_WrongAnswer_Number;

    /// <summary>Opens the puzzle now and then, when the player wants to trade.</summary>
    public static void Ask()
    {
        if (COption.GetCaptchaOpen_ServerTime())
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.CaptchaPopup);
        }
    }

    /// <summary>Hides the other loose pieces, so that only the held piece and the holes are seen.</summary>
    public void DragStart(string name)
    {
        // With a single piece there is nothing else to hide, so it keeps its glow.
        if (m_nPieceCount > 1)
        {
            foreach (CUICaptchaDrag piece in Loose())
            {
                piece.ACTIVE = piece.NAME == name;
                piece.SetGlow(false);
            }
        }
    }

    /// <summary>
    /// Undoes DragStart for the pieces that are still loose. Placed ones are left out by Loose, so
    /// the delayed call after a hit doesn't bring them back.
    /// </summary>
    public void DragEnd()
    {
        foreach (CUICaptchaDrag piece in Loose())
        {
            piece.ACTIVE = true;
            piece.SetGlow(true);
        }
    }

    /// <summary>
    /// Decides a drop; true means that the piece stays. An unknown or unused piece, or a drop after
    /// the end, is refused without counting as a miss.
    /// </summary>
    public bool CheckSuccess(string name)
    {
        int at = Array.FindIndex(m_Image_Piece, piece => piece.NAME == name);
        if (at < 0 || at >= m_nPieceCount || IsOver)
        {
            return false;
        }
        Vector2 hole = m_Image_Origin[at].Get<UIBox>()!.Offset;
        Vector2 off = Vector2.Abs(m_Image_Piece[at].GetAnchoredPosition() - hole);
        if (off.X >= Near || off.Y >= Near)
        {
            Miss();
            return false;
        }
        CUISoundManager.Play(CUISoundManager.ESoundType.Alram_Default, alarm: false);
        // Snaps the piece into the hole and marks it as placed, which has to happen before DragEnd
        // next asks for the loose pieces.
        m_Image_Piece[at].SetAnchoredPosition(hole);
        m_nSuccessCount++;
        if (m_nSuccessCount < m_nPieceCount)
        {
            // The finished pair vanishes first (0.2), and the other pieces come back later (0.5),
            // so the player sees the hit before the next choice.
            CallAfter(HideTime, () => Hide(at));
            CallAfter(ViewTime, DragEnd);
        }
        else
        {
            m_blSuccess = true;
            CNetHandler.s_Instance.cs_user_captcha_reward_req((int)Result.Solved);
            COption.SetCaptchaFail(0);
            Hide(at);
            CallAfter(HideTime, Close);
        }
        return true;
    }

    public override bool Escape() => false;

    protected override void UIInitial()
    {
        base.UIInitial();
        // Set before the player can do anything. CheckSuccess clears it when the last piece fits;
        // a loss leaves it set.
        COption.SetCaptchaFail(1);
        // Names without a loaded texture are dropped. If none is left, the picture stays empty,
        // but the puzzle still runs.
        Texture[] pictures = [.. m_LoadingList
            .Select(static name => Scenes.Assets?.Get<Texture>($"UITexture/Loading/UI_Textures_BG_{name}"))
            .OfType<Texture>()];
        m_Image_BG.Texture = pictures.Length > 0 ? pictures[Luck.Any.Next(pictures.Length)] : null;
        // In seconds of server time. A limit of 0 means no deadline: the clock is hidden and
        // OnFrame never checks it.
        m_Time_End = GameTimer.GetServerTime() + Config.Captcha_Time_Limit;
        m_Text_Time.Node.ActiveSelf = Config.Captcha_Time_Limit > 0;
        m_Text_Info.Text = CLocalization.GetValue("Text_Captcha_Info_5");
        m_Slot_First.SetSlotData(true);
        m_Slot_Second.SetSlotData(false);
        m_RTrans_Image.ActiveSelf = false;
    }

    protected override void OnStart()
    {
        m_RTrans_Image.ActiveSelf = true;
        UIBox area = m_RTrans_Image.Get<UIBox>()!;
        // The layout below is drawn from area.Size, which has to be up to date after the node was
        // switched on.
        area.LayoutNow();
        int most = Math.Min(m_Image_Piece.Length, Config.Captcha_Puzzle_Max);
        // Next leaves out its upper bound, hence the + 1. With a minimum of 2, a maximum of 4 and
        // 3 piece widgets, this draws 2 or 3.
        int pieces = Luck.Any.Next(Config.Captcha_Puzzle_Min, Math.Max(Config.Captcha_Puzzle_Min, most) + 1);
        CaptchaLayout layout = CaptchaLayout.Draw(Luck.Any, area.Size, pieces);
        // May be fewer than asked for if the picture has no room; solving is measured against this
        // number.
        m_nPieceCount = layout.Pieces.Count;
        for (int i = 0; i < m_Image_Piece.Length; i++)
        {
            m_Image_Origin[i].ActiveSelf = m_Image_Piece[i].ACTIVE = i < m_nPieceCount;
            if (i < m_nPieceCount)
            {
                (Vector2 hole, Vector2 piece) = layout.Pieces[i];
                UIBox place = m_Image_Origin[i].Get<UIBox>()!;
                place.Wide = Length.Of(layout.Size.X);
                place.High = Length.Of(layout.Size.Y);
                place.Offset = FromMiddle(hole);
                m_Image_ColorBG[i].Color = new Color(Tint(), Tint(), Tint(), 0.15f);
                m_Image_Piece[i].SetPieceImage(m_Image_BG.Texture, hole, layout.Size, area.Size);
                m_Image_Piece[i].Node.Get<UIBox>()!.Offset = FromMiddle(piece);
            }
        }

        // Turns a lower left corner into the centre's distance from the middle of the area. For an
        // area of 800 x 400 and pieces of 100 x 100, corner (0, 0) becomes (-350, -150).
        Vector2 FromMiddle(Vector2 corner) => corner + (layout.Size - area.Size) / 2;
        static float Tint() => Luck.Any.Next(100) / 100f;
    }

    protected override void OnFrame()
    {
        if (_lost != null)
        {
            // Repeated every frame, because nothing is shown while another question about leaving is open.
            GameState.s_Instance.GameQuitMsg(CLocalization.GetValue(_lost),
                CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.OkButton), "", CMessageBox.EButtonResult.Close);
            return;
        }
        if (Config.Captcha_Time_Limit <= 0 || IsOver)
        {
            return;
        }
        long left = Math.Max(0, m_Time_End - GameTimer.GetServerTime());
        m_Text_Time.Text = string.Create(CultureInfo.InvariantCulture, $"{left / 60:D2}:{left % 60:D2}");
        if (left == 0)
        {
            // Makes IsOver true, so the loss is reported only once.
            m_blTimeout = true;
            Lose(Result.TimeOver, "msg_Captcha_TimeOver");
        }
    }

    private static IEnumerable<string> Numbered(string name, int count) =>
        Enumerable.Range(1, count).Select(number => string.Create(CultureInfo.InvariantCulture, $"{name}{number:D2}"));

    private void Lose(Result result, string text)
    {
        _lost = text;
        CNetHandler.s_Instance.cs_user_captcha_reward_req((int)result);
    }

    /// <summary>
    /// With a limit of 3, the first miss announces 2 more tries and brings the loose pieces back;
    /// the third ends the game and leaves them hidden.
    /// </summary>
    private void Miss()
    {
        CUISoundManager.Play(CUISoundManager.ESoundType.AlramPk, alarm: false);
        m_nFailCount++;
        if (m_nFailCount < Config.Captcha_WrongAnswer_Number)
        {
            CNotice.Refuse(CLocalization.Format("msg_Captcha_Fail", Config.Captcha_WrongAnswer_Number - m_nFailCount));
            DragEnd();
        }
        else
        {
            Lose(Result.Misses, "msg_Captcha_GameOver");
        }
    }

    /// <summary>
    /// Evaluated anew by each loop, so a piece placed in the meantime is missing from the next one.
    /// </summary>
    private IEnumerable<CUICaptchaDrag> Loose() => m_Image_Piece.Take(m_nPieceCount).Where(static piece => !piece.IsPlaced);

    private void Hide(int at) => m_Image_Origin[at].ActiveSelf = m_Image_Piece[at].ACTIVE = false;
}
