/*
 * Composes the details of one skill from the game tables and shows them in a popup. Show opens the
 * window and hands it the index; ShowSkillInfo looks up the row, fills the short labels and leaves
 * the long text to Describe. Describe joins the lines of Details, which include those of Prices,
 * with the lines of Deeds and the skill's own description. These text methods are static and
 * depend only on the row, the tables and the language, so they work without an open window.
 */
using System.Globalization;
using System.Text;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The details of a skill: its cost, targets and range.</summary>
[Window(UI_UID.SkillInfo, "UI/SkillInfo", Layer.Popup)]
internal sealed class CUISkillInfo : CUIPopup
{
    /// <summary>
    /// In seconds. It is also the length from which LifeTime writes minutes.
    /// </summary>
    private const int Minute = 60;
    private const uint OnMyself = 1;

    [Widget] private Picture m_Icon = null!;
    [Widget] private Label m_NameText = null!;
    [Widget] private Label m_UseClassText = null!;
    [Widget] private Label m_TypeText = null!;
    [Widget] private Label m_TargetText = null!;
    [Widget] private Label m_InfoText = null!;

    public static void Show(uint skill) => CUIManager.s_Instance.OpenWindow<CUISkillInfo>()?.ShowSkillInfo(skill);

    public void ShowSkillInfo(uint index)
    {
        // An unknown index closes the popup, so that it doesn't stay open with the texts of
        // another skill or none.
        if (CGameTable.PlayerSkill.GetValue(index) is not { } skill)
        {
            Close();
            return;
        }
        m_NameText.Text = skill.m_Name;
        m_Icon.Sprite = CSpriteAtlas.GetSkillSprite(skill.m_Icon);
        m_UseClassText.Text = Pair("Text_Skill_Use_Class", CGameUtility.GetClassName(skill.m_Use_Class));
        m_TypeText.Text = Pair("Text_Skill_Type", GetValue(skill.m_Skill_Type));
        // The text's key ends in the target type, such as Skill_ApplayTarget_Type_1, so each type
        // in the table needs a text of that name.
        m_TargetText.Text = Pair("Text_Skill_WorksOn", GetValue($"Skill_ApplayTarget_Type_{skill.m_Skill_ApplayTarget_Type}"));
        m_InfoText.Text = Describe(skill);
    }

    public static string Describe(CGameTable.SSkillData skill)
    {
        var text = new StringBuilder();
        // The text of a passive skill starts with the heading below, without costs, targets or
        // range.
        if (skill.m_Skill_Type != ESkillType.ST_Passive)
        {
            foreach (string line in Details(skill))
            {
                text.Append(line).Append('\n');
            }
            text.Append('\n');
        }
        text.Append(CultureInfo.CurrentCulture, $"<size=20><color=white>{GetValue("Text_Skill_AddInfo")}</color></size>\n");
        foreach (string line in Deeds(skill))
        {
            text.Append(line).Append('\n');
        }
        return text.Append(skill.m_Description).ToString();
    }

    /// <summary>The effects of a skill in numbers, as its description alone doesn't tell enough.</summary>
    public static IEnumerable<string> Deeds(CGameTable.SSkillData skill)
    {
        if (skill.m_Damage_Value > 0)
        {
            yield return Pair("Text_Skill_Damage", $"{skill.m_Damage_Value}%");
        }
        IEnumerable<uint> lasting = CGameTable.BuffData.TryGet(skill.m_Buff_ID, out var buff) ? buff.Effect_Id : [];
        // Joins the skill's direct effects with those of its buff. An effect in both is told once:
        // 5 and 7 with a buff of 7 and 9 give 5, 7 and 9. Numbers that aren't in the effect table
        // are dropped.
        foreach (uint effect in skill.m_Effect_ID.Concat(lasting).Distinct().Where(CGameTable.EffectData.IsKey))
        {
            string deed = Deed(CGameTable.EffectData.GetValue(effect));
            // Effects on the player are written plainly, the others are labelled as effects on the
            // target. A passive skill counts as the player's own, whatever its target type.
            bool isOwn = skill.m_Target_Type == ESkillTargetType.STT_SELF || skill.m_Skill_Type == ESkillType.ST_Passive;
            yield return isOwn ? deed : Pair("Text_Skill_Target_String", deed);
        }
    }

    /// <summary>
    /// Healing is formatted from the raw value, scaled by FLOAT_CONVERT. Poison, bleeding and
    /// burning use the effect's usual text with a note about bosses after it.
    /// </summary>
    private static string Deed(CGameTable.SEffectData effect) => effect.Option_Type switch
    {
        EEffectOptionType.EOT_Recovery_HP_Skill => Format("Text_Skill_Restores", effect.Option_Value * CGameTable.FLOAT_CONVERT),
        EEffectOptionType.EOT_Dot_Damage_Poison or EEffectOptionType.EOT_Dot_Damage_Bleed or EEffectOptionType.EOT_Dot_Damage_Burn =>
            $"{effect.GetEffectTextValue(1)} {GetValue("Text_Skill_LessOnBosses")}",
        _ => effect.GetEffectTextValue(1),
    };

    /// <summary>How long a buff lasts: a single time, or the shortest and the longest.</summary>
    public static string LifeTime(int least, int most)
    {
        // The longer time decides the unit for both ends. For 45 to 90 seconds, both are written
        // in minutes and seconds: 0 and 45, then 1 and 30.
        bool minutes = most >= Minute;
        // The seconds are left out only if neither end needs them: 60 to 120 becomes 1 to 2
        // minutes.
        bool whole = most % Minute == 0 && least % Minute == 0;
        string Time(int time) => !minutes ? $"{time}{GetValue("sys_second")}"
            : whole ? $"{time / Minute}{GetValue("sys_minute")}"
            : $"{time / Minute}{GetValue("sys_minute")} {time % Minute}{GetValue("sys_second")}";
        // Equal ends give a single time. A range has a dash between minutes and a tilde between
        // seconds, as in 30 ~ 50.
        return Pair("Text_Buff_LifeTime", least == most ? Time(most) : $"{Time(least)} {(minutes ? '-' : '~')} {Time(most)}");
    }

    /// <summary>What a skill costs, and its cooldown.</summary>
    public static IEnumerable<string> Prices(CGameTable.SSkillData skill)
    {
        // Collected first, so that a skill without costs gets no line at all instead of a label
        // with nothing after it.
        if (Costs(skill).ToArray() is { Length: > 0 } costs)
        {
            yield return Pair("Text_Skill_Use_Item", string.Join(", ", costs));
        }
        if (skill.m_Cool_Time > 0)
        {
            yield return Pair("Text_Skill_CoolTime", StringHelper.TimeFormatBySkillWindow(skill.m_Cool_Time));
        }
    }

    private static IEnumerable<string> Details(CGameTable.SSkillData skill)
    {
        foreach (string price in Prices(skill))
        {
            yield return price;
        }
        yield return Pair("Text_Skill_Text_Auto_Type", GetValue(skill.m_Auto_Type ? "sys_possible" : "sys_impossible"));
        // A buff with a longest time of 0 gets no line about its duration.
        if (CGameTable.BuffData.TryGet(skill.m_Buff_ID, out var buff) && buff is { Buff_Time_Max: > 0 })
        {
            yield return LifeTime((int)buff.Buff_Time, (int)buff.Buff_Time_Max);
        }
        // Describe ends each line with a line break, so this becomes an empty line between the
        // costs and the targets.
        yield return "";
        bool self = skill.m_Target_Type == ESkillTargetType.STT_SELF;
        if (!self || skill.m_Skill_ApplayTarget_Type == OnMyself) // otherwise m_TargetText already says whom else the skill helps
        {
            yield return Pair("Text_Skill_Target_String", self ? GetValue("Text_Skill_Self")
                : skill.m_Target_Limit > 1 ? Format("Text_Skill_Targets", skill.m_Target_Limit) : GetValue("Text_Skill_Target"));
        }
        // A skill that works on the player alone, or has a range of 0, shows a dash instead of a
        // distance.
        bool hasRange = skill.m_Skill_ApplayTarget_Type != OnMyself && skill.m_Attack_Range > 0;
        yield return Pair("Text_Skill_Attack_Range", hasRange ? Distance(skill.m_Attack_Range) : "-");
        // The line is left out for a distance of exactly 1; any other value is shown, even 0.
        if (skill.m_Target_Range_Dist != 1)
        {
            yield return Pair("Text_Skill_Target_Range_Dist", Distance(skill.m_Target_Range_Dist));
        }
    }

    private static IEnumerable<string> Costs(CGameTable.SSkillData skill)
    {
        if (skill.m_Use_MP > 0)
        {
            yield return Format("Text_Skill_Mana", skill.m_Use_MP);
        }
        if (skill.m_Use_HP > 0)
        {
            yield return Format("Text_Skill_Health", skill.m_Use_HP);
        }
        // An item cost needs both an amount above 0 and an item that the table knows; otherwise it
        // is left out.
        if (skill.m_Use_Item_amount > 0 && CGameTable.ItemData.GetValue(skill.m_Use_Item_ID) is { } item)
        {
            yield return Format("msg_item_buy_notice_2params", item.Name, skill.m_Use_Item_amount);
        }
    }

    /// <summary>
    /// Keeps at most two decimals and drops trailing zeros: 2.50 becomes 2.5 and 3 stays 3, with
    /// the decimal mark of the current culture.
    /// </summary>
    private static string Distance(float cells) => Format("Text_Skill_Distance", cells.ToString("0.##", CultureInfo.CurrentCulture));
}
