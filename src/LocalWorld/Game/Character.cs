using System.Text.Json.Serialization;

namespace Tiv.LocalWorld.Game;

/// <summary>A character as it is saved.</summary>
internal sealed class Character
{
    public const int Slots = CNetData.MAX_PLAYER_EQUIP_PART;

    public uint Uid { get; set; }
    public string Name { get; set; } = "";
    public byte Class { get; set; } = 2;

    /// <summary>The character has to be renamed before it can be played.</summary>
    public bool NeedsName { get; set; }
    public byte Hair { get; set; }
    public byte Slot { get; set; }
    public byte Level { get; set; } = 1;
    public long Exp { get; set; }

    /// <summary>Experience before another character handed over its own. It is shown when the character next enters the world.</summary>
    public long? BeforeHandover { get; set; }
    public long Gold { get; set; }

    /// <summary>Amounts of all currencies except gold and diamonds.</summary>
    public Dictionary<EPropertType, int> Coins { get; set; } = [];
    public uint Map { get; set; } = 4;
    public long Created { get; set; }

    /// <summary>When the character last left a guild; 0 if never.</summary>
    public long LeftGuild { get; set; }
    public long LoggedOff { get; set; } = -1;

    /// <summary>Time at which the character will be deleted, in Unix seconds; 0 if it won't be.</summary>
    public long Deletion { get; set; }

    /// <summary>Place on the map; 0 until the character has been in the world.</summary>
    public float X { get; set; }
    public float Z { get; set; }

    /// <summary>0 means full health.</summary>
    public int Health { get; set; }
    public int Mana { get; set; }

    /// <summary>Stat points given to strength, constitution, dexterity, intelligence and wisdom.</summary>
    public short[] Points { get; set; } = new short[5];

    public List<Belonging> Bag { get; set; } = [];

    /// <summary>Worn equipment by slot, in two sets.</summary>
    public ulong[][] Worn { get; set; } = [new ulong[Slots], new ulong[Slots]];
    public int WornSet { get; set; }

    /// <summary>Worn soul stones, seven in each set.</summary>
    public ulong[] Stones { get; set; } = new ulong[2 * CNetData.MAX_EQUIP_SOUL_STONE_SLOT];

    /// <summary>Amounts of each rune; null until the character first enters the world.</summary>
    public Dictionary<uint, int>? Runes { get; set; }

    public Growth Growth { get; set; } = new();

    /// <summary>Learnt skills, with the time at which each was last used.</summary>
    public Dictionary<uint, long> Skills { get; set; } = [];
    public SortedDictionary<int, QuickSlot> QuickSlots { get; set; } = [];

    /// <summary>Levels of the cells in the talent trees, for each set of equipment.</summary>
    public Dictionary<int, int>[] Talents { get; set; } = [[], []];
    public int TalentLevel { get; set; }
    public int TalentExp { get; set; }
    public Collected Collected { get; set; } = new();
    public List<Quest> Quests { get; set; } = [];

    /// <summary>Pets by kind.</summary>
    public Dictionary<uint, Pet> Companions { get; set; } = [];

    /// <summary>The party's members by their places, so that it is still there on the next evening; 0 where nobody is.</summary>
    public List<uint> Company { get; set; } = [];
    public uint CompanyLeader { get; set; }

    /// <summary>Whether every member of that party may pick up what creatures drop.</summary>
    public bool CompanyShares { get; set; }

    /// <summary>Favourite pets by place.</summary>
    public SortedDictionary<int, uint> PetPlaces { get; set; } = [];

    /// <summary>Number of fusions without a better pet, for pets of the third to fifth grade.</summary>
    public int[] PetFailures { get; set; } = new int[3];
    public List<PetOffer> PetOffers { get; set; } = [];

    /// <summary>Pets that were used up by the last fusion.</summary>
    public List<uint> FusedLast { get; set; } = [];
    public List<PetJourney> Journeys { get; set; } = [];

    /// <summary>The pet's form that the character can take; 0 for none.</summary>
    public int PetForm { get; set; }

    /// <summary>The pet that is out, or was out last; 0 for none.</summary>
    public uint LastPet { get; set; }
    public Dictionary<uint, DoneGoal> Missions { get; set; } = [];
    public Dictionary<uint, DoneGoal> Achievements { get; set; } = [];

    /// <summary>Counted purchases in the store and in people's shops.</summary>
    public Dictionary<uint, Purchases> StoreBought { get; set; } = [];
    public Dictionary<uint, Purchases> ShopBought { get; set; } = [];

    /// <summary>Number of exchanges by kind, and the week in which they were made.</summary>
    public Dictionary<int, int> Exchanged { get; set; } = [];
    public int ExchangedIn { get; set; }

    /// <summary>Number of rewards taken for a certain number of draws.</summary>
    public int DrawGifts { get; set; }

    /// <summary>Cards drawn at the Lamp Fair of which the player hasn't chosen one yet, with their effects.</summary>
    public List<uint[]> LampCards { get; set; } = [];

    /// <summary>Effects that are kept after signing out, with the remaining seconds.</summary>
    public Dictionary<uint, double> Effects { get; set; } = [];

    /// <summary>Time at which each achievement has opened its offer in the store.</summary>
    public Dictionary<uint, long> OffersSince { get; set; } = [];

    /// <summary>Number of purchases at this world's market, and at the market of all worlds.</summary>
    public int[] AuctionPurchases { get; set; } = new int[2];

    /// <summary>The last floor of the tower that was cleared, and the day. Each day begins at the first floor.</summary>
    public int TowerFloor { get; set; }
    public int TowerDay { get; set; }

    /// <summary>Creatures beaten today. Every few of them leave a soul.</summary>
    public Purchases SoulCreatures { get; set; } = new();

    /// <summary>Best score on the Raft.</summary>
    public int RaftScore { get; set; }

    /// <summary>Number of crafted items by recipe, for limited ones.</summary>
    public Dictionary<uint, int> Made { get; set; } = [];
    public AutoDissolving Dissolving { get; set; } = new();
    public List<KeptGoods> Kept { get; set; } = [];

    /// <summary>Only in old save files, from when each character had a storage of its own.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public List<Belonging>? Shelves { get; set; }
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int ShelfPlaces { get; set; }

    /// <summary>Time spent on maps that are open for a limited time each day, or visits there, by group; null until the character first enters the world.</summary>
    public Dictionary<uint, Purchases>? MapTimes { get; set; }

    /// <summary>The season pass: its points, the steps whose rewards were taken, and whether the paid part was bought.</summary>
    public int PassPoints { get; set; }
    public HashSet<uint> Planks { get; set; } = [];
    public bool HasPass { get; set; }
    public Dictionary<uint, DoneGoal> EventMissions { get; set; } = [];
    public DiceBoard Dice { get; set; } = new();
    public BingoLine Bingo { get; set; } = new();
    public PairGame Pairs { get; set; } = new();

    /// <summary>Attendance boards by kind.</summary>
    public Dictionary<int, Board> Attendance { get; set; } = [];

    /// <summary>Experience that was lost in falls, and items that broke when they were enchanted. Both can be recovered for a while.</summary>
    public List<Loss> Losses { get; set; } = [];
    public List<Broken> Broken { get; set; } = [];

    /// <summary>Things sold to shops, the latest last. There is no question before a sale, so players can buy things back, even the next day.</summary>
    public List<Belonging> Sold { get; set; } = [];
    public Purchases FreeRecoveries { get; set; } = new();
    public Purchases Reports { get; set; } = new();
    public long LastReport { get; set; }

    /// <summary>Gifts to pots, trees and stones, by the object's number.</summary>
    public Dictionary<uint, Purchases> Gifts { get; set; } = [];

    /// <summary>Bought emotes.</summary>
    public HashSet<int> Emotes { get; set; } = [];

    /// <summary>Fights with other players; null until the character first enters the world.</summary>
    public List<Fight>? Fights { get; set; }
    public List<Bounty> Bounties { get; set; } = [];

    /// <summary>All characters who are friends, were asked or refused, with the relation.</summary>
    public Dictionary<uint, Relation> Friends { get; set; } = [];

    /// <summary>Players on the watch list, each with a note.</summary>
    public Dictionary<uint, string> Watched { get; set; } = [];

    /// <summary>Players whose messages are hidden.</summary>
    public HashSet<uint> Unheard { get; set; } = [];

    /// <summary>The character's titles; null until the character first enters the world.</summary>
    public HashSet<uint>? Titles { get; set; }

    /// <summary>The title that is shown; 0 for none.</summary>
    public uint Title { get; set; }

    /// <summary>The last reward that was given for a number of titles.</summary>
    public int TitleStep { get; set; }
    public int SeasonPoints { get; set; }

    /// <summary>The character has enchanted something, even if it failed.</summary>
    public bool HasEnchanted { get; set; }
    public bool HasCrafted { get; set; }

    /// <summary>Letters in the mailbox; null until the player first opens it.</summary>
    public List<Letter>? Letters { get; set; }

    /// <summary>The ready-made character's first offers have been put on the market.</summary>
    public bool HadSales { get; set; }

    /// <summary>The first parcels have been sent to the character.</summary>
    public bool HadParcels { get; set; }

    /// <summary>0 until the player chooses a portrait.</summary>
    public int Portrait { get; set; }

    /// <summary>The chosen portrait, or that of the class with the first or the second hairstyle.</summary>
    [JsonIgnore]
    public int Face => Portrait != 0 ? Portrait : (Hair % 10 == 2 ? 30 : 20) + Class;
    public int Frame { get; set; } = 11;
    public byte BagSize { get; set; } = 100;

    /// <summary>Name of the ready-made character from which this one was created.</summary>
    public string MadeFrom { get; set; } = "new";

    /// <summary>An item that the first beaten creature drops; 0 once it has.</summary>
    public uint FirstDrop { get; set; }

    public ulong[] WornNow => Worn[WornSet];

    public Belonging? Find(ulong uid) => Bag.Find(thing => thing.Uid == uid);
    public Belonging? WornIn(EItemEquipSlot slot) => WornNow[(int)slot] is not 0 and var uid ? Find(uid) : null;
}

/// <summary>The client uses the same numbers.</summary>
internal enum Relation : short
{
    Refused, IAsked, AskedMe, Friend,
}

internal sealed class AutoDissolving
{
    /// <summary>Remaining seconds. They only count down while it is switched on and the player is in the world.</summary>
    public double Left { get; set; }
    public bool On { get; set; }

    /// <summary>Whether normal, good and rare ones are included.</summary>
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

/// <summary>A fight with another player, and what the player did about it. The details of invented fights stand in the world's texts.</summary>
internal sealed class Fight
{
    /// <summary>Number of the fight. Invented fights come first, beginning at 1, and real ones follow.</summary>
    public long Key { get; set; }
    public long At { get; set; }

    /// <summary>Class of the opponent; 0 for an invented fight.</summary>
    public byte Class { get; set; }

    /// <summary>Number of the opponent; 0 if the fight was in a war, where players don't have names.</summary>
    public uint Other { get; set; }
    public uint Map { get; set; }
    public bool Won { get; set; }

    /// <summary>Bounty on the character when it lost the fight. There is no revenge for such a fight.</summary>
    public byte Wanted { get; set; }
    public bool Taunted { get; set; }

    /// <summary>1 if the player went there, 2 if they asked the guild.</summary>
    public int Revenge { get; set; }
    public bool Looted { get; set; }
}

/// <summary>Diamonds offered for beating a player, or earned by that.</summary>
internal sealed class Bounty
{
    public uint On { get; set; }
    public long Fight { get; set; }
    public int Diamonds { get; set; }
    public long At { get; set; }
    public BountyState State { get; set; }
    public bool PaidBack { get; set; }
}

/// <summary>The client uses the same numbers.</summary>
internal enum BountyState
{
    Open, Earned, Caught, Lapsed,
}

internal sealed record Loss(long Uid, long Exp, long At);

internal sealed record Broken(Belonging Thing, long At);

/// <summary>An item, or a stack of equal items.</summary>
internal sealed class Belonging
{
    public ulong Uid { get; set; }
    public uint Index { get; set; }
    public int Count { get; set; }
    public int Enchant { get; set; }

    /// <summary>Grade of the item's soul; 0 for none.</summary>
    public byte Soul { get; set; }

    /// <summary>A safe scroll was used on the item. That works only once.</summary>
    public bool WasSafe { get; set; }

    /// <summary>The item can't be sold, thrown away or used up.</summary>
    public bool Locked { get; set; }

    /// <summary>For a soul stone: its effects, and how often they were rerolled.</summary>
    public uint[] Drawn { get; set; } = [];
    public short Redraws { get; set; }

    /// <summary>New effects that were paid for. The player hasn't decided yet whether to take them.</summary>
    public uint[] Offered { get; set; } = [];

    /// <summary>Runes in the sockets; 0 for an empty socket.</summary>
    public uint[] Runes { get; set; } = new uint[CGameTable.SItemData.SOCKET_AMOUNT];

    /// <summary>Returns a part of the stack, with the same enchantment and effects.</summary>
    public Goods Part(int count) =>
        new(Index, count, Enchant, Soul: Soul, WasSafe: WasSafe, Drawn: Drawn, Redraws: Redraws, Offered: Offered);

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

/// <summary>Store goods that were paid for and not taken yet.</summary>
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

    /// <summary>The skill is used automatically until the player changes that. Skills that hide the character aren't, because creatures then go home and heal.</summary>
    public static QuickSlot With(CGameTable.SSkillData skill) =>
        new()
        {
            Type = (int)QuickSlotButton.ESlotType.ST_SKILL,
            Index = skill.Index,
            Thing = skill.Index,
            Auto = skill.Skill_Type == ESkillType.ST_Hide ? 0 : 1,
        };
}

/// <summary>Progress of a mission or an achievement.</summary>
internal sealed class DoneGoal
{
    public long Count { get; set; }
    public bool Rewarded { get; set; }

    /// <summary>Day or week of the progress. It starts again with the next one.</summary>
    public long Period { get; set; }
}

internal sealed class Quest
{
    public uint Index { get; set; }
    public EQuestState State { get; set; } = EQuestState.QS_NEW;
    public int Count { get; set; }
}
