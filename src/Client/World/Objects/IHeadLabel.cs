using static Tiv.CHudUnitManager;

namespace Tiv;

/// <summary>
/// What stands over an object's head: its name, and the marks, buttons and balloons round it. Objects say what they want to
/// show; the display draws it. Without a display nobody has a label.
/// </summary>
internal interface IHeadLabel
{
    /// <summary>Makes a label, or none. The display sets it when it appears.</summary>
    static Func<IHeadLabel?>? Make { get; set; }

    /// <summary>In view just now.</summary>
    bool Active { get; }

    void Init(CObjectBase target, float heightOffset, string text, string jobName, bool checkViewport, EObjectBaseType kind);

    /// <summary>The object lets it go.</summary>
    void RestoreResource();

    void SetLabelText(string text);
    void SetLabelColor(Color color);
    void SetHeightOffset(float height);

    void AddMark(EHUD_TYPE type, string sprite);
    void RemoveMark(EHUD_TYPE type);
    void AddButton(EHUD_TYPE type, string sprite, Action pressed);
    void RemoveButton(EHUD_TYPE type);

    void SetDamage(int damage, EDamageType type, bool finalAttack);
    void SetSpeechBubbleText(string text, float fadeTime);
    void SetEmoticon(int emoticon);

    /// <summary>Speech and emoticons go at once.</summary>
    void RemoveBalloons();

    /// <summary>Health and mana of those who fight together, with their number in the party.</summary>
    void SetHudBar(int number, int hpMax, int hpCur, int mpMax, int mpCur);
    void HudBarUpdateHP(int hp);
    void HudBarUpdateMP(int mp);

    void SetGuild(uint guild);
    void SetTitle(uint title);
    void SetCrossWorldNameHud(int originWorld);
    void SetAlertFriend();
    void SetWantedIcon(byte grade);
    void SetOccupyWantedIcon(bool show);
    void SetCastleLoadIcon(bool master);

    /// <summary>Guild, title and the like, which wars hide.</summary>
    void ShowPersonal(bool show, bool guildToo);

    void SetStealth(bool stealth);

    /// <summary>Marks by which the server tells players from programs.</summary>
    void SetRandomMonsterIcon();
}
