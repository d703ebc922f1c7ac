namespace Tiv;

/// <summary>The gates and towers of a castle during the war for it.</summary>
internal sealed partial class CNetData
{
    /// <summary>By their placement on the map.</summary>
    public Dictionary<uint, CSiegeWarDestroyState> m_DicSiegeWarDestroyState { get; } = [];

    /// <summary>Raised when an object's health falls below a step that is announced to all; with its state and the key of the text.</summary>
    public Signal<(CSiegeWarDestroyState State, string Key)> SiegeObjectWeakened { get; } = new();

    public void SiegeWarDestroyAdd(CSiegeWarDestroyState state)
    {
        if (m_DicSiegeWarDestroyState.TryGetValue(state.m_nBatchIndex, out CSiegeWarDestroyState? before)
            && Step(before.Percent, state.Percent) is { } key)
        {
            SiegeObjectWeakened.Raise((state, key));
        }
        m_DicSiegeWarDestroyState[state.m_nBatchIndex] = state;
    }

    public void SiegeWarDestroyClear() => m_DicSiegeWarDestroyState.Clear();

    /// <summary>The text for the lowest step that was passed; null if none was.</summary>
    private static string? Step(int before, int now) =>
        before >= 1 && now == 0 ? "msg_siegewar_hp_state_0"
        : before >= 31 && now <= 30 ? "msg_siegewar_hp_state_30"
        : before >= 71 && now <= 70 ? "msg_siegewar_hp_state_70"
        : null;

    public sealed partial class CSiegeWarDestroyState
    {
        [Sent] public uint m_nObjUID;
        [Sent] public int m_nCurHp;
        [Sent] public int m_nMaxHp;
        [Sent] public uint m_nBatchIndex;
        [Sent] public byte m_byTeam;

        public int Percent => m_nMaxHp > 0 ? (int)(m_nCurHp * 100L / m_nMaxHp) : 0;
    }
}
