/*
 * Fills the list on creation with the table rows for all classes (PC_COMMON) or for the player's
 * own class, and hands each slot its row's Index and image name, with Chosen.Raise as the
 * callback.
 */
namespace Tiv;

/// <summary>The page with emoticons that can be sent.</summary>
internal sealed class CUIChattingEmoticon : CUIBase
{
    [Widget] private CUIListView m_listViewEmoticon = null!;

    public Signal<int> Chosen { get; } = new();

    protected override void OnCreate()
    {
        foreach (int key in CGameTable.ChatEmoticon.GetKeyList())
        {
            CGameTable.SChatEmoticon row = CGameTable.ChatEmoticon.GetValue(key);
            if (row.m_eClass == EPlayerClass.PC_COMMON || row.m_eClass == CNetData.s_Instance.GetMyPlayerClass())
            {
                m_listViewEmoticon.AddObject<EmoteSlot>().SetData(row.Index, row.m_strImageName, Chosen.Raise);
            }
        }
    }
}
