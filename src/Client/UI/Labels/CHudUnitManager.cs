/*
 * Keeps the units of one label and decides which of them are visible. Take finds a unit by kind or
 * fetches one from the pool and attaches it to the node for its edge; Remove and RemoveAll give
 * units back. Visibility depends on stealth, hidden kinds, nearness and a boss's speech, all
 * combined in IsShown, so a change to any of these must be followed by ShowUnits. The base class
 * places the label in each frame and calls the overrides here to show, fade or hide its parts.
 */
using System.Collections;
using static Tiv.CHudUnitManager.EHUD_TYPE;
using static Tiv.CHudUnit.EEdge;

namespace Tiv;

/// <summary>The name of a character or creature, with all units beside it: at most one of each kind.</summary>
internal sealed partial class CHudUnitManager : CUILabel
{
    private const string c_strHudUnitResPath = "UI/HudUnitManager";

    /// <summary>
    /// Sorted by kind, which SortTopIcons relies on for the order of the icons. Units of HT_NONE
    /// are missing here.
    /// </summary>
    private readonly SortedDictionary<EHUD_TYPE, CHudUnit> m_dicHudUnit = [];
    private bool m_blStealth;
    /// <summary>
    /// The last value given to SetNear; it decides whether the buttons for shops and talks are
    /// shown.
    /// </summary>
    private bool _near;

    /// <summary>The group with the name, the title and the icons beside it.</summary>
    [Widget] private UIGroup m_Names = null!;
    [Widget] private UIGroup m_Icons = null!;
    [Widget] private Node m_trTopIconAttach = null!;
    [Widget] private Node m_trTopLabelAttach = null!;
    [Widget] private Node m_trLeftAttach = null!;
    [Widget] private Node m_trBottomAttach = null!;
    [Widget] private Node m_trFadeAttach = null!;

    private static bool IsMapReady => CMapManager.HasInstance && CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading;
    private static bool IsNotPlayerInfo => CMapManager.HasInstance && CMapManager.s_Instance.IsNotPlayerInfo;

    public static CHudUnitManager? CreateHudUnitManager() =>
        CUIManager.HasInstance ? Take<CHudUnitManager>(CUIManager.s_Instance.LabelRoot, c_strHudUnitResPath) : null;

    public override bool Speaks => m_dicHudUnit.ContainsKey(HT_SPEECHBUBBLE);
    protected override bool HasBars => m_dicHudUnit.ContainsKey(HT_BAR);
    /// <summary>
    /// Null while the row of icons has no width, so that the base class doesn't look for room for
    /// an empty row.
    /// </summary>
    protected override UIBox? Signs => m_trTopIconAttach.Get<UIBox>() is { Size.X: > 0 } icons ? icons : null;

    /// <summary>A crown over nobody's name says nothing.</summary>
    protected override bool SignsSpeakAlone => m_trTopIconAttach.ChildCount > 1 || !m_dicHudUnit.ContainsKey(HT_FILED_LOADCASTLE_MARK);

    public override void RestoreResource()
    {
        // Units go back before the label itself does. Stealth and hidden kinds are then reset, or
        // the next owner of this pooled label would inherit them.
        RemoveAll();
        SetStealth(false);
        _secret = [];
        ResetData();
        Return(c_strHudUnitResPath);
    }

    public void Remove(EHUD_TYPE type)
    {
        if (m_dicHudUnit.Remove(type, out CHudUnit? unit))
        {
            unit.RestoreResource();
            // Speaks has just become false, so marks that a boss's words had hidden may come back.
            if (type == HT_SPEECHBUBBLE)
            {
                ShowUnits();
            }
        }
    }

    /// <summary>
    /// Null if there is no such unit, or if the unit of this kind has another class.
    /// </summary>
    public T? FindUnit<T>(EHUD_TYPE type) where T : CHudUnit => m_dicHudUnit.GetValueOrDefault(type) as T;

    public void AddMark(EHUD_TYPE type, string sprite)
    {
        Take<CHudMark>(type, CHudMark.c_strPath, Top_Icon)?.SetSprite(sprite);
        SortTopIcons();
    }

    public void AddButton(EHUD_TYPE type, string sprite, Action pressed, string hint = "")
    {
        Color colour = type == HT_QUEST_BUTTON ? CQuestManager.GetQuestTypeColor(EQuestType.QT_MAIN) : Color.White;
        Take<CHudButton>(type, CHudButton.c_strPath, Top_Icon)?.SetButton(sprite, colour, pressed, hint);
        SortTopIcons();
    }

    public void RemoveMark(EHUD_TYPE type) => Remove(type);
    public void RemoveButton(EHUD_TYPE type) => Remove(type);

    public void SetDamage(int damage, EDamageType type, bool finalAttack)
    {
        // Take comes last, so a unit only leaves the pool when all other conditions hold. With
        // HT_NONE each hit gets a unit of its own, and quick hits don't overwrite each other.
        if (!IsMapReady
            || !Node.Active
            || !COption.OutputDamageFont
            || type == EDamageType.DT_NONE
            || Take<CHudDamage>(HT_NONE, CHudDamage.c_strPath, FadeAway) is not { } mark)
        {
            return;
        }
        mark.SetDamage(type);
        if (finalAttack)
        {
            mark.Leave(CUIManager.s_Instance.LabelRoot);
        }
    }

    /// <summary>The label belongs to a boss. Its head reaches up to the game's display.</summary>
    public bool IsOfGreat => m_Target is CActorMonster { IsGreat: true };

    public bool IsOwn => m_Target == CActorMyPlayer.s_Instance;

    public void SetSpeechBubbleText(string text, float fadeTime)
    {
        if (IsMapReady && Node.Active)
        {
            // Bubble and emoticon share a place and exclude each other; SetEmoticon does the
            // reverse.
            Remove(HT_CHATEMOTICON);
            Take<CSpeechBubble>(HT_SPEECHBUBBLE, CSpeechBubble.c_strPath, FadeAway)?.SetText(text, fadeTime);
            // Speaks is now true if a bubble was taken, which hides the quest and boss marks of a
            // boss.
            ShowUnits();
        }
    }

    public void SetEmoticon(int emoticon)
    {
        if (!IsNotPlayerInfo && IsMapReady && Node.Active)
        {
            Remove(HT_SPEECHBUBBLE);
            Take<CEmotionChat>(HT_CHATEMOTICON, CEmotionChat.c_strPath, FadeAway)?.SetEmoticon(emoticon);
        }
    }

    public void RemoveBalloons()
    {
        Remove(HT_SPEECHBUBBLE);
        Remove(HT_CHATEMOTICON);
    }

    public void SetHudBar(int number, int hpMax, int hpCur, int mpMax, int mpCur) =>
        Take<CHudBar>(HT_BAR, CHudBar.c_strPath, None)?.SetBar(number, hpMax, hpCur, mpMax, mpCur);

    /// <summary>
    /// Updates only reach a bar that SetHudBar has created before; without one they do nothing.
    /// </summary>
    public void HudBarUpdateHP(int hp) => FindUnit<CHudBar>(HT_BAR)?.UpdateHP(hp);
    public void HudBarUpdateMP(int mp) => FindUnit<CHudBar>(HT_BAR)?.UpdateMP(mp);
    public void OnHudBarShield(bool on) => FindUnit<CHudBar>(HT_BAR)?.OnShield(on);

    public void SetStealth(bool stealth)
    {
        m_blStealth = stealth;
        ShowUnits();
        // Balloons hang on a common parent and not on this label, and they are dropped both when
        // stealth begins and when it ends.
        RemoveBalloons();
    }

    /// <summary>Shows random icons on a monster. They confuse programs that play by themselves, which look for names that never change.</summary>
    public void SetRandomMonsterIcon()
    {
        // Ends a routine that is still waiting, so that two of them don't both set icons.
        StopRoutines();
        StartRoutine(MarkByChance());
    }

    protected override void ShowName(bool wanted)
    {
        // Stealth hides the name only here; the units follow it through IsShown.
        base.ShowName(wanted && !m_blStealth);
        m_trTopLabelAttach.ActiveSelf = wanted && GetLabelText().Length > 0; // a title without a name would be taken for the name
        m_trLeftAttach.ActiveSelf = wanted;
        m_trTopIconAttach.ActiveSelf = !StaysClear;
        // the bars of party members are shown even if names are switched off
        m_trBottomAttach.ActiveSelf = wanted || m_eObjectBaseType != EObjectBaseType.OT_MY_EXCEPTION;
    }

    /// <summary>
    /// Fades the whole group, so title and side icons go with the name. A full change takes 0.15
    /// seconds: at 60 frames per second, alpha moves by about 0.11 per call.
    /// </summary>
    protected override void SetGivesWay(bool givesWay) => m_Names.Alpha = Fade(m_Names.Alpha, givesWay ? 0 : 1);
    protected override void HideName() => m_Names.Alpha = 0;
    protected override void ShowSigns(bool wanted) => m_Icons.Alpha = Fade(m_Icons.Alpha, wanted ? 1 : 0);

    /// <summary>Shows the buttons for shops and talks when the player is near, or when a quest leads there. Quest icons are always shown.</summary>
    protected override void SetNear(bool near)
    {
        // The base class calls this in every frame for a visible label, so the units are only gone
        // through when the value changes.
        if (_near != near)
        {
            _near = near;
            ShowUnits();
        }
    }

    protected override void RestoreMacroresource()
    {
        Remove(HT_MACRO_GUILD);
        Remove(HT_MACRO_ALERTFRIEND);
    }

    protected override void OnDestroyed()
    {
        RemoveAll();
        base.OnDestroyed();
    }

    private IEnumerator MarkByChance()
    {
        yield return null;
        RestoreMacroresource();
        // Gives 0, 1 or 2: 0 shows only the warning, 1 only the hostile sign, 2 both. At least one
        // is therefore chosen each time.
        int chance = Luck.Any.Next(3);
        if (chance != 1)
        {
            Take<CHudMark>(HT_MACRO_ALERTFRIEND, CHudMark.c_strPath, Top_Icon)?.SetSprite("UI_HUD_Icon_PlayerWarning");
        }
        if (chance != 0)
        {
            Take<CHudMark>(HT_MACRO_GUILD, CHudMark.c_strPath, Center)?.SetSprite("UI_SiegeWar_Icon_SideHostility");
        }
    }

    /// <summary>Returns the unit of this kind. If there is none yet, one is taken from the pool.</summary>
    private T? Take<T>(EHUD_TYPE type, string path, CHudUnit.EEdge edge) where T : CHudUnit
    {
        // HT_NONE skips the lookup and fetches a new unit each time; other kinds reuse the one
        // they have.
        if (type == HT_NONE || !m_dicHudUnit.TryGetValue(type, out CHudUnit? unit))
        {
            unit = CResManager.HasInstance ? CResManager.s_Instance.GetResource(path)?.Get<T>() : null;
            if (unit == null)
            {
                return null;
            }
            if (type != HT_NONE)
            {
                m_dicHudUnit.Add(type, unit);
            }
            unit.AttachResource(this, type, edge switch
            {
                // balloons have a common parent, so that other icons don't cover them
                _ when unit is CHudBalloon => CUIManager.s_Instance.LabelRoot,
                Top_Icon => m_trTopIconAttach,
                Top_Label => m_trTopLabelAttach,
                FadeAway => m_trFadeAttach,
                Center => m_trLeftAttach,
                _ => m_trBottomAttach,
            });
        }
        // Needed for reused units too, and only possible after AttachResource, which sets the kind
        // that IsShown reads. Units from the pool were switched off when they were returned.
        unit.ACTIVE = IsShown(unit);
        return unit as T;
    }

    private static bool IsSign(EHUD_TYPE type) => type is HT_NPC_SHOP_BUTTON or HT_NPC_TALK_BUTTON;

    /// <summary>Icons that are hidden while a boss speaks, because they would cover its words.</summary>
    private static bool IsMark(EHUD_TYPE type) => type is HT_BOSS_MARK or HT_QUEST_MARK;

    /// <summary>
    /// In stealth only the bar of an OT_MY_EXCEPTION label remains. Otherwise a unit needs to pass
    /// three tests: its kind isn't secret, a shop or talk button has the player near, and a quest
    /// or boss mark doesn't belong to a boss that is speaking.
    /// </summary>
    private bool IsShown(CHudUnit unit) => m_blStealth ? unit.m_eHudType == HT_BAR && m_eObjectBaseType == EObjectBaseType.OT_MY_EXCEPTION
        : !_secret.Contains(unit.m_eHudType) && (_near || !IsSign(unit.m_eHudType)) && !(IsMark(unit.m_eHudType) && IsOfGreat && Speaks);

    private void ShowUnits()
    {
        foreach (CHudUnit unit in m_dicHudUnit.Values)
        {
            unit.ACTIVE = IsShown(unit);
        }
    }

    private void RemoveAll()
    {
        foreach (CHudUnit unit in m_dicHudUnit.Values)
        {
            // Calls the unit directly, since Remove would change the dictionary while it is being
            // enumerated.
            unit.RestoreResource();
        }
        m_dicHudUnit.Clear();
        // Damage units aren't in the dictionary, so they are found as children of the node they
        // were attached to.
        while (m_trFadeAttach != null && m_trFadeAttach.ChildCount > 0 && m_trFadeAttach.Child(0).Get<CHudUnit>() is { } flying)
        {
            flying.RestoreResource();
        }
    }

    private void SortTopIcons()
    {
        // Counts only units in the top row, so bars and titles leave no gaps. If a team mark is
        // there and a quest button is added later, the button still gets 0 and the mark 1.
        int index = 0;
        foreach (CHudUnit unit in m_dicHudUnit.Values)
        {
            if (ReferenceEquals(unit.Node.Parent, m_trTopIconAttach))
            {
                unit.Node.Index = index++;
            }
        }
    }
}
