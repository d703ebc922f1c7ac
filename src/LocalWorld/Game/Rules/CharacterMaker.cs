/*
 * Turns written descriptions into playable characters, and moves a character's belongings from one
 * class to another. Make and Equip both pass a row of words to Fill, which sets values, things,
 * growth, quests and collections; Equip then replaces the skills with those of the chosen class.
 * ChangeTrade and LeaveOldChapter share MoveChapters, which pairs the books and quests of two
 * classes by their place in sorted lists. New things get their numbers from the account file.
 * Random properties come from one seeded generator, so they depend on the order in which
 * characters and their parts are made.
 */
using Tiv.Content.Maps;

namespace Tiv.LocalWorld.Game;

/// <summary>Gives new characters their first belongings, and creates the ready-made characters.</summary>
internal sealed class CharacterMaker(GameData data, AccountFile accounts)
{
    /// <summary>All words that the description of a character may contain. Any other word is an error.</summary>
    public static readonly string[] Words =
    [
        "Player", "Account", "Name", "Class", "Hair", "Level", "Map", "Cell", "Gold",
        "Diamonds", "Coins", "Bank", "BagSize", "Portrait", "Frame", "Points",
        "Post", "Parcels", "Skills", "QuickSlots", "Worn", "Bag", "Runes", "Stones",
        "FirstDrop", "Quests", "Fights", "Titles", "TitleRewards", "MapTime",
        "Pets", "Adventures", "EngravedLines", "CraftedSlots", "Forces", "Emblems", "Cards", "SeasonSteps", "Missions", "Achievements",
        "NoviceMissions", "PassPoints", "Lost", "Attendance", "Sales",
        "Guild", "GuildDays", "GuildLevel", "GuildFund", "GuildUpkeepPaid", "GuildAlly",
        "GuildApplication", "GuildEnemy", "GuildRevenge", "GuildLots", "Domain",
    ];

    /// <summary>Number of class skills that new characters know and have on their quick slots.</summary>
    private const int FirstSkills = 2;

    /// <summary>
    /// Values of QuickSlot.Type. They tell a skill from an item when both have the same index, as
    /// ChangeTrade needs when it looks for the slots of a replaced skill.
    /// </summary>
    private const int SkillSlot = 1, ThingSlot = 2;

    /// <summary>Always the same seed, so that ready-made characters are the same each time.</summary>
    private readonly Random _luck = new(1);

    /// <summary>Names of the ready-made characters. They can be read before the world is loaded.</summary>
    public static string[] Names(string content) => [.. File.ReadLines(Path.Combine(content, "world", "characters.txt"))
        .Where(static line => line.StartsWith('[') && !line.StartsWith("[*]", StringComparison.Ordinal))
        .Select(static line => line[1..line.IndexOf(']')])];

    /// <summary>Creates a ready-made character.</summary>
    public Character Make(string name, byte slot)
    {
        Dictionary<string, string> row = data.Characters.GetValueOrDefault(name)
            ?? throw new ArgumentException($"No ready-made character is called {name}.");
        // The class has to be set before Fill, which uses it to look up the experience of the
        // level and to decide which things can be worn.
        var character = new Character
        {
            Uid = (uint)Number(row, "Player"),
            Name = row["Name"],
            Class = (byte)Number(row, "Class"),
            Hair = (byte)Number(row, "Hair"),
            Slot = slot,
            Created = ServerClock.Now,
            MadeFrom = name,
        };
        Fill(character, row);
        return character;
    }

    /// <summary>Gives a character from the creation screen its first belongings.</summary>
    public void Equip(Character character)
    {
        Dictionary<string, string> row = new(data.Characters["new"]);
        // The order matters. Fill puts the things into the bag and sets the written skills and
        // quick slots, LearnTrade clears both and sets those of the class, and SetQuickSlots then
        // adds only the items again. An item written for slot 0 or 1 would replace a class skill.
        Fill(character, row);
        LearnTrade(character);
        SetQuickSlots(character, row["QuickSlots"], things: true);
    }

    /// <summary>Teaches a new character the skills of all classes and the first skills of its own, and puts the latter on the quick slots.</summary>
    public void LearnTrade(Character character)
    {
        character.Skills.Clear();
        character.QuickSlots.Clear();
        Learn(character, 1);
        Learn(character, 2);
        // Sorted by index, so the first two are the ones that go to slots 0 and 1. A class without
        // any skill of type ST_Attack makes First throw. If its first attack skill came third or
        // later, neither slot would be automatic.
        uint[] skills = SkillsOf(character.Class);
        // used automatically; the other skill is left to the player
        uint blow = skills.First(skill => data.Skills[skill].Skill_Type == ESkillType.ST_Attack);
        foreach ((int slot, uint skill) in skills.Take(FirstSkills).Index())
        {
            Learn(character, skill);
            QuickSlot content = character.QuickSlots[slot] = QuickSlot.With(data.Skills[skill]);
            content.Auto = skill == blow ? 1 : 0;
        }
    }

    /// <summary>
    /// Changes the character's class. Each class skill is replaced by the one at the same place of the new class, also in quests
    /// and unread skill books. Skills of all classes stay.
    /// </summary>
    public void ChangeTrade(Character character, byte trade)
    {
        // Pairs skills by their place: if the classes have 101, 102, 103 and 201, 202, 203, a
        // known 102 becomes 202. Zip ends with the shorter list, so surplus skills of the old
        // class would stay.
        foreach ((uint old, uint next) in SkillsOf(character.Class)
            .Zip(SkillsOf(trade))
            .Where(pair => character.Skills.ContainsKey(pair.First)))
        {
            character.Skills.Remove(old);
            // The new skill starts with the value 0; what was stored with the old one isn't
            // carried over.
            Learn(character, next);
            // The slots are collected first, so that the dictionary isn't written while it is
            // being enumerated. Each gets a fresh entry, to which the Auto setting of the old one
            // isn't passed on.
            foreach (int slot in character.QuickSlots
                .Where(entry => entry.Value.Type == SkillSlot && entry.Value.Index == old)
                .Select(static entry => entry.Key)
                .ToArray())
            {
                character.QuickSlots[slot] = QuickSlot.With(data.Skills[next]);
            }
        }
        // Has to run while character.Class still holds the old class. After the assignment below,
        // both arguments would be the same and nothing would move.
        MoveChapters(character, character.Class, trade);
        character.Class = trade;
        character.Talents = [[], []]; // the new class has other trees, so the points are free again
        TalentRequests.Teach(character, data);
    }

    /// <summary>Repairs older saves, in which quests of the former class were left behind and couldn't be completed.</summary>
    public void LeaveOldChapter(Character character)
    {
        // Collected into an array before the loop, because MoveChapters changes the indexes of
        // these quests. A quest without a row gets class 0, which the condition of the loop leaves
        // out.
        byte[] open = [.. character.Quests
            .Where(static quest => quest.State != EQuestState.QS_DONE)
            .Select(quest => (byte)data.Quests.GetValueOrDefault(quest.Index).Player_Class)];
        foreach (byte trade in open.Where(trade => trade > (byte)EPlayerClass.PC_COMMON && trade != character.Class))
        {
            MoveChapters(character, trade, character.Class);
        }
    }

    /// <summary>
    /// Replaces skill books in the bag, the letters and, where allowed, the storage, and then the
    /// quests. The character must already belong to an account, otherwise First throws; a character
    /// fresh from Make can't be passed here before it is added.
    /// </summary>
    private void MoveChapters(Character character, byte from, byte to)
    {
        Account account = accounts.Accounts.First(account => account.Characters.Contains(character));
        // then a skill book in the storage may belong to the other character
        bool isShared = account.Characters.Exists(other => other != character && other.Class == from);
        // The array is new, but its elements are the belongings themselves, so changing Index
        // changes them where they lie. Their Uid stays, and whatever refers to them by it remains
        // valid.
        Belonging[] things = [.. character.Bag, .. isShared ? [] : account.Shelves];
        foreach ((uint old, uint next) in SkillsOf(from).Zip(SkillsOf(to)))
        {
            Array.ForEach(Array.FindAll(things, thing => thing.Index == LessonIn(old)), lesson => lesson.Index = LessonIn(next));
            character.Letters
                ?.FindAll(letter => letter.Kind == CNetData.EPostAttachType.PAT_ITEM && letter.Value == LessonIn(old))
                .ForEach(letter => letter.Value = LessonIn(next));
        }
        foreach ((uint old, uint next) in ChaptersOf(from).Zip(ChaptersOf(to)))
        {
            // The state isn't looked at, so completed quests move too and remain completed for the
            // new class.
            character.Quests.FindAll(quest => quest.Index == old).ForEach(quest => quest.Index = next);
        }
    }

    /// <summary>The skills of a class, in the order in which they are learnt.</summary>
    private uint[] SkillsOf(byte trade) =>
        [.. data.Skills.Values
            .Where(skill => CGameUtility.IsUseClassPrivate((EPlayerClass)trade, skill.Use_Class))
            .Select(static skill => skill.Index)
            .Order()];

    /// <summary>The skill book for a skill; 0 if the skill is known from the start.</summary>
    private uint LessonIn(uint skill) =>
        data.Items.Values
            .FirstOrDefault(item => item is CGameTable.SItemDataConsumptionSpecial lesson && lesson.m_Get_Skill_ID == skill)?.Index ?? 0;

    /// <summary>
    /// Sorted by index, because the place in this list decides which quests of two classes belong
    /// together. A row inserted in the middle of one class only would shift all later pairs.
    /// </summary>
    private uint[] ChaptersOf(byte trade) =>
        [.. data.Quests.Values.Where(quest => (byte)quest.Player_Class == trade).Select(static quest => quest.Index).Order()];

    private static long Number(Dictionary<string, string> row, string name) => WorldText.Number(row.GetValueOrDefault(name, ""));

    /// <summary>
    /// A skill that is already known keeps its stored value, so learning it twice does no harm.
    /// </summary>
    private static void Learn(Character character, uint skill) => character.Skills.TryAdd(skill, 0);

    /// <summary>
    /// Shared by ready-made and new characters. Level comes first because the experience and the
    /// forces depend on it, and the bag is filled before the quick slots because these look for
    /// their things in it. Words read with row[...] must be in the description; the others may be
    /// missing.
    /// </summary>
    private void Fill(Character character, Dictionary<string, string> row)
    {
        character.Level = (byte)Number(row, "Level");
        character.Exp = data.Level(character.Class, character.Level).Exp;
        character.Gold = Number(row, "Gold");
        character.Map = (uint)Number(row, "Map");
        character.BagSize = (byte)Number(row, "BagSize");
        character.Portrait = (int)Number(row, "Portrait");
        character.Frame = (int)Number(row, "Frame");
        character.FirstDrop = (uint)Number(row, "FirstDrop");
        // Each entry is the name of an EPropertType and an amount, separated by one space. An
        // unknown name or one that occurs twice throws.
        character.Coins = WorldText.List(row.GetValueOrDefault("Coins", "")).Select(static entry => entry.Split(' '))
            .ToDictionary(static words => Enum.Parse<EPropertType>(words[0]), static words => (int)WorldText.Number(words[1]));
        character.Points = [.. WorldText.List(row.GetValueOrDefault("Points", "0, 0, 0, 0, 0")).Select(short.Parse)];
        // The second number of the cell is the Z coordinate on the map.
        Vector2 cell = MapShape.Point(row["Cell"]);
        (character.X, character.Z) = (cell.X, cell.Y);
        character.Bag.Clear();
        foreach (Goods goods in WorldText.Things(row["Worn"]))
        {
            // Worn things lie in the bag as well, and WornNow only points to them by Uid. What has
            // no slot or doesn't suit the class simply stays in the bag. Of two things for the
            // same slot, the later one is worn.
            Belonging thing = Own(character, goods);
            if (data.Items.TryGetValue(goods.Index, out CGameTable.SItemData? item) && item.Equip_Slot != EItemEquipSlot.IES_NONE
                && CGameUtility.IsUseClass((EPlayerClass)character.Class, item.UseClass))
            {
                character.WornNow[(int)item.Equip_Slot] = thing.Uid;
            }
        }
        foreach (Goods goods in WorldText.Things(row["Bag"]))
        {
            // Splits a number into stacks: 250 pieces with a Stack_Count of 100 become 100, 100
            // and 50. The lower limit of 1 is needed because a stack size of 0 would never reduce
            // the rest, and the loop wouldn't end.
            int most = Math.Max(1, data.Items.GetValueOrDefault(goods.Index)?.Stack_Count ?? 1);
            for (int left = goods.Count; left > 0; left -= most)
            {
                Own(character, goods with { Count = Math.Min(left, most) });
            }
        }
        foreach (Goods goods in WorldText.Things(row.GetValueOrDefault("Stones", "")))
        {
            Belonging stone = Own(character, goods);
            character.Stones[(int)CSoulStoneHelper.EquipSlotToStoneType(data.Items[stone.Index].Equip_Slot)!] = stone.Uid;
        }
        character.Growth = Grow(character, row);
        // Gets Make and not Own, so things created through it receive a number but aren't put into
        // the bag by this call.
        WrittenGoals.Fill(character, row, data, goods => Make(goods));
        foreach (string skill in WorldText.List(row["Skills"]))
        {
            Learn(character, (uint)WorldText.Number(skill));
        }
        foreach (string pet in WorldText.List(row.GetValueOrDefault("Pets", "")))
        {
            Adopt(character, pet);
        }
        foreach (string journey in WorldText.List(row.GetValueOrDefault("Adventures", "")))
        {
            Return(character, journey);
        }
        SetQuickSlots(character, row["QuickSlots"], things: false);
        // Each entry is the quest's index and the number of its state. The state is cast without a
        // check, so it must be a valid value of EQuestState.
        character.Quests = [.. WorldText.List(row.GetValueOrDefault("Quests", ""))
            .Select(static entry => entry.Split(' '))
            .Select(static words =>
                new Quest { Index = (uint)WorldText.Number(words[0]), State = (EQuestState)WorldText.Number(words[1]) })];
        // The fields of written things have other meanings here. An emblem's level is its Enchant,
        // at least 1. A card's Count is the position in the effect list of its group, counted from
        // 0, so 2 picks the third entry. An emblem or card written twice throws.
        character.Collected = new Collected
        {
            Emblems = WorldText.Things(row.GetValueOrDefault("Emblems", ""))
                .ToDictionary(static emblem => emblem.Index,
                    static emblem => new OwnEmblem { Level = Math.Max(1, emblem.Enchant), Count = emblem.Count }),
            Cards = WorldText.Things(row.GetValueOrDefault("Cards", "")).ToDictionary(static card => (int)card.Index,
                card => new OwnCard
                {
                    Effect = data.Collections.CardEffects[data.Collections.Cards[(int)card.Index].EffectGroupId].ListEffectData[card.Count],
                }),
        };
    }

    private Growth Grow(Character character, Dictionary<string, string> row)
    {
        var growth = new Growth();
        for (byte line = 0; line < Number(row, "EngravedLines"); line++)
        {
            growth.Lines[line] = new EngravedLine
            {
                Stone = (int)data.Growth.DrawStoneEffect(_luck),
                Engraved = (int)data.Growth.DrawStoneEffect(_luck),
            };
        }
        // Places count from 1, unlike the engraved lines above: three lines are 0, 1 and 2, three
        // places are 1, 2 and 3.
        for (int place = 1; place <= Number(row, "CraftedSlots"); place++)
        {
            growth.Places[place] = new CraftedPlace { Effects = SlotCraftRequests.Draw(_luck, data.Growth, place, new CraftedPlace()) };
        }
        // Must come before the written forces, because these only set Exp on entries that already
        // exist. It also draws from _luck, so moving it would change the results of later draws.
        ForceRequests.OpenAll(growth, character.Level, data, _luck);
        foreach (string[] words in WorldText.List(row.GetValueOrDefault("Forces", "")).Select(static entry => entry.Split(' ')))
        {
            growth.Forces[(int)WorldText.Number(words[0])].Exp = (int)WorldText.Number(words[1]);
        }
        return growth;
    }

    private Belonging Own(Character character, Goods goods)
    {
        Belonging thing = Make(goods);
        character.Bag.Add(thing);
        return thing;
    }

    private Belonging Make(Goods goods)
    {
        var thing = new Belonging { Uid = accounts.NextThing(), Index = goods.Index, Count = goods.Count, Enchant = goods.Enchant };
        // Only soul stones draw random effects. Adding one to a description therefore changes what
        // is drawn for everything made after it by the same object.
        if (data.Items.GetValueOrDefault(goods.Index) is CGameTable.SItemDataSoulStone)
        {
            thing.Drawn = data.Growth.DrawStoneEffects(_luck, thing.Enchant);
        }
        // Runes beyond the number of places are dropped, and with fewer the remaining places keep
        // their initial value. Without written runes, nothing is copied.
        goods.Runes?.Take(thing.Runes.Length).ToArray().CopyTo(thing.Runes, 0);
        return thing;
    }

    /// <summary>Reads a pet such as "1 9 +12 awake 2 favourite 1": kind, copies, level, and further properties.</summary>
    private void Adopt(Character character, string text)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Gives the number that follows a word, or 0 if the word is missing. The word mustn't be
        // the last one, because the number behind it is read without a check.
        int After(string word) => Array.IndexOf(words, word) is >= 0 and var at ? (int)WorldText.Number(words[at + 1]) : 0;
        uint index = (uint)WorldText.Number(words[0]);
        int written = words
            .Where(static word => word[0] == '+')
            .Select(static word => (int)WorldText.Number(word[1..]))
            .FirstOrDefault();
        // Without a word such as "+12" the level is 1. The second word is the number of copies
        // only if it begins with a digit, so "1 +3" is one copy at level 3.
        int level = Math.Max(1, written);
        int count = words.Length > 1 && char.IsAsciiDigit(words[1][0]) ? (int)WorldText.Number(words[1]) : 1;
        character.Companions[index] = new Pet
        {
            Count = count,
            Level = level,
            Exp = data.Pets.Levels[level].Exp,
            Awakened = After("awake"),
        };
        if (After("favourite") is > 0 and var place)
        {
            character.PetPlaces[place] = index;
        }
    }

    /// <summary>Reads a finished adventure such as "1 1 2": the area, and the pets.</summary>
    private void Return(Character character, string text)
    {
        int[] words = [.. text
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Where(static word => char.IsAsciiDigit(word[0]))
            .Select(static word => (int)WorldText.Number(word))];
        // The end lies just before the present, so the adventure is already over, and the start is
        // reckoned back from it by the area's BaseTime. In "1 1 2" the first number is the area,
        // and pets 1 and 2 follow. Pets beyond the length of Pets are ignored.
        var journey = new PetJourney { Area = words[0], RewardGroup = data.Pets.Episodes[0].RewardGroup, End = ServerClock.Now - 1 };
        journey.Start = journey.End - data.Pets.Areas[journey.Area].BaseTime;
        words.Skip(1).Take(journey.Pets.Length).ToArray().CopyTo(journey.Pets, 0);
        character.Journeys.Add(journey);
    }

    /// <summary>Reads quick slots such as "0 101, 4 20001": the slot, and its skill or item.</summary>
    private void SetQuickSlots(Character character, string text, bool things)
    {
        foreach (string[] words in WorldText.List(text).Select(static entry => entry.Split(' ', StringSplitOptions.RemoveEmptyEntries)))
        {
            uint index = (uint)WorldText.Number(words[1]);
            bool skill = data.Skills.ContainsKey(index);
            // With things set, skills are skipped, so "0 101, 4 20001" fills only slot 4 if 101 is
            // a skill. An index found in both tables counts as a skill. An item that isn't in the
            // bag still gets its slot, with Thing 0, but one without a row throws.
            if (!skill || !things)
            {
                character.QuickSlots[(int)WorldText.Number(words[0])] = skill ? QuickSlot.With(data.Skills[index])
                    : new QuickSlot
                    {
                        Type = ThingSlot,
                        Index = index,
                        Thing = character.Bag.Find(thing => thing.Index == index)?.Uid ?? 0,
                        // mana potions are used automatically, because automatic skills need mana
                        Auto = data.Items[index] is CGameTable.SItemDataConsumption { m_Auto_Use: true, ItemSubType: EItemSubType.ICT_MP }
                            ? 1
                            : 0,
                    };
            }
        }
    }
}
