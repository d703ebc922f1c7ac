using R3;
using static Tiv.CUIDungeonResult.EDungeonResultType;

namespace Tiv;

/// <summary>Small windows that open by themselves when the server tells something.</summary>
internal sealed partial class CUIManager
{
    /// <summary>The player has reached the level of the dice event: either on arriving at this map, or since.</summary>
    private bool _playsDice;

    /// <summary>Features that open up to this level have been announced.</summary>
    private int _toldLevel;

    /// <summary>Places whose name was already shown since the player came to this map.</summary>
    private readonly HashSet<WorldMessages.ZoneEntered> _named = [];

    /// <summary>Name of the place where the player is. Places without a name use that of the map.</summary>
    private string _place = "";

    private void ListenToTidings()
    {
        this.Hear(CNetHandler.s_Instance.SkillLearnt, ShowSkillGain);
        this.Hear(CNetHandler.s_Instance.GreatOneGone, ShowGreatEnd);
        this.Hear(CNetHandler.s_Instance.PetCameOutOfBasket, pet => OpenWindow<CUIBasketPet>()?.Show(pet));
        Broker.Receive<WorldMessages.ZoneEntered>().Subscribe(ShowZoneName).EndWith(this);
        this.Hear(CNetHandler.s_Instance.ContentBlocked, CloseBlocked);
        this.Hear(CNetHandler.s_Instance.DiamondsWithdrawn, CUICashWithDrawPopup.CashWithDrawOpen);
        this.Hear(CNetHandler.s_Instance.ReportReady, OpenReport);
        this.Hear(CNetHandler.s_Instance.LevelUp, OnLevel);
        this.Hear(CNetHandler.s_Instance.GuildTold, static news =>
        {
            if (news == CNetHandler.EGuildNews.Membership)
            {
                CMapManager.AnnounceNewContents();
            }
        });
        this.Hear(CNetHandler.s_Instance.ColosseumEnded, ShowColosseumResult);
        this.Hear(CNetHandler.s_Instance.StruggleEnded, ShowStruggleResult);
        this.Hear(CNetHandler.s_Instance.ZoneCleared, ShowZoneResult);
        this.Hear(CNetHandler.s_Instance.PointShopOpened, ShowPointShop);
        this.Hear(CNetHandler.s_Instance.WaitRoomNews, OnRoom);
        this.Hear(CNetHandler.s_Instance.DungeonCalls, OnCalled);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, OnArrived);
        this.Hear(CNetHandler.s_Instance.PlaceLeft, CloseAllActivePopup);
        this.Hear(CNetHandler.s_Instance.WindowsAnswered, CountUnasked);
        this.Hear(CNetHandler.s_Instance.ItemGained, OnItemGained);
        this.Hear(CNetHandler.s_Instance.ItemUsed, OnItemUsed);
        this.Hear(CNetHandler.s_Instance.ThingsGained, thing => _unpacked?.Add(thing));
        this.Hear(CNetHandler.s_Instance.ItemWorn, CUIInven.NewItemListRemove);
        this.Hear(CNetHandler.s_Instance.ItemWorn, Rustle);
        this.Hear(CNetHandler.s_Instance.ExpTransferred, ShowTransfer);
        this.Hear(CNetHandler.s_Instance.QuestRewarded, _ => ShowTransfer());
        this.Hear(CNetData.s_Instance.ChatAdded, MarkWhisper);
        ListenToWars();
        ListenToLeagues();
        SeasonPassHelper.Begin();
    }

    /// <summary>Announces events, wars and menu buttons that open at the new level. Dice missions that were completed before the level was reached are announced now.</summary>
    private void OnLevel(int level)
    {
        if (!_playsDice && EventUIUtility.CheckDiceLevel())
        {
            _playsDice = true;
            EventUIUtility.StartDiceMissionEffect();
        }
        CMapManager.AnnounceNewContents();
        if (MenuEntries.Opened(_toldLevel, level) is { Length: > 0 } opened)
        {
            CNotice.Show(opened.Length <= 2 ? CLocalization.Format("Text_MenuOpened", string.Join(", ", opened))
                : CLocalization.Format("Text_MenuOpenedMore", opened[0], opened[1], opened.Length - 2));
        }
        _toldLevel = level;
    }

    /// <summary>Announces a new skill. If the player has learnt it in the bag, it is shown above the bag.</summary>
    private void ShowSkillGain(uint skill)
    {
        bool reads = IsVisible(UI_UID.Equip);
        Tell<CUISkillGain>(reads ? NewsKind.Answer : NewsKind.Great, notice =>
        {
            notice.Node.SetParent(reads ? m_PopupTopWindowRoot : m_NoticeRoot, keepWorld: false);
            notice.Show(skill);
        });
    }

    /// <summary>Announces that a boss has fallen: in large letters to players who see it fall, as a line of news to others.</summary>
    private void ShowGreatEnd((string Line, bool Now) news)
    {
        if (SeesFall)
        {
            // dropped after a minute: the boss will return
            Tell<CUIGreatEnd>(NewsKind.End, notice => notice.Show(news.Line), CNotice.WhileFresh());
        }
        else
        {
            CNotice.Show(news.Line, showTime: CNotice.NewsTime, kind: news.Now ? NewsKind.Warning : NewsKind.Line,
                stillTrue: CNotice.WhileFresh());
        }
    }

    /// <summary>
    /// Shows the name of a place that the player enters. It is dropped if the player has left the place before it could be shown,
    /// and where it would hide what one should see.
    /// </summary>
    private void ShowZoneName(WorldMessages.ZoneEntered zone)
    {
        _place = zone.Name.Length > 0 ? zone.Name : CGameTable.MapData.TryGet(CNetHandler.s_Instance.MapID, out var map) ? map.Name : "";
        if (zone.Name.Length > 0 && _named.Add(zone))
        {
            Tell<CUINoticeZonePopup>(NewsKind.Place, notice => notice.SetZoneName(zone.Type, zone.Name),
                () => zone.Name == _place && !CMainCamera.SeesGreat && !CMainCamera.SeesFar);
        }
    }

    private static void ShowColosseumResult(CNetHandler.ColosseumResult result) =>
        CUIDungeonResult.StaticDungeonResultOpen(result.Map, e_ColosseumResult, result.Score, result.Rank);

    private static void ShowStruggleResult()
    {
        CNetData.CSColosseumData fight = CNetData.s_Instance.SColosseumData;
        CUIDungeonResult.StaticDungeonResultOpen((uint)fight.m_mapIndex, e_SColosseumResult, fight.Score);
    }

    /// <summary>Opens the arena's shop once the result of the fight has been read.</summary>
    private void ShowPointShop()
    {
        if (CNetData.s_Instance.m_ColosseumResult)
        {
            CallAfter(1, ShowPointShop);
            return;
        }
        uint keeper = (uint)CGameTable.GameConfig.ClearShop_Colo_NpcIndex;
        if (CGameTable.NpcData.IsKey(keeper) && CMapManager.On(EMapType.MT_COLOSSEUM_DUNGEON))
        {
            OpenWindow<CUIRankingDungeonShopDialogue>()?.SetTalk(CGameTable.NpcData.GetValue(keeper));
        }
    }

    private void ShowZoneResult(CNetHandler.ZoneClear clear)
    {
        EMapType type = CGameTable.MapData.GetValue(clear.Map).MapType;
        if (type == EMapType.MT_TOWER_OF_CHALLENGE)
        {
            CUIDungeonResult.StaticDungeonResultOpen(clear.Map, clear.Won ? e_TowerOfChallengerSuccess : e_TowerOfChallengerFail);
        }
        else if (type == EMapType.MT_STYLE_DUNGEON && clear.Won)
        {
            CUIStyleResultPopup.OpenFor(clear.Map);
        }
        else if (type == EMapType.MT_DUNGEON && clear.Won)
        {
            CloseAllActivePopup();
            GetCreateWindow<CUIDungeonClearFX>()?.SetDungeonClear();
        }
    }

    /// <summary>Opens the window of boss dungeons if the player has joined a room without it.</summary>
    private void OnRoom(CNetHandler.EWaitRoomNews news)
    {
        if (news == CNetHandler.EWaitRoomNews.Joined && !IsVisible(UI_UID.StyleDungeon))
        {
            OpenWindow(UI_UID.StyleDungeon);
        }
    }

    private void OnCalled((uint Map, int Room) call)
    {
        CloseWindow(UI_UID.StyleDungeon);
        CNetData.s_Instance.StyleDungeonData.ClearRoomInfo();
        OpenWindow<CUIStyleEnterNotiPopup>()?.Call(call.Map, call.Room);
    }

    /// <summary>Resets what belongs to the last map, and asks for the guild's raids where they can be entered. In a boss dungeon the character begins to hunt by itself.</summary>
    private void OnArrived()
    {
        _named.Clear();
        _playsDice = EventUIUtility.CheckDiceLevel();
        _toldLevel = CNetData.s_Instance.GetMyPlayerLevel();
        if (CMapManager.Rules.Use == MapUse.Hall || CMapManager.On(EMapType.MT_GUILDRAID_DUNGEON))
        {
            CNetHandler.s_Instance.cs_guild_raid_list_req();
        }
        ShowTransfer();
        if (CMapManager.On(EMapType.MT_STYLE_DUNGEON))
        {
            CNetData.s_Instance.StyleDungeonData.ClearRoomInfo();
            CActorMyPlayer.s_Instance.Hunt();
        }
    }

    /// <summary>Tells the bag about a new item, and the display, which may offer to put it on.</summary>
    private void OnItemGained(CNetData.CItemData item)
    {
        CUIInven.AddItemQueue(item);
        m_UIMainHUD?.SetEquipItem(item);
    }

    /// <summary>Plays the sound of equipment. If several pieces change at once, it plays only once.</summary>
    private void Rustle(ulong item)
    {
        Action sound = item != 0 ? PutOnSound : TakeOffSound;
        CancelCalls(sound);
        CallAfter(0, sound);
    }

    private static void PutOnSound() => CUISoundManager.Play(CUISoundManager.ESoundType.Equip_Use, alarm: false);
    private static void TakeOffSound() => CUISoundManager.Play(CUISoundManager.ESoundType.Equip_Drop, alarm: false);

    /// <summary>Shows the result of moved experience, but not during the first lessons: then it waits until they are over.</summary>
    private void ShowTransfer()
    {
        CNetData.CExperienceMoveResult result = CNetData.s_Instance.m_ExperienceMoveResult;
        if (result is { nPrevLevel: > 0, nCurrentLevel: > 0 } && CQuestManager.Present is not { IsInLessons: true })
        {
            CNetData.s_Instance.m_ExperienceMoveResult = new CNetData.CExperienceMoveResult();
            OpenWindow<CUIExperienceMoveResultPopup>()?.SetData(result);
        }
    }

    /// <summary>Counts answers for a window that was never opened: programs that play by themselves ask without opening it.</summary>
    private void CountUnasked(int kind)
    {
        if (!IsWindow(kind == GameDefine.MACRO_CHECK.AUCTION_UI ? UI_UID.Auction : UI_UID.Storage))
        {
            CNetData.s_Instance.AddMacroUICheckData(kind);
        }
    }

    private void MarkWhisper(CNetData.CChatMessage line)
    {
        if (line is { m_eChatType: CUIChatting.EChatType.CT_WHISPER, m_nTalkerUID: not 0 }
            && line.m_nTalkerUID != CNetData.s_Instance.MyPlayerID
            && !IsVisible(UI_UID.Chat))
        {
            UISignal.SetSignal(UISignal.ESignalType.Btn_Chatting, true);
        }
    }

    private void OpenReport()
    {
        OpenWindow(UI_UID.ReportPopup);
        CloseWindow(UI_UID.DeclarationPopup);
    }
}
