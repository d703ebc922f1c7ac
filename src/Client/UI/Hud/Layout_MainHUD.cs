/*
 * Switches the nodes of the main display on and off for the buttons and animations of its
 * template. Four panels slide: each has a flag for its present place, and Slide plays the opposite
 * animation on the panel and its arrow, then turns the flag. The quest popups form a sequence,
 * from the question through the progress mark to the button for completion. Steps that need a
 * delay run as routines through After.
 */
using System.Collections;

namespace Tiv;

/// <summary>Panels of the display that slide in and out, and its small popups. Buttons and animations of the template call these methods by name.</summary>
internal sealed class Layout_MainHUD : CUIBase
{
    private const float CompletionTime = 6;
    private const float NoticeTime = 2;

    [Widget] private Node m_PannelReward = null!;
    [Widget] private Node m_PannelRewardArrow = null!;
    [Widget] private Node m_PannelSlot = null!;
    [Widget] private Node m_PannelSlotArrow = null!;
    [Widget] private Node m_PannelMinimap = null!;
    [Widget] private Node m_PannelMinimapArrow = null!;
    [Widget] private Node m_PannelQuest = null!;
    [Widget] private Node m_PannelQuestArrow = null!;
    [Widget] private Node m_PannelBuff = null!;
    [Widget] private Node m_PannelBuffPopup = null!;
    [Widget] private Node m_Touch = null!;
    [Widget] private Node m_UIQuestSelected = null!;
    [Widget] private Node m_UIFXQuestArrow = null!;
    [Widget] private Node m_UIQuestProgress = null!;
    [Widget] private Node m_PannelQuestTutorial = null!;
    [Widget] private Node m_PopupQuestAgree = null!;
    [Widget] private Node m_PopupQuestComplete = null!;
    [Widget] private Node m_BtnComplete = null!;
    [Widget] private Node m_IvenItemInfo01 = null!;
    [Widget] private Node m_IvenItemInfo02 = null!;
    [Widget] private Node m_CharacterInfo = null!;
    [Widget] private Node m_PopupNoticeZone = null!;
    /// <summary>
    /// These flags must match where the template puts the panels at first, since Slide reads
    /// nothing but the flag to choose the direction.
    /// </summary>
    private bool isopen = true;
    private bool ispannelslotopen = true;
    private bool isPannelMinimapIn = true;
    private bool isPannelQuestIn = true;

    /// <summary>
    /// Slides the panel out as well as in, despite its name: each call reverses the one before.
    /// </summary>
    public void PannelRewardON() => Slide(m_PannelReward, m_PannelRewardArrow, ref isopen);
    public void PannelSlotON() => Slide(m_PannelSlot, m_PannelSlotArrow, ref ispannelslotopen);
    public void PannelMinimap() => Slide(m_PannelMinimap, m_PannelMinimapArrow, ref isPannelMinimapIn);
    public void PannelQuest() => Slide(m_PannelQuest, m_PannelQuestArrow, ref isPannelQuestIn);

    public void PannelBuffON() => (m_PannelBuff.ActiveSelf, m_PannelBuffPopup.ActiveSelf) = (true, false);
    public void PannelBuffOFF() => m_PannelBuff.ActiveSelf = m_PannelBuffPopup.ActiveSelf = false;
    /// <summary>
    /// m_Touch goes on and off together with the popup.
    /// </summary>
    public void PannelBuffPopupON() => m_PannelBuffPopup.ActiveSelf = m_Touch.ActiveSelf = true;
    public void PannelBuffPopupOFF() => m_PannelBuffPopup.ActiveSelf = m_Touch.ActiveSelf = false;

    public void PannelQuestTutorialON() => (m_PannelQuestTutorial.ActiveSelf, m_UIFXQuestArrow.ActiveSelf) = (true, false);
    public void PannelQuestTutorialOFF() => m_PannelQuestTutorial.ActiveSelf = false;

    public void PopupQuestAgreeON() => m_PopupQuestAgree.ActiveSelf = true;
    public void PopupQuestAgreeExit() => m_PopupQuestAgree.ActiveSelf = false;

    /// <summary>
    /// Closes the question and marks the quest as chosen and in progress. After CompletionTime, the
    /// button for completion takes the place of the progress mark.
    /// </summary>
    public void PopupQuestAgreeOFF()
    {
        m_PopupQuestAgree.ActiveSelf = false;
        m_UIQuestSelected.ActiveSelf = m_UIQuestProgress.ActiveSelf = true;
        StartRoutine(After(CompletionTime, () => (m_BtnComplete.ActiveSelf, m_UIQuestProgress.ActiveSelf) = (true, false)));
    }

    public void PopupQuestCompleteON() => m_PopupQuestComplete.ActiveSelf = true;
    /// <summary>
    /// Also clears the selection mark and the button that PopupQuestAgreeOFF left behind, so the
    /// next quest starts clean.
    /// </summary>
    public void PopupQuestCompleteOFF() =>
        m_PopupQuestComplete.ActiveSelf = m_UIQuestSelected.ActiveSelf = m_BtnComplete.ActiveSelf = false;

    public void PopupIvenItemInfo01ON() => m_IvenItemInfo01.ActiveSelf = true;
    public void PopupIvenItemInfo01OFF() => m_IvenItemInfo01.ActiveSelf = false;
    public void PopupIvenItemInfo02ON() => m_IvenItemInfo02.ActiveSelf = true;
    public void PopupIvenItemInfo02OFF() => m_IvenItemInfo02.ActiveSelf = false;

    public void CharacterInfoON()
    {
        m_CharacterInfo.ActiveSelf = true;
        // Restarted at each opening, so the animation plays every time and not just the first.
        Tween.Restart(m_CharacterInfo, "in");
    }

    public void CharacterInfoOFF() => m_CharacterInfo.ActiveSelf = false;

    public void NoticeZoneON()
    {
        m_PopupNoticeZone.ActiveSelf = true;
        StartRoutine(After(NoticeTime, () => m_PopupNoticeZone.ActiveSelf = false));
    }

    /// <summary>
    /// Works as hiding only because isopen starts as true: the first slide therefore goes out.
    /// </summary>
    protected override void OnCreate() => PannelRewardON(); // hides the rewards until they are asked for

    /// <summary>
    /// The flag is passed by reference, so each panel keeps its own. It turns at once, without
    /// waiting for the animation: with true, "out" plays and the flag becomes false, and a quick
    /// second call already plays "in".
    /// </summary>
    private static void Slide(Node panel, Node arrow, ref bool isIn)
    {
        string id = isIn ? "out" : "in";
        Tween.Restart(panel, id);
        Tween.Restart(arrow, id);
        isIn = !isIn;
    }

    /// <summary>
    /// Counts down frame by frame with Clock.Delta. With 2 seconds and frames of 0.5 it waits four
    /// frames and then runs the action; with 0 it runs it without waiting.
    /// </summary>
    private static IEnumerator After(float seconds, Action then)
    {
        for (float left = seconds; left > 0; left -= Clock.Delta)
        {
            yield return null;
        }
        then();
    }
}
