namespace Tiv;

/// <summary>A box to choose from, what is picked, and how many are opened at once.</summary>
internal sealed class CUIItemChoiceData
{
    public ulong ItemUID { get; private set; }
    public uint BoxIndex { get; private set; }
    public int Held { get; private set; }

    /// <summary>Boxes may have been opened although no answer came.</summary>
    public int StillHeld => CNetData.s_Instance.GetInvenItemFromUID(ItemUID)?.m_cCnt ?? 0;

    /// <summary>0 while nothing is picked.</summary>
    public uint Picked { get; set; }
    public int OpeningAmount { get; private set; } = 1;

    /// <summary>In the order of the table; only what the player's class may have.</summary>
    public List<CGameTable.SItemChoiceGroupList> GetItemsByGroup() => CGameTable.ItemChoiceData.GetGroupItems(BoxIndex) ?? [];

    public void Set(ulong uid, uint index, int amount) => (ItemUID, BoxIndex, Held, OpeningAmount) = (uid, index, amount, 1);
    public void SetOpeningAmount(int amount) => OpeningAmount = Math.Clamp(amount, 1, Math.Max(1, Held));

    /// <summary>Beyond either end it goes on at the other.</summary>
    public void AddOpeningAmount(int step) => OpeningAmount = OpeningAmount + step is var next && next > Held ? 1 : next < 1 ? Math.Max(1, Held) : next;
}
