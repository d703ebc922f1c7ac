/*
 * Turns facts about a player into units beside the name. Each setter checks the rules of the map
 * and the options, then either takes a unit of its kind and fills it or removes it. ShowPersonal
 * hides such units without removing them: it fills _secret, which IsShown consults whenever
 * visibility is worked out.
 */
using static Tiv.CHudUnit.EEdge;
using static Tiv.CHudUnitManager.EHUD_TYPE;

namespace Tiv;

/// <summary>Shows guild, title and other facts about a player beside the name. Some maps and all wars hide them.</summary>
internal sealed partial class CHudUnitManager
{
    /// <summary>
    /// Start of the sprite's name; SetWantedIcon appends a digit from 1 to 3.
    /// </summary>
    private const string Wanted = "UI_HUD_Icon_Wanted0";

    /// <summary>Share of white that is mixed into the colours of titles, which would be too dark over grass and sand.</summary>
    private const float InDaylight = 0.55f;

    private static readonly EHUD_TYPE[] s_personal = [HT_TITLE, HT_ALERTFRIEND, HT_WANTED, HT_FILED_LOADCASTLE_MARK];
    /// <summary>
    /// Must stay below s_personal, because static fields are initialized in the order of the text
    /// and this one copies the other.
    /// </summary>
    private static readonly EHUD_TYPE[] s_personalAndGuild = [.. s_personal, HT_GUILD];

    /// <summary>
    /// Kinds that are hidden at present. Their units stay in the dictionary and can still be
    /// changed, so they reappear up to date once the list is empty.
    /// </summary>
    private EHUD_TYPE[] _secret = [];

    /// <summary>
    /// Also true while there is no map manager. Both setters for wanted icons then return early and
    /// leave an existing icon as it is.
    /// </summary>
    private static bool HidesWanted => !CMapManager.HasInstance || CMapManager.Rules.HidesWanted;

    public void SetGuild(uint guild)
    {
        CNetData data = CNetData.s_Instance;
        string sprite = "";
        // Where this fails, the sprite stays empty, which removes the mark below.
        if (guild != 0 && data.IsGuild() && !IsNotPlayerInfo && !CMapManager.IsWorldBossMap) // there everybody else is "Someone"
        {
            if (guild == data.m_MyPlayer.m_nGuildUID)
            {
                sprite = CGameTable.GuildMark.TryGet(data.GetGuildMark(), out var row) ? row.GuildMark_Icon : "";
            }
            else if (data.m_GuildMyData.FindEnemyGuild((int)guild))
            {
                // Only the lowest bit counts: 1 and 3 switch the marks on, 0 and 2 off.
                bool showsEnemies = (CGameTable.GameConfig.UseGuildEnemy & 1) != 0;
                sprite = showsEnemies ? "UI_SiegeWar_Icon_SideHostility" : "";
            }
            else if (data.m_GuildMyData.FindAllianceGuild((int)guild))
            {
                sprite = "UI_SiegeWar_Icon_SideAlliance";
            }
        }
        if (sprite.Length == 0)
        {
            Remove(HT_GUILD);
        }
        else if (!CMapManager.IsBattleMap)
        {
            Take<CHudMark>(HT_GUILD, CHudMark.c_strPath, Center)?.SetSprite(sprite);
        }
    }

    public void SetTitle(uint title)
    {
        if (title != 0 && CGameTable.TitleData.IsKey(title))
        {
            Color grade = CGameUtility.GetItemGradeColor(CGameTable.TitleData.GetValue(title).Grade);
            // Moves each channel 55 % of the way to white: one at 20 % of full strength ends at 20
            // + 80 × 0.55 = 64 %.
            SetTopLabel(CGameTable.TitleData.GetValue(title).Name, Color.Lerp(grade, Color.White, InDaylight));
        }
        else
        {
            Remove(HT_TITLE);
        }
    }

    /// <summary>
    /// Uses the same unit as SetTitle, so whichever is called last decides the text. Where the
    /// conditions fail, the present text stays.
    /// </summary>
    public void SetCrossWorldNameHud(int originWorld)
    {
        if (CActorMyPlayer.HasInstance && CMapManager.On(EMapType.MT_CROSSWORLD_TOWN) && CGameTable.LocalWorldName.IsKey(originWorld))
        {
            SetTopLabel(CGameTable.LocalWorldName.GetValue(originWorld), Color.White);
        }
    }

    public void SetAlertFriend()
    {
        if ((CGameTable.GameConfig.UseFriendAlart & 1) != 0)
        {
            Take<CHudMark>(HT_ALERTFRIEND, CHudMark.c_strPath, Center)?.SetSprite("UI_HUD_Icon_PlayerWarning");
        }
    }

    public void SetWantedIcon(byte grade)
    {
        if (HidesWanted)
        {
            return;
        }
        if (grade == 0 || IsNotPlayerInfo || CMapManager.IsBattleMap)
        {
            Remove(HT_WANTED);
        }
        else
        {
            // Grades above 3 share the highest icon: grade 5 gives "UI_HUD_Icon_Wanted03".
            AddMark(HT_WANTED, $"{Wanted}{Math.Min(grade, (byte)3)}");
        }
    }

    public void SetOccupyWantedIcon(bool show)
    {
        if (HidesWanted)
        {
            return;
        }
        if (show)
        {
            AddMark(HT_WANTED_OCCUPY, "UI_HUD_Icon_Wanted_Occupy");
        }
        else
        {
            Remove(HT_WANTED_OCCUPY);
        }
    }

    public void SetCastleLoadIcon(bool master)
    {
        if (master && !IsNotPlayerInfo && !CMapManager.IsBattleMap)
        {
            AddMark(HT_FILED_LOADCASTLE_MARK, "glyph.crown");
        }
        else
        {
            Remove(HT_FILED_LOADCASTLE_MARK);
        }
    }

    /// <summary>Shows a crown in the war for a castle: true for the castle's lord, false for the lord of a domain, null for none.</summary>
    public void SetLordMark(bool? castle)
    {
        // The two crowns are separate kinds, so adding one wouldn't replace the other. Both go
        // first, which also covers null.
        Remove(HT_LORDOFCASTLE_MARK);
        Remove(HT_LORDOFDOMINION_MARK);
        if (castle is { } lord)
        {
            if (lord)
            {
                AddMark(HT_LORDOFCASTLE_MARK, "UI_SiegeWar_Icon_LordofCastle");
            }
            else
            {
                AddMark(HT_LORDOFDOMINION_MARK, "UI_SiegeWar_Icon_LordofDominion");
            }
        }
    }

    public void ShowPersonal(bool show, bool guildToo)
    {
        // Each call replaces the whole list, so hiding without the guild shows a guild mark that
        // an earlier call had hidden. With show true, guildToo has no effect.
        _secret = show ? [] : guildToo ? s_personalAndGuild : s_personal;
        ShowUnits();
    }

    private void SetTopLabel(string text, Color color)
    {
        if (IsNotPlayerInfo)
        {
            Remove(HT_TITLE);
        }
        else
        {
            Take<CHudLabel>(HT_TITLE, CHudLabel.c_strPath, Top_Label)?.SetLabelText(text, color);
        }
    }
}
