/*
 * Keeps the owned titles in NetData.TitleData and shows which title a player wears. The full list
 * replaces everything known, while a new title is added, sorted into the seasonal or the ordinary
 * new ones, and announced. Putting on and taking off share ReadTitle, which updates the player's
 * figure on the map and, for the player's own character, also NetData and the chat. ShowBuff keeps
 * the icon of the title buff in step with the owned titles.
 */
namespace Tiv;

/// <summary>The player's titles.</summary>
internal sealed partial class CNetHandler
{
    private const uint PetCollectionBuff = 10101;
    private const uint ItemCollectionBuff = 10102;
    private const uint MonsterCardBuff = 10136;
    private const uint TitleBuff = 10200;
    private const uint PetOrbBuff = 60001;
    private const uint EmblemBuff = 70000;
    private const uint EmblemCollectionBuff = 75000;
    private const uint PetAbilityBuff = 80000;
    private const uint PetTranscendBuff = 310001;

    /// <summary>In seconds. How long the icon of a buff lasts that the client shows by itself.</summary>
    private const float IconTime = 20;

    public void cs_title_equip_req(uint nTitleIndex) => Send(CS_TITLE_EQUIP_REQ(nTitleIndex));
    public void cs_title_unequip_req() => Send(CS_TITLE_UNEQUIP_REQ());

    [Answer(Protocol.SC_TITLE_LIST_ACK)]
    private void sc_title_list_ack(List<CNetData.StTitle> owned, int registerIndex)
    {
        CNetData.CTitleData titles = NetData.TitleData;
        // The lists of new titles are emptied too, so titles noted there earlier no longer count
        // as new.
        titles.m_dicTitle.Clear();
        titles.m_listNewTitle.Clear();
        titles.m_listSeasonTitle.Clear();
        owned.ForEach(title => titles.m_dicTitle[title.m_nTitleIndex] = title);
        titles.m_nRegisterIndex = registerIndex;
        ShowBuff(TitleBuff, NetData.HaveTitleBuff());
    }

    [Answer(Protocol.SC_TITLE_NEW_ACK)]
    private void sc_title_new_ack(CNetData.StTitle title)
    {
        // In seconds. Delays the announcement of a title earned by an achievement; others get a
        // delay of 0.
        const float AchievementComesFirst = 2.5f;
        uint index = title.m_nTitleIndex;
        NetData.TitleData.m_dicTitle[index] = title;
        ShowBuff(TitleBuff, true);
        // A title missing from the table is still owned and still brings the buff, but it is
        // neither listed as new nor announced.
        if (!CGameTable.TitleData.TryGet(index, out var row))
        {
            return;
        }
        (row.Title_Type == ETitleType.TT_SEASON ? NetData.TitleData.m_listSeasonTitle : NetData.TitleData.m_listNewTitle).Add(index);
        CallAfter(row.Get_Type == ETitleGetType.TGT_ACHIEVEMENT ? AchievementComesFirst : 0, () => TitleHelper.Announce(index));
    }

    [Answer(Protocol.SC_TITLE_EQUIP_ACK)]
    private void sc_title_equip_ack(uint id, Protocol.ErrorCode result, uint title) => ReadTitle(id, result, title);

    [Answer(Protocol.SC_TITLE_UNEQUIP_ACK)]
    private void sc_title_unequip_ack(uint id, Protocol.ErrorCode result, uint title) => ReadTitle(id, result, title);

    [Answer(Protocol.SC_TITLE_REGISTER_NOTI)]
    private void sc_title_register_noti(int registerIndex) => NetData.TitleData.m_nRegisterIndex = registerIndex;

    private void ReadTitle(uint id, Protocol.ErrorCode result, uint title)
    {
        if (TellFailure(result))
        {
            return;
        }
        // The message may be about any player. One who isn't found on the map is skipped here, but
        // the player's own data is still updated below.
        if (CResManager.s_Instance.FindPlayer(id) is { } player)
        {
            if (player.EnterPlayer?.PlayerData is { } data)
            {
                data.m_nTitleIndex = title;
            }
            // On cross-world maps the player's world is shown instead of the title. The title has
            // been stored above all the same.
            if (CMapManager.Rules.IsCrossWorld)
            {
                player.HudUnitManager?.SetCrossWorldNameHud(player.m_nOriginWorld);
            }
            else
            {
                player.HudUnitManager?.SetTitle(title);
            }
        }
        if (id != NetData.MyPlayerID)
        {
            return;
        }
        (uint before, NetData.m_MyPlayer.m_nTitleIdx) = (NetData.m_MyPlayer.m_nTitleIdx, title);
        // Taking off sends title 0, so the name has to come from the title worn before. Example:
        // from 12 to 0, the text for taking off names 12.
        uint named = title != 0 ? title : before;
        if (CGameTable.TitleData.IsKey(named))
        {
            CNotice.Log(CLocalization.Format(title != 0 ? "msg_title_equip" : "msg_title_unequip",
                TitleHelper.GetTitleNameWithColor(named)));
        }
    }

    /// <summary>Shows or removes the icon of a buff that the client calculates.</summary>
    private static void ShowBuff(uint buff, bool on)
    {
        if (on)
        {
            CTimeContentManager.s_Instance.AddBuff(buff, IconTime);
            return;
        }
        // The buff is ended in both places, with the time manager and on the character, though
        // showing it only involves the manager.
        CTimeContentManager.s_Instance.EndBuff(buff);
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.EndBuff(buff);
        }
    }
}
