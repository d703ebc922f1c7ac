using static Tiv.CUIChatting;
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>Decides which channels are open. That depends on the map, and on the player's level, party and guild. In wars there are only some channels.</summary>
/// <param name="Alliance">Whether the player's guild takes part in a chat shared by several guilds.</param>
internal readonly record struct ChatPlace(EMapType Map, int Level, bool Party, bool Guild, bool Alliance)
{
    public static ChatPlace Here
    {
        get
        {
            CNetData data = CNetData.s_Instance;
            return new ChatPlace(CMapManager.HasInstance ? CMapManager.s_Instance.MapType : default,
                data.m_MyPlayer.m_bLevel, data.Party.IsParty, data.GetGuildUID() != 0, data.m_GuildMyData.m_nUnionChatHost != 0);
        }
    }

    /// <summary>The map has a channel in which leaders give orders.</summary>
    public bool IsTeamBattle => Only is [CT_COMBAT, ..];
    public bool IsGrownUp => Level >= CGameTable.GameConfig.ChattingUseWorldLevel;
    private EChatType[] Only => MapRules.Of(Map).Channels;
    private bool Abroad => MapRules.Of(Map).IsCrossWorld;
    private bool AmongFoes => MapRules.Of(Map).WorldsFight;

    public bool Has(EChatType channel) => Only.Length == 0 ? channel != CT_COMBAT : Only.Contains(channel);

    public bool IsOpen(EChatType channel) => Has(channel) && channel switch
    {
        CT_PARTY => Party,
        CT_GUILD => Guild,
        CT_WORLD => IsGrownUp && !Abroad,
        CT_UNIONCHAT => Alliance,
        CT_MAPTYPE => Abroad && !AmongFoes,
        _ => true,
    };

    public string WhyClosed(EChatType channel) => channel switch
    {
        CT_PARTY => CLocalization.GetValue(nameof(Protocol.ErrorCode.ERR_NO_PARTY)),
        CT_GUILD => CLocalization.GetValue("msg_Guild_Contents_join"),
        CT_UNIONCHAT => CLocalization.GetValue("Text_GuildUnionChatNotCreate"),
        CT_WORLD when !IsGrownUp => CLocalization.Format("Text_Chat_OpensAtLevel", CGameTable.GameConfig.ChattingUseWorldLevel),
        CT_MAPTYPE when !Abroad => CLocalization.GetValue("Text_Chat_OpensAbroad"),
        _ => CLocalization.GetValue("Text_Chat_Closed"),
    };

    /// <summary>Returns the chosen channel if it is open here, or else the usual one of this map.</summary>
    public EChatType Choose(EChatType chosen) =>
        Only is [var usual, ..] ? usual
        : AmongFoes || !IsGrownUp ? CT_DEFAULT
        : IsOpen(chosen) ? chosen
        : Abroad ? CT_MAPTYPE : CT_WORLD;
}
