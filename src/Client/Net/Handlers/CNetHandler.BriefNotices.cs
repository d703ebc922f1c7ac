/*
 * Turns short server messages about other players' luck into notices, chat lines, signals and
 * fireworks. Both handlers pack the message into a Brief; the party handler writes only to the
 * chat, while sc_brief_noti sends jackpots to TellJackpot, guild league events to MonarchWarEvent
 * and the rest to NoticeOf. SourceOf supplies the text for the origin. Throughout, an empty text
 * means that there is nothing to tell, and the helpers for names return one for unknown numbers.
 */
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>Short notices about what other players have found, made or won.</summary>
internal sealed partial class CNetHandler
{
    private const uint LuckyWheel = 30001;
    /// <summary>
    /// Compared with the subject of a WT_PET_TRANSCEND message, which adds a further word to the
    /// text.
    /// </summary>
    private const uint SuperTranscended = 2;

    /// <summary>Raised with an event in the guild league: its kind, number and the player's name.</summary>
    public Signal<(WhatNotiType What, uint Count, string Player)> MonarchWarEvent { get; } = new();

    /// <summary>
    /// The values follow from the order of the names, with ZONE as 1, and they arrive in messages.
    /// An entry put in the middle would shift the meaning of those after it; the same holds for the
    /// enums below.
    /// </summary>
    public enum FromNotiType
    {
        None, ZONE, ITEM, ITEM_MAKE, PET_ADD, ITEM_DISSOLVE, MONSTER_COLLECTION, NPC_EVENT_JACKPOT, FT_ROULETTE_TURN_RESULT,
        FT_ITEM_COMPOSE, FT_RUNE_COMPOSE, FT_RUNE_DISSOLVE, FT_MONARCH_WAR, FT_PET_TRANSCEND, FT_EMBLEM,
    }

    public enum WhatNotiType
    {
        None, ITEM, PET, ITEM_ENCHANT, BUFF, WT_ITEM_COMPOSE, WT_RUNE_COMPOSE, WT_COMBO_KILL, WT_REVIVE_LESS, WT_PET_TRANSCEND, WT_EMBLEM,
    }

    /// <summary>
    /// Read from the source number when the origin is PET_ADD. The names are also part of
    /// localization keys, such as "FromNotiPetAddType.PET_PICK", so renaming one breaks its text.
    /// </summary>
    public enum FromNotiPetAddType
    {
        None, PET_PICK, PET_CARD, PET_COMPOSE, PET_REPICK, PET_COMPOSE_CONFIRM, PET_COMPOSE_RECORD, PET_PETCARDMATCH_EVENT,
    }

    public enum FromNotiEmblemPickupType
    {
        None, PICKUP_COMPOSE, PICKUP_PICK, PICKUP_ITEM_USE, PICKUP_PACKAGE_USE,
    }

    private readonly record struct Brief(FromNotiType From, uint Source, WhatNotiType What, uint Subject, string Player)
    {
        public static Brief Read(FromNotiType from, uint source, WhatNotiType what, uint subject, string player) =>
            new(from, source, what, subject, player);
    }

    [Answer(Protocol.SC_PARTY_BRIEF_NOTI)]
    private void sc_party_brief_noti(FromNotiType from, uint source, WhatNotiType what,
        uint subject, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string player)
    {
        Brief brief = Brief.Read(from, source, what, subject, player);
        string map = brief.From == FromNotiType.ZONE ? MapName(brief.Source) : "";
        // Only items found in a known map are told, and only from the grade that the player has
        // set in the options; an item of exactly that grade is included.
        if (brief.What == WhatNotiType.ITEM && map.Length > 0 && CGameTable.ItemData.GetValue(brief.Subject) is { } item
            && (int)item.m_Grade >= (int)COption.AlramPartyUserGetItem)
        {
            ChattingHelper.SystemChat(CT_SYSTEM_ITEM,
                CLocalization.Format("msg_server_notice_item_pickup", map, brief.Player, item.m_Name));
        }
    }

    [Answer(Protocol.SC_BRIEF_NOTI)]
    private void sc_brief_noti(FromNotiType from, uint sourceId, WhatNotiType what,
        uint subject, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string player, bool anonymous)
    {
        Brief brief = Brief.Read(from, sourceId, what, subject, player);
        // Has to be found out before the name is replaced below, or the player's own anonymous
        // news would no longer be recognised.
        bool mine = brief.Player == NetData.GetMyPlayerName();
        if (anonymous)
        {
            brief = brief with { Player = CLocalization.GetValue("Text_Anonymity_Player") };
        }
        // On these maps the whole message is dropped, including jackpots and guild league events.
        if (CGameTable.m_mapDataDomain.IsKey(MapID) || CGameTable.MapDataBattle.IsKey(MapID)
            || CMapManager.IsWorldBossMap || CMapManager.IsWorldSiegeWarMap)
        {
            return;
        }
        // The method goes on afterwards, but SourceOf has no text for this origin, so an item or
        // buff gets an empty notice below and isn't told twice.
        if (brief.From == FromNotiType.NPC_EVENT_JACKPOT)
        {
            TellJackpot(brief);
        }
        // For FT_RUNE_COMPOSE this is the name of the subject, not of the source. Origins without
        // a text give an empty one, which suppresses most notices.
        string source = SourceOf(brief);
        // These two are events rather than news: the subject is a count, and they never reach the
        // notice, even when a count of 0 or an empty source stops the signal.
        if (brief.What is WhatNotiType.WT_COMBO_KILL or WhatNotiType.WT_REVIVE_LESS)
        {
            if (brief.Subject != 0 && source.Length > 0)
            {
                MonarchWarEvent.Raise((brief.What, brief.Subject, brief.Player));
            }
            return;
        }
        string text = NoticeOf(brief, source);
        if (text.Length == 0)
        {
            return;
        }
        // The player's own news appears on the screen only; that of others is also written to the
        // chat.
        CNotice.Show(text, showTime: CNotice.NewsTime);
        if (!mine)
        {
            ChattingHelper.SystemChat(brief.What is WhatNotiType.ITEM or WhatNotiType.WT_ITEM_COMPOSE ? CT_SYSTEM_ITEM : CT_SYSTEM_DEFAULT,
                text);
        }
    }

    private string NoticeOf(Brief brief, string source)
    {
        (uint subject, string player) = (brief.Subject, brief.Player);
        // Needed for the kinds whose subject isn't looked up by name, where neither a 0 nor a
        // missing source would make a sensible text.
        bool told = subject != 0 && source.Length > 0;
        // A kind whose condition fails falls through to the empty text. Items won by party members
        // are left out, while a composed item is told for them too. A pet without a source gets a
        // shorter text. WT_PET_TRANSCEND takes the pet from the source, and its subject is the
        // stage: 2 adds the extra word, any other value adds nothing.
        return brief.What switch
        {
            WhatNotiType.ITEM when ItemName(subject) is { Length: > 0 } item && source.Length > 0 && !InMyParty(player) =>
                brief is { From: FromNotiType.FT_ROULETTE_TURN_RESULT, Source: LuckyWheel }
                    ? CLocalization.Format("msg_server_notice_item_pickup_vip", player, item)
                    : CLocalization.Format("msg_server_notice_item_pickup", source, player, item),
            WhatNotiType.WT_ITEM_COMPOSE when ItemName(subject) is { Length: > 0 } item && source.Length > 0 =>
                CLocalization.Format("msg_server_notice_item_pickup", source, player, item),
            WhatNotiType.PET when PetName(subject) is { Length: > 0 } pet =>
                source.Length > 0
                    ? CLocalization.Format("msg_server_notice_pet_pickup", source, player, pet)
                    : CLocalization.Format("Text_PetPick_New", player, pet),
            WhatNotiType.ITEM_ENCHANT when told => CLocalization.Format("msg_server_notice_item_enchant", player, source, subject),
            WhatNotiType.WT_RUNE_COMPOSE when told => CLocalization.Format("msg_server_notice_rune_enchant", player, source),
            WhatNotiType.WT_PET_TRANSCEND =>
                CLocalization.Format("Pet_Transcend_Broadcast", player, PetName(brief.Source), CLocalization.GetValue("Pet_Transcend2"),
                    subject == SuperTranscended ? CLocalization.GetValue("Pet_SuperTranscend") : ""),
            WhatNotiType.WT_EMBLEM when CGameTable.EmblemData.IsKey(subject) =>
                CLocalization.Format("msg_server_notice_Emblem_pickup", source, player, CGameTable.EmblemData.GetValue(subject).Name),
            _ => "",
        };
    }

    /// <summary>The text for where something came from.</summary>
    private static string SourceOf(Brief brief) => brief.From switch
    {
        FromNotiType.ZONE => MapName(brief.Source),
        FromNotiType.ITEM => ItemName(brief.Source),
        FromNotiType.ITEM_MAKE => CLocalization.GetValue("Text_Make"),
        FromNotiType.PET_ADD => (FromNotiPetAddType)brief.Source is
            (FromNotiPetAddType.PET_PICK or FromNotiPetAddType.PET_CARD or FromNotiPetAddType.PET_COMPOSE
                or FromNotiPetAddType.PET_PETCARDMATCH_EVENT) and var way
            ? CLocalization.GetValue($"{nameof(FromNotiPetAddType)}.{way}") : "",
        FromNotiType.ITEM_DISSOLVE => CLocalization.GetValue("Text_Dissolve"),
        FromNotiType.MONSTER_COLLECTION => CLocalization.GetValue("FromNotiMonsterCard"),
        FromNotiType.FT_ROULETTE_TURN_RESULT => CLocalization.GetValue("Text_Roulette"),
        FromNotiType.FT_ITEM_COMPOSE => CLocalization.GetValue("Text_ItemCompose"),
        FromNotiType.FT_RUNE_COMPOSE => ItemName(brief.Subject),
        FromNotiType.FT_MONARCH_WAR => CLocalization.GetValue("Monarch_UI_Title"),
        FromNotiType.FT_EMBLEM => CLocalization.GetValue((FromNotiEmblemPickupType)brief.Source switch
        {
            FromNotiEmblemPickupType.PICKUP_COMPOSE => "AddEmblem_COMPOSE",
            FromNotiEmblemPickupType.PICKUP_PICK => "AddEmblem_PICK",
            _ => "AddEmblem_CARD",
        }),
        _ => "",
    };

    private static void TellJackpot(Brief brief)
    {
        const float FireworkTime = 10;
        // The subject is the key of the reward row, not the reward; an unknown row gives neither
        // text nor firework.
        if (!CGameTable.NpcRewardInfo.TryGet(brief.Subject, out var row))
        {
            return;
        }
        string reward = brief.What switch
        {
            WhatNotiType.BUFF when CGameTable.BuffData.IsKey(row.Reward_Buff) => CGameTable.BuffData.GetValue(row.Reward_Buff).Name,
            WhatNotiType.ITEM => ItemName(row.Reward_Item),
            _ => "",
        };
        // Text and firework don't depend on each other: without a player name or a reward name the
        // text is left out, but the firework can still play.
        if (brief.Player.Length > 0 && reward.Length > 0)
        {
            string text = CLocalization.Format(row.Broadcasting_localKey, brief.Player, reward);
            ChattingHelper.Announce(text, CNotice.NewsTime);
        }
        // Plays at the player's own actor, whoever won, and needs that actor to exist.
        if (row.Firework.Length > 0 && CActorMyPlayer.HasInstance)
        {
            CResManager.s_Instance.AddFX(row.Firework, FireworkTime, CActorMyPlayer.s_Instance.Node);
        }
    }

    /// <summary>
    /// Compares names because a Brief holds no player number.
    /// </summary>
    private bool InMyParty(string name)
    {
        foreach (CNetData.CPartyMember member in NetData.Party.Members.Values)
        {
            if (member.m_PlayerName == name)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>
    /// An unknown number gives an empty text instead of an error. The callers' checks on Length
    /// rely on this.
    /// </summary>
    private static string MapName(uint map) => CGameTable.MapData.TryGet(map, out var row) ? row.Name : "";
    private static string ItemName(uint item) => CGameTable.ItemData.GetValue(item)?.m_Name ?? "";
    private static string PetName(uint pet) => CGameTable.PetData.TryGet(pet, out var known) ? known.Name : "";
}
