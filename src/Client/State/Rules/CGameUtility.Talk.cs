/*
 * Shows a line from the talk table as a bubble, a notice or chat, and may voice it. ShowTalk finds
 * the row, settles the name and the text, and then follows the row's UI_Type; Speak chooses
 * between a murmur and the recorded voice. A missing row or an empty script shows nothing.
 */
namespace Tiv;

/// <summary>Lines spoken by people and creatures.</summary>
internal static partial class CGameUtility
{
    private const float BubbleTime = 2;

    /// <summary>
    /// The numbers must match UI_Type in the talk table, which is cast to this type unchecked; a
    /// value outside 1 to 4 matches no case and shows nothing.
    /// </summary>
    public enum TalkShown : uint
    {
        Bubble = 1,
        BubbleAndChat,
        Notice,
        ChatAndNotice,
    }

    /// <summary>Shows a line. If the speaker isn't there, the kind of monster gives the name.</summary>
    public static void ShowTalk(uint talk, CObjectBase? speaker, uint monster = 0)
    {
        if (!CGameTable.TalkData.TryGet(talk, out var row) || row is not { Script.Length: > 0 })
        {
            return;
        }
        speaker = speaker.Alive();
        string name = speaker?.GetName() ?? (CGameTable.MonsterData.TryGet(monster, out var known) ? known.Name : "");
        string line = speaker?.InTurn(row.Script) ?? row.Script;
        var shown = (TalkShown)row.UI_Type;
        switch (shown)
        {
            case TalkShown.Bubble or TalkShown.BubbleAndChat:
                // The voice depends on the bubble: with the option off or no speaker, neither
                // appears. The chat line below is outside this condition and is still written.
                if (COption.ChatOnSpeechBubble && speaker != null)
                {
                    speaker.HudUnitManager?.SetSpeechBubbleText(line, BubbleTime);
                    // The bubble is set at any distance, but the voice needs the speaker to be
                    // near the point the camera looks at.
                    if (CMainCamera.HasInstance && CMainCamera.s_Instance.GetCameraTargetDist(speaker.Node.Position) <= c_fVisibleDist)
                    {
                        Speak(row, speaker);
                    }
                }
                if (shown == TalkShown.BubbleAndChat)
                {
                    ChattingHelper.SystemChat($"[{name}]: {line}");
                }
                break;
            case TalkShown.Notice or TalkShown.ChatAndNotice:
                CNotice.Show(line, kind: shown == TalkShown.ChatAndNotice ? NewsKind.Warning : NewsKind.Line,
                    stillTrue: CNotice.WhileFresh());
                if (shown == TalkShown.ChatAndNotice)
                {
                    ChattingHelper.SystemChat(line);
                }
                // Unlike bubbles, notices are voiced without a distance check, even if the speaker
                // is null.
                Speak(row, speaker);
                break;
        }
    }

    /// <summary>Plays the voice, at random and not every time. Townspeople without a recorded one murmur.</summary>
    private static void Speak(CGameTable.STalkData row, CObjectBase? speaker)
    {
        // The "or" joins the two types within the pattern, so both need an empty Voice_Link.
        // Murmurs ignore Rate; otherwise a Rate of 30 plays for the rolls 0 to 29 out of 0 to 99.
        if (row.Voice_Link.Length == 0 && speaker is CActorNpcNormal or CActorNpcAction)
        {
            Murmur.Say(speaker.m_nTableIndex, speaker.Node);
        }
        else if (Luck.Any.Next(100) < row.Rate && CResManager.HasInstance)
        {
            CResManager.s_Instance.AddSoundFX(row.Voice_Link, 1, null, isAdjustVolumeFromMyPlayer: false);
        }
    }
}
