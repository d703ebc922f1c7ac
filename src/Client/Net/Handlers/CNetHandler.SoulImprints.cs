/*
 * Keeps the player's soul imprints and their points in two NetData lists and tells the windows
 * about changes. The first notification replaces both lists, and later messages replace or add
 * single entries, found by imprint index or by point type. Handlers store their data first and
 * then call TellImprints, which updates the menu mark from the points and raises
 * SoulImprintsChanged.
 */
namespace Tiv;

/// <summary>Soul imprints, which cost points of several kinds.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Maps a point type, as in m_nImprintType, to the localization key of its name. A new type
    /// needs an entry here, or the notice in sc_soul_imprint_point_noti is formatted without its
    /// name.
    /// </summary>
    private static readonly Dictionary<int, string> s_imprintNames = new()
    {
        [133] = "SoulImprint_Destroy_Tab", [134] = "SoulImprint_Guard_Tab",
        [135] = "SoulImprint_Extreme_Tab", [136] = "SoulImprint_Stigmata_Tab",
        [162] = "SoulImprint_Burn_Tab", [163] = "SoulImprint_Harmony_Tab", [164] = "SoulImprint_Soar_Tab",
        [171] = "SoulImprint_Insight_Tab", [172] = "SoulImprint_Patience_Tab",
    };

    public Signal<(ESoulImprint What, int Index)> SoulImprintsChanged { get; } = new();

    public enum ESoulImprint { All, Imprinted, Refused, Reset, Lock }

    public void cs_soul_imprint_req(int _index) => Send(CS_SOUL_IMPRINT_REQ(_index));
    public void cs_soul_imprint_reset_req(int _index, bool _isDia) => Send(CS_SOUL_IMPRINT_RESET_REQ(_index, _isDia));
    public void cs_soul_imprint_lock_req(int _nImprintIndex, bool _isLock) =>
        Send(CS_SOUL_IMPRINT_LOCK_REQ(_nImprintIndex, _isLock));

    [Answer(Protocol.SC_SOUL_IMPRINT_NOTI)]
    private void sc_soul_imprint_noti(List<CNetData.CSoulImprintPointInfo> soulImprintPoints, List<CNetData.CSoulImprintInfo> soulImprints)
    {
        NetData.m_mySoulImprintPointInfoData = soulImprintPoints;
        NetData.m_mySoulImprintInfoData = soulImprints;
        TellImprints(ESoulImprint.All);
    }

    /// <summary>True once the player has reached the level for soul imprints.</summary>
    private static bool IsImprintOpen => MenuEntries.HasCome(UI_UID.SoulImprintWindow);

    [Answer(Protocol.SC_SOUL_IMPRINT_POINT_NOTI)]
    private void sc_soul_imprint_point_noti(Protocol.ErrorCode result, CNetData.CSoulImprintPointInfo points)
    {
        if (TellFailure(result))
        {
            return;
        }
        // TakeImprintPoints replaces points of a known type and returns false for a new one, which
        // is added here.
        if (!TakeImprintPoints(points))
        {
            NetData.m_mySoulImprintPointInfoData.Add(points);
        }
        // Points can come before the window is open to the player. The notice then tells the level
        // that is still needed instead of the kind of points.
        CNotice.Show(IsImprintOpen
            ? CLocalization.Format("SoulImprint_UseMessage",
                CLocalization.GetValue(s_imprintNames.GetValueOrDefault(points.m_nImprintType, "")))
            : CLocalization.Format("SoulImprint_Kept", MenuEntries.LaterLevel(UI_UID.SoulImprintWindow)));
        TellImprints(ESoulImprint.All);
    }

    [Answer(Protocol.SC_SOUL_IMPRINT_ACK)]
    private void sc_soul_imprint_ack(Protocol.ErrorCode result, CNetData.CSoulImprintInfo imprint, CNetData.CSoulImprintPointInfo points)
    {
        if (TellFailure(result))
        {
            // A refusal is raised too, with index 0, so a window that waits for the answer hears
            // of it.
            TellImprints(ESoulImprint.Refused);
            return;
        }
        List<CNetData.CSoulImprintInfo> known = NetData.m_mySoulImprintInfoData;
        int at = known.FindIndex(entry => entry.m_nIndex == imprint.m_nIndex);
        // An imprint already in the list is replaced in its place; an unknown one gives -1 from
        // FindIndex and is appended.
        if (at >= 0)
        {
            known[at] = imprint;
        }
        else
        {
            known.Add(imprint);
        }
        // The return value is ignored, so points of a type not yet in the list aren't added here,
        // unlike in sc_soul_imprint_point_noti.
        TakeImprintPoints(points);
        TellImprints(ESoulImprint.Imprinted, imprint.m_nIndex);
    }

    [Answer(Protocol.SC_SOUL_IMPRINT_RESET_ACK)]
    private void sc_soul_imprint_reset_ack(Protocol.ErrorCode result, int index, CNetData.CSoulImprintPointInfo points)
    {
        if (!TellFailure(result))
        {
            TakeImprintPoints(points);
            // The entry stays in the list and is reset in place. An unknown index changes nothing,
            // but the signal is still raised.
            NetData.m_mySoulImprintInfoData.Find(entry => entry.m_nIndex == index)?.Reset();
            TellImprints(ESoulImprint.Reset, index);
        }
    }

    [Answer(Protocol.SC_SOUL_IMPRINT_LOCK_ACK)]
    private void sc_soul_imprint_lock_ack(Protocol.ErrorCode result, int index, bool locked)
    {
        // A refused lock raises no signal; the player just gets the failure message.
        if (TellFailure(result))
        {
            return;
        }
        if (NetData.m_mySoulImprintInfoData.Find(entry => entry.m_nIndex == index) is { } imprint)
        {
            imprint.isLock = locked;
        }
        if (CGameTable.SoulImprintData.GetValue((uint)index) is { } row)
        {
            CNotice.Log(CLocalization.Format(locked ? "SoulImprint_Lock" : "SoulImprint_Release",
                CLocalization.GetValue(row.Status_Name_Local)));
        }
        TellImprints(ESoulImprint.Lock, index);
    }

    /// <summary>
    /// Replaces the whole entry of the same type, so the points sent are new totals and aren't
    /// added to the old: 5 held and 3 sent leaves 3. Returns false, with the list unchanged, if the
    /// type is unknown.
    /// </summary>
    private bool TakeImprintPoints(CNetData.CSoulImprintPointInfo points)
    {
        int at = NetData.m_mySoulImprintPointInfoData.FindIndex(entry => entry.m_nImprintType == points.m_nImprintType);
        if (at >= 0)
        {
            NetData.m_mySoulImprintPointInfoData[at] = points;
        }
        return at >= 0;
    }

    /// <summary>Marks the menu if there are points to spend, but not before the window is available.</summary>
    private void MarkImprints() =>
        UISignal.SetSignal(UISignal.ESignalType.Btn_SoulImprint,
            IsImprintOpen && NetData.m_mySoulImprintPointInfoData.Exists(static points => points.m_nAvailablePoint >= 1));

    private void TellImprints(ESoulImprint what, int index = 0)
    {
        // Reads the stored points, so callers must have updated them before. One type with at
        // least 1 available point is enough for the mark.
        MarkImprints();
        SoulImprintsChanged.Raise((what, index));
    }
}
