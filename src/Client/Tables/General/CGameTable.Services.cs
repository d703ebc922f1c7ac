/*
 * Provides four small tables: help links, the cost of protecting a monster card, conditions for
 * changing worlds, and exceptions for items on maps. Two of them add a lookup of their own.
 * GetCafeURL takes a fixed row and its address for the current language, and GetTokenCost searches
 * by two grades.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CHelpUrl HelpUrlData { get; } = new();
    public static CProtectionConfig ProtectionConfig { get; } = new();
    public static CServerTrans_Check_Item ServerTransCheckItem { get; } = new();
    public static CUseLimitIgnoreData UseLimitIgnoreData { get; } = new();

    /// <summary>Links to help pages.</summary>
    internal sealed class CHelpUrl : TableNodeDictionary<int, SHelpUrl>
    {
        private const int Community = 1;

        public string GetCafeURL() => GetValue(Community).Help_URL;
    }

    /// <summary>Items that protect a monster card when adding it to the collection fails.</summary>
    internal sealed class CProtectionConfig : TableLoadDictionary<uint, SProtectionConfig>
    {
        /// <summary>
        /// The key is only a row number, so this looks through the rows for the first one with both
        /// grades. Without a match the default row gives the default sub type and an amount of 0;
        /// check the amount before using the type.
        /// </summary>
        public (EItemSubType, int) GetTokenCost(MONSTERREGISTER_GRADE monGrade, MONSTERREGISTER_GRADE effGrade)
        {
            SProtectionConfig cost = m_dicValue.Values.FirstOrDefault(row => row.Monster_Grade == monGrade && row.Effect_Grade == effGrade);
            return (cost.Item_SubType, cost.Value);
        }
    }

    /// <summary>The conditions for moving a character to another world.</summary>
    internal sealed class CServerTrans_Check_Item : TableNodeDictionary<uint, SServerTrans_Check_Item>;

    /// <summary>Items that can be used on a map although it forbids their kind.</summary>
    internal sealed class CUseLimitIgnoreData : TableNodeDictionary<uint, SUseLimitIgnoreData>;

    internal struct SHelpUrl
    {
        [Cell] public int Index;
        [Cell] public int Naver_Article;
        [Cell] public string Help_URL_KR;
        [Cell] public string Help_URL_TW;
        [Cell] public string Help_URL_JP;

        /// <summary>
        /// Chosen at each reading, so it follows a change of language. Both Chinese scripts share
        /// one address, and languages without a column of their own get the Korean one.
        /// </summary>
        public readonly string Help_URL => ProjectSetting.Address(CLocalization.LanguageIndex switch
        {
            CLocalization.ELanguage.ChineseS or CLocalization.ELanguage.ChineseT => Help_URL_TW,
            CLocalization.ELanguage.Japanese => Help_URL_JP,
            _ => Help_URL_KR,
        });
    }

    internal struct SProtectionConfig
    {
        [Cell] public uint Index;
        [Cell] public MONSTERREGISTER_GRADE Monster_Grade;
        [Cell] public MONSTERREGISTER_GRADE Effect_Grade;
        [Cell] public EItemSubType Item_SubType;
        [Cell] public int Value;
    }

    internal struct SServerTrans_Check_Item
    {
        [Cell] public uint ServerTransference_Type;
        [Cell] public int Check_Num;
    }

    internal struct SUseLimitIgnoreData
    {
        [Cell] public uint Index;
        /// <summary>
        /// A row links one map with one item, so an item that is exempt on two maps needs two rows.
        /// </summary>
        [Cell] public uint MapIndex;
        [Cell] public uint ItemIndex;
    }
}
