/*
 * Compares the state of the disk with what the player was last told, and shows a message only when
 * it has changed. It then empties SafeFile's queue of kept files, with one box for each.
 */
namespace Tiv;

/// <summary>Tells the player when the game can't write or read its files.</summary>
internal static class SavingBoxes
{
    [Lasts(Life.Program)] private static DiskTrouble s_told;

    public static void Watch()
    {
        if (SafeFile.Trouble != s_told)
        {
            // Noted before the message is shown, so the same trouble isn't reported again at the
            // next call.
            s_told = SafeFile.Trouble;
            if (s_told == DiskTrouble.None)
            {
                CNotice.Show(CLocalization.GetValue("msg_save_again"));
            }
            else
            {
                string text = s_told == DiskTrouble.Full ? "msg_save_full" : "msg_save_refused";
                CMessageBox.Show(CLocalization.Format(text, PathHelper.DataFolder), CMessageBox.EButtonType.OK);
            }
        }
        while (SafeFile.Kept.TryDequeue(out string? kept))
        {
            // The name up to its first dot tells what was lost, so further endings don't matter:
            // "guest.a.b" still counts as the account. Other names count as options.
            string lost = PathHelper.GetFileExceptPath(kept).Split('.')[0] switch
            {
                "guest" => "msg_unread_account",
                "local-world" => "msg_unread_characters",
                _ => "msg_unread_options",
            };
            CMessageBox.Show($"{CLocalization.GetValue(lost)}\n{CLocalization.Format("msg_unread_kept", kept)}",
                CMessageBox.EButtonType.OK);
        }
    }
}
