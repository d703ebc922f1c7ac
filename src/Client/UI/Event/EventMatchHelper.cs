using System.Globalization;

namespace Tiv;

/// <summary>A game of pairs: what the server told of it, and the cards picked since.</summary>
internal sealed class EventMatchHelper
{
    public const int MAX_PETCARDMATCH_SLOT_CNT = 12;
    public const int MAX_SELECTCARD_CNT = 2;
    private const int None = -1;

    private readonly List<int> m_listMatchTargetSlot = [];

    public CNetData.CPetCardMatchData Board { get; set; } = new();
    public IReadOnlyList<int> Picked => m_listMatchTargetSlot;
    public bool IsMatchTargetSlotDone => m_listMatchTargetSlot.Count == MAX_SELECTCARD_CNT;

    /// <summary>All pairs are found.</summary>
    public bool IsWhole => Board.m_listPetCardSlot.All(static card => card.m_isOpen);

    /// <summary>Nothing is left to do but to end it.</summary>
    public bool IsOver => GetRemainSelectEventCount() < 1 || IsWhole;

    private static string Key => string.Create(CultureInfo.InvariantCulture, $"MatchEvent_{CNetData.s_Instance.MyPlayerID}");

    public int GetRemainSelectEventCount() => CGameTable.EventList.GetMatchEventData() is { } rules
        ? rules.EventLimitCount - Board.m_nFreeGachaCnt + (Board.m_isBuyCashCnt ? rules.FuncCashValue - Board.m_nCashGachaCnt : 0) : 0;

    /// <summary>The first card of a pair is kept, so that leaving the page doesn't give it back.</summary>
    public bool AddMatchTargetSlot(int slot)
    {
        if (IsMatchTargetSlotDone || m_listMatchTargetSlot.Contains(slot) || Board.m_listPetCardSlot[slot].m_isOpen || GetRemainSelectEventCount() < 1)
        {
            return false;
        }
        m_listMatchTargetSlot.Add(slot);
        Save(IsMatchTargetSlotDone ? None : slot);
        return true;
    }

    public int LoadPreSelectedSlot() => Math.Clamp(Preferences.Current.Get(Key, None), None, MAX_PETCARDMATCH_SLOT_CNT - 1);

    public void ResetPreSelectedSlot() => Save(None);

    public void ClearPicks() => m_listMatchTargetSlot.Clear();

    private static void Save(int slot)
    {
        Preferences.Current.Set(Key, slot);
    }
}
