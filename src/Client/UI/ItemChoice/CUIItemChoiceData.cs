namespace Tiv;

/// <summary>The box to choose from, the item picked, and how many boxes are opened at once.</summary>
internal sealed class CUIItemChoiceData
{
    public ulong ItemUID { get; private set; }
    public uint BoxIndex { get; private set; }
    public int Held { get; private set; }

    /// <summary>How many boxes the player still has. Some may have been opened even if no answer came.</summary>
    public int StillHeld => CNetData.s_Instance.GetInvenItemFromUID(ItemUID)?.m_cCnt ?? 0;

    /// <summary>The item picked; 0 for none.</summary>
    public uint Picked { get; set; }
    public int OpeningAmount { get; private set; } = 1;

    /// <summary>The items of the box that the player's class can have, in the order of the table.</summary>
    public List<CGameTable.SItemChoiceGroupList> GetItemsByGroup() => CGameTable.ItemChoiceData.GetGroupItems(BoxIndex) ?? [];

    public void Set(ulong uid, uint index, int amount) => (ItemUID, BoxIndex, Held, OpeningAmount) = (uid, index, amount, 1);
    public void SetOpeningAmount(int amount) => OpeningAmount = Math.Clamp(amount, 1, Math.Max(1, Held));

    /// <summary>Changes how many boxes are opened. Above the highest number it continues with 1, and below 1 with the highest.</summary>
    public void AddOpeningAmount(int step)
    {
        int next = OpeningAmount + step;
        OpeningAmount = next > Held ? 1 : next < 1 ? Math.Max(1, Held) : next;
    }
}
