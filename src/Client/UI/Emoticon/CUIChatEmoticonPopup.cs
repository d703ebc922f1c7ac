/*
 * Offers emotes of the player's class as slots and plays the one that is touched. UIInitial works
 * out an id for each slot from the class and the slot's position, and gives the slot AddEmoticon
 * as its callback. A touch goes on to EmoteCoolTime, which shows the emote and starts the pause,
 * and then the popup closes. Open asks CUIEmoticonChat.IsBarred first, so both emote windows keep
 * to one ban.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The four emotes of the player's class, reached with one touch.</summary>
internal sealed class CUIChatEmoticonPopup : CUIPopup
{
    /// <summary>
    /// Emote ids lie in blocks of this size, one block per class from PC_WARRIOR on. For the class
    /// one above PC_WARRIOR, E_EmoticonBest (2) gives 1 * 4 + 2 = 6.
    /// </summary>
    private const int PerClass = 4;

    public enum EEmoticonType
    {
        E_EmoticonNone,
        E_EmoticonGreetings,
        E_EmoticonBest,
        E_EmoticonAngry,
        E_EmoticonCry,
        E_EmoticonMax,
    }

    /// <summary>The emotes in the order of <see cref="EEmoticonType"/>.</summary>
    [Widget] private EmoteSlot[] m_listImgEmoticon = [];
    [Widget] private EmoteCoolTime m_objCoolTime = null!;

    public CUIChatEmoticonPopup() => m_blCloseDestroy = false;

    /// <summary>The class's emote of this type; 0 if there is none.</summary>
    public static int ConvertJobEmoticon(EPlayerClass playerClass, EEmoticonType type) =>
        playerClass is >= EPlayerClass.PC_WARRIOR and <= EPlayerClass.PC_LANCER
        && type is > EEmoticonType.E_EmoticonNone and < EEmoticonType.E_EmoticonMax
            ? (playerClass - EPlayerClass.PC_WARRIOR) * PerClass + (int)type : 0;

    public override void Open()
    {
        if (CUIEmoticonChat.IsBarred())
        {
            CNotice.Refuse(GetValue("Text_Not_Chat"));
            Close();
            return;
        }
        base.Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int at = 0; at < m_listImgEmoticon.Length; at++)
        {
            // Slot 0 takes type 1, since 0 is E_EmoticonNone; a fifth slot would reach
            // E_EmoticonMax and get id 0.
            int emoticon = ConvertJobEmoticon(CNetData.s_Instance.GetMyPlayerClass(), (EEmoticonType)(at + 1));
            m_listImgEmoticon[at].SetData(emoticon, CGameTable.Emoticon.GetValue(emoticon).m_strImageName ?? "", AddEmoticon);
        }
    }

    private void AddEmoticon(int emoticon)
    {
        m_objCoolTime.Emote(emoticon);
        OnCloseButton();
    }
}
