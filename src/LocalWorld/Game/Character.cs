using System.Text.Json.Serialization;

namespace Tiv.LocalWorld.Game;

/// <summary>A character as the world keeps it.</summary>
internal sealed class Character
{
    public const int Slots = CNetData.MAX_PLAYER_EQUIP_PART;

    public uint Uid { get; set; }
    public string Name { get; set; } = "";
    public byte Class { get; set; } = 2;

    /// <summary>It has to be called something else before it plays on.</summary>
    public bool NeedsName { get; set; }
    public byte Hair { get; set; }
    public byte Slot { get; set; }
    public byte Level { get; set; } = 1;
    public long Exp { get; set; }

    /// <summary>What it had before another character handed it more; told when it next comes into the world.</summary>
    public long? BeforeHandover { get; set; }
    public long Gold { get; set; }

    /// <summary>Every currency but gold and diamonds.</summary>
    public Dictionary<EPropertType, int> Coins { get; set; } = [];
    public uint Map { get; set; } = 4;
    public long Created { get; set; }

    /// <summary>When it was last in a guild; 0 if it never left one.</summary>
    public long LeftGuild { get; set; }
    public long LoggedOff { get; set; } = -1;

    /// <summary>Unix seconds at which it goes for good; 0 when it stays.</summary>
    public long Deletion { get; set; }

    /// <summary>Where it stands; 0 until it has been in the world.</summary>
    public float X { get; set; }
    public float Z { get; set; }

    /// <summary>0 stands for full.</summary>
    public int Health { get; set; }
    public int Mana { get; set; }

    /// <summary>Given to strength, constitution, dexterity, intelligence and wisdom.</summary>
    public short[] Points { get; set; } = new short[5];

    public List<Belonging> Bag { get; set; } = [];

    /// <summary>What is worn in each slot, two sets of it.</summary>
    public ulong[][] Worn { get; set; } = [new ulong[Slots], new ulong[Slots]];
    public int WornSet { get; set; }

    /// <summary>Soul stones: seven for each set.</summary>
    public ulong[] Stones { get; set; } = new ulong[2 * CNetData.MAX_EQUIP_SOUL_STONE_SLOT];

    /// <summary>Amounts of each kind; null before the character first came into the world.</summary>
    public Dictionary<uint, int>? Runes { get; set; }

    public Growth Growth { get; set; } = new();

    /// <summary>Learnt skills, and when each was used last.</summary>
    public Dictionary<uint, long> Skills { get; set; } = [];
    public SortedDictionary<int, QuickSlot> QuickSlots { get; set; } = [];

    /// <summary>Levels of the cells in the trees, for each set of equipment.</summary>
    public Dictionary<int, int>[] Talents { get; set; } = [[], []];
    public int TalentLevel { get; set; }
    public int TalentExp { get; set; }
    public Collected Collected { get; set; } = new();
    public List<Quest> Quests { get; set; } = [];

    /// <summary>Pets by kind.</summary>
    public Dictionary<uint, Pet> Companions { get; set; } = [];

    /// <summary>Everybody of its party, the one who leads first: they go together on the next evening, too.</summary>
    public List<uint> Company { get; set; } = [];

    /// <summary>Favourites by place.</summary>
    public SortedDictionary<int, uint> PetPlaces { get; set; } = [];

    /// <summary>Fusions of the third to fifth grade that brought nothing better.</summary>
    public int[] PetFailures { get; set; } = new int[3];
    public List<PetOffer> PetOffers { get; set; } = [];

    /// <summary>What the last set of a fusion took.</summary>
    public List<uint> FusedLast { get; set; } = [];
    public List<PetJourney> Journeys { get; set; } = [];

    /// <summary>The form of a pet that it has learnt to take; 0 for none.</summary>
    public int PetForm { get; set; }

    /// <summary>The pet that is out, or was last; 0 for none.</summary>
    public uint LastPet { get; set; }
    public Dictionary<uint, DoneGoal> Missions { get; set; } = [];
    public Dictionary<uint, DoneGoal> Achievements { get; set; } = [];

    /// <summary>Goods of the store and of people's shops that are counted.</summary>
    public Dictionary<uint, Purchases> StoreBought { get; set; } = [];
    public Dictionary<uint, Purchases> ShopBought { get; set; } = [];

    /// <summary>By kind: how often things were exchanged for others, and in which week.</summary>
    public Dictionary<int, int> Exchanged { get; set; } = [];
    public int ExchangedIn { get; set; }

    /// <summary>Gifts taken for draws that count.</summary>
    public int DrawGifts { get; set; }

    /// <summary>Drawn at the Lamp Fair and not chosen yet: the effects of each card.</summary>
    public List<uint[]> LampCards { get; set; } = [];

    /// <summary>Effects that outlast signing out, with the seconds they had left.</summary>
    public Dictionary<uint, double> Effects { get; set; } = [];

    /// <summary>By achievement: when it opened an offer of the store.</summary>
    public Dictionary<uint, long> OffersSince { get; set; } = [];

    /// <summary>How often it bought something at this world's market, and at that of all worlds.</summary>
    public int[] AuctionPurchases { get; set; } = new int[2];

    /// <summary>The last floor of the tower that was cleared, and on which day. It begins anew with the next.</summary>
    public int TowerFloor { get; set; }
    public int TowerDay { get; set; }

    /// <summary>Creatures beaten today; some of them left souls.</summary>
    public Purchases SoulCreatures { get; set; } = new();

    /// <summary>The best one on the Raft.</summary>
    public int RaftScore { get; set; }

    /// <summary>Of limited editions.</summary>
    public Dictionary<uint, int> Made { get; set; } = [];
    public AutoDissolving Dissolving { get; set; } = new();
    public List<KeptGoods> Kept { get; set; } = [];

    /// <summary>Only in files from when each character had shelves of its own.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public List<Belonging>? Shelves { get; set; }
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int ShelfPlaces { get; set; }

    /// <summary>By group: seconds or visits of maps that are open for a while each day; null before the character first came into the world.</summary>
    public Dictionary<uint, Purchases>? MapTimes { get; set; }

    /// <summary>The season's jetty: points, planks taken, and whether the pass was bought.</summary>
    public int PassPoints { get; set; }
    public HashSet<uint> Planks { get; set; } = [];
    public bool HasPass { get; set; }
    public Dictionary<uint, DoneGoal> EventMissions { get; set; } = [];
    public DiceBoard Dice { get; set; } = new();
    public BingoLine Bingo { get; set; } = new();
    public PairGame Pairs { get; set; } = new();

    /// <summary>By kind: boards with a stamp for each day.</summary>
    public Dictionary<int, Board> Attendance { get; set; } = [];

    /// <summary>Experience lost in falls, and things that broke under a scroll: both can be had back for a while.</summary>
    public List<Loss> Losses { get; set; } = [];
    public List<Broken> Broken { get; set; } = [];

    /// <summary>At counters, the latest last. Nobody is asked before a sale, so a mistake can be undone the next day, too.</summary>
    public List<Belonging> Sold { get; set; } = [];
    public Purchases FreeRecoveries { get; set; } = new();
    public Purchases Reports { get; set; } = new();
    public long LastReport { get; set; }

    /// <summary>By placement: gifts to pots, trees and stones.</summary>
    public Dictionary<uint, Purchases> Gifts { get; set; } = [];

    /// <summary>Emotes that were bought.</summary>
    public HashSet<int> Emotes { get; set; } = [];

    /// <summary>With other players; null before the character first came into the world.</summary>
    public List<Fight>? Fights { get; set; }
    public List<Bounty> Bounties { get; set; } = [];

    /// <summary>Everybody it has to do with, and how.</summary>
    public Dictionary<uint, Relation> Friends { get; set; } = [];

    /// <summary>People to watch for, each with a note.</summary>
    public Dictionary<uint, string> Watched { get; set; } = [];

    /// <summary>People it doesn't want to hear.</summary>
    public HashSet<uint> Unheard { get; set; } = [];

    /// <summary>What it is called; null before the character first came.</summary>
    public HashSet<uint>? Titles { get; set; }

    /// <summary>The one that it wears; 0 for none.</summary>
    public uint Title { get; set; }

    /// <summary>The last present for many titles.</summary>
    public int TitleStep { get; set; }
    public int SeasonPoints { get; set; }

    /// <summary>Has read a scroll to something, be it in vain.</summary>
    public bool HasEnchanted { get; set; }
    public bool HasCrafted { get; set; }

    /// <summary>In the post box; null before the character first looked.</summary>
    public List<Letter>? Letters { get; set; }

    /// <summary>What it is written to have offered stands at the market.</summary>
    public bool HadSales { get; set; }

    /// <summary>The first parcels for it were sent.</summary>
    public bool HadParcels { get; set; }

    /// <summary>0 until one is chosen.</summary>
    public int Portrait { get; set; }

    /// <summary>The chosen portrait; else the class's, with the first or the second hair.</summary>
    [JsonIgnore]
    public int Face => Portrait != 0 ? Portrait : (Hair % 10 == 2 ? 30 : 20) + Class;
    public int Frame { get; set; } = 11;
    public byte BagSize { get; set; } = 100;

    /// <summary>The written character that it began as.</summary>
    public string MadeFrom { get; set; } = "new";

    /// <summary>What the first creature leaves; 0 once it has.</summary>
    public uint FirstDrop { get; set; }

    public ulong[] WornNow => Worn[WornSet];

    public Belonging? Find(ulong uid) => Bag.Find(thing => thing.Uid == uid);
    public Belonging? WornIn(EItemEquipSlot slot) => WornNow[(int)slot] is not 0 and var uid ? Find(uid) : null;
}

/// <summary>The numbers are those that clients know.</summary>
internal enum Relation : short
{
    Refused, IAsked, AskedMe, Friend,
}

internal sealed class AutoDissolving
{
    /// <summary>Seconds. They only pass while it is on and the player is there.</summary>
    public double Left { get; set; }
    public bool On { get; set; }

    /// <summary>Normal, good and rare.</summary>
    public bool[] Equipment { get; set; } = new bool[3];
    public bool[] Stones { get; set; } = new bool[3];
}

internal sealed class Board
{
    public int Type { get; set; }
    public int Group { get; set; }
    public int Days { get; set; }
    public int InARow { get; set; }
    public int LastDay { get; set; }
}

/// <summary>What was done about a fight. The rest of it is written.</summary>
internal sealed class Fight
{
    /// <summary>Its place among the written ones, from 1. Those that really took place have numbers behind them.</summary>
    public long Key { get; set; }
    public long At { get; set; }

    /// <summary>Of the other one. 0 for a written fight.</summary>
    public byte Class { get; set; }

    /// <summary>A player who was met by name; 0 for those who only have a number in a war.</summary>
    public uint Other { get; set; }
    public uint Map { get; set; }
    public bool Won { get; set; }

    /// <summary>Lost with a price on one's head, as high as this; nobody takes revenge for that.</summary>
    public byte Wanted { get; set; }
    public bool Taunted { get; set; }

    /// <summary>1 for going there, 2 for asking the guild.</summary>
    public int Revenge { get; set; }
    public bool Looted { get; set; }
}

/// <summary>Diamonds set on somebody, or earned by felling them.</summary>
internal sealed class Bounty
{
    public uint On { get; set; }
    public long Fight { get; set; }
    public int Diamonds { get; set; }
    public long At { get; set; }
    public BountyState State { get; set; }
    public bool PaidBack { get; set; }
}

/// <summary>The numbers are those that clients know.</summary>
internal enum BountyState
{
    Open, Earned, Caught, Lapsed,
}

internal sealed record Loss(long Uid, long Exp, long At);

internal sealed record Broken(Belonging Thing, long At);

/// <summary>A thing, or a stack of the same.</summary>
internal sealed class Belonging
{
    public ulong Uid { get; set; }
    public uint Index { get; set; }
    public int Count { get; set; }
    public int Enchant { get; set; }

    /// <summary>Grade of its soul; 0 for none.</summary>
    public byte Soul { get; set; }

    /// <summary>It was under a safe scroll, which works only once.</summary>
    public bool WasSafe { get; set; }

    /// <summary>Not to be sold, thrown away or used up.</summary>
    public bool Locked { get; set; }

    /// <summary>Of a soul stone: the effects it drew, and how often it drew them anew.</summary>
    public uint[] Drawn { get; set; } = [];
    public short Redraws { get; set; }

    /// <summary>Effects that were paid for and wait for the player's choice.</summary>
    public uint[] Offered { get; set; } = [];

    /// <summary>What is set in; 0 for an empty socket.</summary>
    public uint[] Runes { get; set; } = new uint[CGameTable.SItemData.SOCKET_AMOUNT];

    /// <summary>So many of it, with all that was done to it.</summary>
    public Goods Part(int count) => new(Index, count, Enchant, Soul: Soul, WasSafe: WasSafe, Drawn: Drawn, Redraws: Redraws, Offered: Offered);

    public CNetData.CItemData Entry()
    {
        var entry = new CNetData.CItemData
        {
            m_item_index = Index, m_item_uid = Uid, m_cCnt = (short)Count, m_cPower = (short)Enchant,
            m_bSoulEnchant = Soul, m_bBelong = (byte)(WasSafe ? CNetData.CItemData.SafeScrollUsed : 0),
        };
        entry.m_cRegrant = Redraws;
        Drawn.CopyTo(entry.m_nEffectIDX, 0);
        Runes.CopyTo(entry.runeIndexArray, 0);
        return entry;
    }
}

/// <summary>Something of the store that was paid for and waits to be taken.</summary>
internal sealed class KeptGoods
{
    public int Row { get; set; }
    public uint Goods { get; set; }
    public long Bought { get; set; }
}

internal sealed class QuickSlot
{
    public int Type { get; set; }
    public uint Index { get; set; }
    public ulong Thing { get; set; }
    public int Auto { get; set; }

    /// <summary>Used by itself until the player says otherwise, unless it hides: creatures then go home and get well.</summary>
    public static QuickSlot With(CGameTable.SSkillData skill) =>
        new() { Type = (int)QuickSlotButton.ESlotType.ST_SKILL, Index = skill.Index, Thing = skill.Index, Auto = skill.Skill_Type == ESkillType.ST_Hide ? 0 : 1 };
}

/// <summary>How far a mission or an achievement is.</summary>
internal sealed class DoneGoal
{
    public long Count { get; set; }
    public bool Rewarded { get; set; }

    /// <summary>The day or week it belongs to; it begins anew with the next.</summary>
    public long Period { get; set; }
}

internal sealed class Quest
{
    public uint Index { get; set; }
    public EQuestState State { get; set; } = EQuestState.QS_NEW;
    public int Count { get; set; }
}
