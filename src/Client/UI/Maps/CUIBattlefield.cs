using static Tiv.ContentDefine;
using static Tiv.EMapType;
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>The list of wars between guilds and between worlds. Each entry opens the window of its war.</summary>
[Window(UI_UID.BattlefieldWindow, "UI/BattlefieldWindow", Layer.Full, Button = "Btn_Battlefield", NotIn = Places.Away)]
internal sealed class CUIBattlefield : CUIWindow
{
    private static readonly Dictionary<EBattlefieldType, War> s_wars = new()
    {
        [EBattlefieldType.BF_OccupyWar] = new("Text_OccupyWar", "Text_Quarrel_Islets", UI_UID.OccupyWarWindow, Btn_OccupyWar,
            "islets", [MT_OCCUPY_FIELD, MT_OCCUPY_TOWN], [CONTENT_OCCUPY_WAR]),
        [EBattlefieldType.BF_Domain] = new("Text_DomainBattle", "Text_Quarrel_Domains", UI_UID.DomainBattle, Btn_Domain,
            "domains", [MT_FIELD_BATTLE], [CONTENT_DOMAIN, CONTENT_DOMAIN_TAX], CONTENT_DOMAIN_SCHEDULE),
        [EBattlefieldType.BF_SiegeWarfare] = new("Text_Siege", "Text_Quarrel_Castles", UI_UID.SiegeBattle, Btn_SiegeWarfare,
            "castles", [MT_CASTLE_BATTLE], [CONTENT_SIEGEWARFARE, CONTENT_SIEGE_TAX], CONTENT_SIEGE_SCHEDULE),
        [EBattlefieldType.BF_OverLord] = new("Monarch_UI_Title", "Text_Quarrel_Oar", UI_UID.MonarchWarWindow, Btn_MonarchWar,
            "oar", [MT_MONARCH_WAR], [CONTENT_MONARCHWAR]),
        [EBattlefieldType.BF_WorldSiege] = new("WorldSiege_Title", "Text_Quarrel_Bridges", UI_UID.WorldSiegeWarWindow, Btn_WorldSiegeWar,
            "bridges", [MT_WORLD_SIEGE_WAR, MT_MONARCH_WAR], [CONTENT_WORLDSIEGEWAR]),
    };

    /// <summary>One entry for each war, in the order of <see cref="EBattlefieldType"/>.</summary>
    [Widget] private List<CUIBattlefieldSlot> m_listBattlefieldSlot = [];

    public enum EBattlefieldType
    {
        BF_OccupyWar, BF_Domain, BF_SiegeWarfare, BF_OverLord, BF_WorldSiege,
    }

    /// <summary>Whether a war's window can be opened on this map. During a war only its own can; null if the map has no rule.</summary>
    public static bool? MayOpenFrom(EMapType map, EBattlefieldType war) =>
        s_wars[war].Maps.Contains(map) ? true
        : MapRules.Of(map).IsCrossWorld || s_wars.Values.Any(other => other.Maps.Contains(map)) ? false
        : null;

    /// <summary>The level from which a player can take part in one of the wars.</summary>
    public static int FirstLevel => s_wars.Values.Min(static war => CGameUtility.FirstLevelFor(war.Maps[0]));

    protected override void OnDraw()
    {
        EMapType here = CMapManager.HasInstance ? CMapManager.s_Instance.MapType : MT_NONE;
        for (int type = 0; type < m_listBattlefieldSlot.Count; type++)
        {
            var war = (EBattlefieldType)type;
            CUIBattlefieldSlot slot = m_listBattlefieldSlot[type];
            slot.SetData(CLocalization.GetValue(s_wars[war].Name), CLocalization.GetValue(s_wars[war].About),
                s_wars[war].Picture, () => Enter(s_wars[war], slot.IsLock));
            bool? may = MayOpenFrom(here, war);
            slot.SetLock(may == false ? "Text_Content_Block"
                : may == true || s_wars[war].IsOn ? ""
                : "Text_Content_maintainance");
        }
    }

    private static void Enter(War war, bool locked)
    {
        if (war.Schedule != null && CMapManager.HasInstance && CMapManager.s_Instance.IsPrison)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantNotUseTeleportItem"));
            return;
        }
        if (locked || !Array.TrueForAll(war.Contents, static content => ProjectSetting.IsOnContentDefine(content, showMsg: true)))
        {
            return;
        }
        UISignal.SetSignal(war.News, false);
        if (war.Schedule is not { } schedule || ProjectSetting.IsOnContentDefine(schedule))
        {
            CUIManager.s_Instance.OpenWindow(war.Window);
        }
        else
        {
            CUIManager.s_Instance.OpenGroupWindow(UI_UID.Map, (int)CUIMap.ETap.Domain);
        }
    }

    /// <param name="About">Key of the text that says what the war is about and when it takes place.</param>
    /// <param name="Maps">The kinds of maps from which its window can be opened, first the one on which the war is fought.</param>
    /// <param name="Schedule">Feature that switches on the window. While it is off, the map of the domains opens instead.</param>
    private sealed record War(string Name, string About, UI_UID Window, UISignal.ESignalType News,
        string Picture, EMapType[] Maps, ContentDefine[] Contents, ContentDefine? Schedule = null)
    {
        public bool IsOn =>
            Array.TrueForAll(Contents, ProjectSetting.IsOnContentDefine)
            && (Schedule is not { } schedule || ProjectSetting.IsOnContentDefine(schedule));
    }
}

internal sealed class CUIBattlefieldSlot : CUIBase
{
    [Widget] private UIButton m_SlotButton = null!;
    [Widget] private Label m_MapNameText = null!;
    [Widget] private Label m_txtAbout = null!;
    [Widget] private TexturePicture m_imgMap = null!;
    [Widget] private Node m_LockOgj = null!;
    [Widget] private Label m_lockText = null!;
    private Action? _enter;

    public bool IsLock => m_LockOgj.ActiveSelf;

    public void SetData(string name, string about, string picture, Action enter)
    {
        m_MapNameText.Text = name;
        m_txtAbout.Text = about;
        m_imgMap.Texture = Scenes.Assets?.Get<Texture>($"UITexture/Battlefield/{picture}");
        _enter = enter;
    }

    /// <param name="reason">Key of the reason why the entry is locked; empty if it is open.</param>
    public void SetLock(string reason) => (m_lockText.Text, m_LockOgj.ActiveSelf) = (CLocalization.GetValue(reason), reason.Length > 0);

    protected override void OnCreate() => m_SlotButton.Clicked.Add(() => _enter?.Invoke());
}
