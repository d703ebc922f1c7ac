using static Tiv.EEffectOptionType;

namespace Tiv;

/// <summary>Numbers of the character sheet, and the effect of further stat points.</summary>
public sealed class CharacterSheetTests
{
    [Theory]
    [InlineData((int)EOT_Attack, nameof(CNetData.CAbilityValueData.m_nAttack_Power), 12345, "12,345", 12345, 123450)]
    [InlineData((int)EOT_Boss_Monster_DMG, nameof(CNetData.CAbilityValueData.m_nBoss_Monster_DMG), 1500, "1.5%", 1.5f, 0)]
    [InlineData((int)EOT_Attack_Speed_Rate, nameof(CNetData.CAbilityValueData.m_fAttack_Speed_Rate), 1.5f, "150.0%", 150, 0)]
    [InlineData((int)EOT_Silence_Resist, "", 7, "7.0%", 7, 7)] // without a row in the table, the value is shown unchanged
    public void StatsHaveTheirOwnUnits(int type, string field, object source, string text, float number, float power)
    {
        Begin();
        var player = new CNetData.CPlayerGameData();
        player.m_Ability.m_aResistBuffKind[8] = 7;
        typeof(CNetData.CAbilityValueData).GetField(field)?.SetValue(player.m_Ability, source);
        Assert.Equal(text, CUIStatInfoPanel.GetCharOptionValue((EEffectOptionType)type, player, out float shown, _blUseBattlePower: false));
        CUIStatInfoPanel.GetCharOptionValue((EEffectOptionType)type, player, out float weighted, _blUseBattlePower: true);
        Assert.Equal((number, power), (shown, weighted));
    }

    [Theory]
    [InlineData((int)EOT_MaxHP, 0, 3, 12)] // four for each point
    [InlineData((int)EOT_MaxHP, 9, 1, 24)] // the tenth point gives 20 more
    [InlineData((int)EOT_MaxHP, 12, 2, 8)] // these 20 are already included
    [InlineData((int)EOT_MaxHP, 19, 1, 44)] // 60 instead of 20
    [InlineData((int)EOT_Defence, 8, 3, 1)] // every fifth point gives one
    public void PointsBringMoreAtCertainCounts(int option, int invested, int more, float gain)
    {
        Begin();
        Assert.Equal(gain, StatPreview.Gain(EPlayerClass.PC_ROGUE, (EEffectOptionType)option, [0, invested, 0, 0, 0], [0, more, 0, 0, 0]));
    }

    private static void Begin()
    {
        CNetData.s_Instance.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_ROGUE;
        TestWorld.LoadTables();
    }
}
