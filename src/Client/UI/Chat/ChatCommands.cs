/*
 * Splits a chat text into words and matches the first word together with the number of words. The
 * result tells the caller whether the text was a command, not whether it had an effect: parameters
 * that don't fit are mostly skipped in silence, and only /channel shows a notice.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Commands for developers. They don't work on live servers.</summary>
internal static class ChatCommands
{
    /// <summary>Carries out a command. True if it is known, even if its parameters make no sense.</summary>
    public static bool IsCheatCommand(string text)
    {
        string[] words = text.ToLowerInvariant().Split(' ');
        uint? first = Number(words, 1);
        uint? second = Number(words, 2);
        switch (words[0], words.Length)
        {
            case ("/mapmove", 2 or 3):
                // Without a second word the map's Base_Potal_ID is used. A second word that isn't
                // a number stops the command instead of falling back to it.
                if (first is { } map
                    && CGameTable.MapData.IsKey(map)
                    && (words.Length == 2 || second != null)
                    && CActorMyPlayer.HasInstance)
                {
                    CNetHandler.s_Instance.EnterZone(Travel.Wish, map, (int)(second ?? CGameTable.MapData.GetValue(map).Base_Potal_ID));
                }
                return true;
            case ("/move", 3):
                if (first is { } x && second is { } z && CActorMyPlayer.HasInstance)
                {
                    // Only x and z come from the text; the height is fixed at 10.
                    CActorMyPlayer.s_Instance.MoveTargetPosition(new Vector3(x, 10, z), 0, findPath: true);
                }
                return true;
            case ("/questauto", 2):
                // Other numbers, such as 2, leave the setting as it is.
                if (first is 0 or 1 && CQuestManager.Present is { } quests)
                {
                    quests.ProcessAuto = first == 1;
                }
                return true;
            case ("/channel", 2):
                if (first is > 0 and { } channel && CNetHandler.s_Instance.ChannelList.Contains((int)channel))
                {
                    CNetHandler.s_Instance.cs_zone_channel_change_req((int)channel);
                }
                else
                {
                    CNotice.Refuse("There is no such channel.");
                }
                return true;
            case ("/fps" or "/petadd" or "/uihide", _):
                return true; // nothing to do here, but the text mustn't be sent to other players
            default:
                return false;
        }
    }

    /// <summary>
    /// NumberStyles.None allows digits only: "12" gives 12, while "-3", "1.5", an empty word and a
    /// missing one give null.
    /// </summary>
    private static uint? Number(string[] words, int at) =>
        at < words.Length && uint.TryParse(words[at], NumberStyles.None, CultureInfo.InvariantCulture, out uint number) ? number : null;
}
