using System.Globalization;

namespace Tiv;

/// <summary>The pairs game: its state as the server told it last, and the cards picked since then.</summary>
internal sealed class EventMatchHelper
{
    public const int MAX_PETCARDMATCH_SLOT_CNT = 12;
    public const int MAX_SELECTCARD_CNT = 2;
    private const int None = -1;

    private readonly List<int> m_listMatchTargetSlot = [];

    public CNetData.CPetCardMatchData Board { get; set; } = new();
    public IReadOnlyList<int> Picked => m_listMatchTargetSlot;
    public bool IsMatchTargetSlotDone => m_listMatchTargetSlot.Count == MAX_SELECTCARD_CNT;

    /// <summary>True if all pairs are found.</summary>
    public bool IsWhole => Board.m_listPetCardSlot.All(static card => card.m_isOpen);

    /// <summary>True if the player can only end the game.</summary>
    public bool IsOver => GetRemainSelectEventCount() < 1 || IsWhole;

    private static string Key => string.Create(CultureInfo.InvariantCulture, $"MatchEvent_{CNetData.s_Instance.MyPlayerID}");

    public int GetRemainSelectEventCount() => CGameTable.EventList.GetMatchEventData() is { } rules
        ? rules.EventLimitCount - Board.m_nFreeGachaCnt + (Board.m_isBuyCashCnt ? rules.FuncCashValue - Board.m_nCashGachaCnt : 0) : 0;

    /// <summary>Picks a card. The first card of a pair is saved, so that leaving the page doesn't take it back.</summary>
    public bool AddMatchTargetSlot(int slot)
    {
        if (IsMatchTargetSlotDone
            || m_listMatchTargetSlot.Contains(slot)
            || Board.m_listPetCardSlot[slot].m_isOpen
            || GetRemainSelectEventCount() < 1)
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
