namespace Tiv.LocalWorld.Game;

/// <summary>How far a character has come on its way to a map.</summary>
internal enum Stage
{
    /// <summary>The character enters the world, and its first map is being loaded.</summary>
    Entering,

    /// <summary>The character changes maps, and the next one is being loaded.</summary>
    Travelling,

    /// <summary>The character stands on the map, but the client may not know that yet.</summary>
    Arrived,
    There,
}

/// <summary>A player's character in the world.</summary>
internal sealed class Hero : Fighter
{
    private const int TicketTime = 30;
    public const float RestsEvery = 5;
    private const float RestedHealth = 0.02f;
    public const float RestedMana = 0.15f;

    /// <summary>In seconds. After a longer absence, health and mana are full again.</summary>
    private const int LongRest = 600;

    /// <summary>
    /// Creatures leave players alone who stand within this distance of a character of the world, and haven't attacked for some
    /// seconds. For great creatures it takes longer.
    /// </summary>
    private const float Company = 6;
    private const double Calm = 2, GreatCalm = 15;

    /// <summary>Seconds for which a revived player is protected.</summary>
    private const double LooksRoundFor = 5;

    private readonly GameData _data;
    private double _safeUntil;
    private double _untilRest = RestsEvery;
    private double _struckAt = double.NegativeInfinity;

    public Hero(Session session, Account account, Character character, GameData data, double time)
        : base(character.Uid, EObjectBaseType.OT_ACTOR_PLAYER)
    {
        Session = session;
        Account = account;
        Character = character;
        _data = data;
        PointRequests.Fit(character, data);
        foreach ((int index, Imprint imprint) in character.Growth.Imprints)
        {
            // older saves may have less than these steps give now
            imprint.Value = Math.Max(imprint.Value, data.Growth.LeastOfImprint(index, imprint.Count));
        }
        Effects.Resume(character.Effects.Where(effect => data.Buffs.ContainsKey(effect.Key)));
        Reckon();
        bool isRested = character.LoggedOff > 0 && ServerClock.Now - character.LoggedOff > LongRest;
        Health = character.Health > 0 && !isRested ? Math.Min(character.Health, MaxHealth) : MaxHealth;
        Mana = character.Mana > 0 && !isRested ? Math.Min(character.Mana, Ability.m_nMax_MP) : Ability.m_nMax_MP;
        Bag = new Bag(this, data);
        Purse = new Purse(this);
        // clients forget the cooldowns of other skills
        foreach ((uint skill, long used) in character.Skills
            .Where(skill => skill.Value > 0 && data.Skills.GetValueOrDefault(skill.Key)?.m_Save_Cooltime > 0))
        {
            // the last use may lie in the future if the computer's clock was set back
            Rests[skill] = time + Math.Min(used - ServerClock.Now, 0) + data.Skills[skill].Cool_Time;
        }
    }

    public Session Session { get; set; }
    public Account Account { get; }
    public Character Character { get; }
    public Guild? Guild { get; set; }
    public Bag Bag { get; }
    public Purse Purse { get; }
    public CNetData.CAbilityValueData Ability { get; private set; } = new();
    public int Mana { get; set; }
    public CGameTable.SPlayerData Calling => _data.Players[Character.Class];

    public short FreePoints => (short)PointRequests.Free(Character, _data);

    /// <summary>How far the character has come on its way to a map. A lost connection doesn't change that.</summary>
    public Stage Stage { get; set; }

    /// <summary>The player is on the map and connected, and is told what happens around the character.</summary>
    public bool IsInField => Stage >= Stage.Arrived && Lost == null;

    /// <summary>The player receives messages and questions of others, also while a map is loading, because they aren't repeated.</summary>
    public bool IsHere => Stage > Stage.Entering && IsSignedIn;

    /// <summary>False once the player is back at the choice of characters, even if the connection still exists.</summary>
    public bool IsSignedIn => Session.Hero == this && !Session.Closed;

    public HashSet<uint> Seen { get; } = [];

    /// <summary>Times at which each skill, and each group of items, can be used again.</summary>
    public Dictionary<uint, double> Rests { get; } = [];
    public Dictionary<uint, double> ThingRests { get; } = [];

    /// <summary>Time from which a pet can be called again.</summary>
    public double PetRestsUntil { get; set; }

    /// <summary>Time from which the set of equipment can be changed again.</summary>
    public double SetRestsUntil { get; set; }

    /// <summary>After a fusion of which the player may take a second result: its price, and the results that are left.</summary>
    public (int Price, uint[] Left)? SecondPick { get; set; }

    /// <summary>The last position that the client reported and the server accepted.</summary>
    public Vector3 Believed { get; set; }
    public double BelievedAt { get; set; }

    /// <summary>The player reads the end of a quest that is completed without talking to anybody. Creatures don't attack meanwhile.</summary>
    public bool Listens { get; set; }

    /// <summary>A finished quest continues on another map. While the player picks up items and decides about the journey, creatures don't attack.</summary>
    public bool IsCalledAway { get; set; }

    /// <summary>An umbrella carp has hit the character once, so that the player learns to drink a potion.</summary>
    public bool HasMetCarp { get; set; }

    /// <summary>Creatures can't hurt the character, because the player has just been revived, talks, trades or reads.</summary>
    public bool IsAtPeace => HasJustRisen || IsLeftAlone(Calm);

    /// <summary>After being revived in a fight, a player can't be hurt for some seconds, or until they attack.</summary>
    public bool HasJustRisen => Zone.Time < _safeUntil;

    /// <summary>Whether a creature gives up the character. Great creatures wait longer, because they heal completely whenever they give up.</summary>
    public bool IsForgottenBy(Monster hunter) => IsLeftAlone(hunter.IsBoss ? GreatCalm : Calm);

    private bool IsLeftAlone(double calm)
    {
        bool KeepsCompany(Person person) =>
            Zone.Data.People[person.Placement.Row].Is_Rotation && Seen.Contains(person.Id) && DistanceTo(person) < Company;
        return Listens
            || IsCalledAway
            || (Zone.Time - _struckAt > calm && Zone.Entities.OfType<Person>().Any(KeepsCompany));
    }

    /// <summary>Called when the player attacks. It ends all protection.</summary>
    public void Strikes() => (_struckAt, _safeUntil, Listens, IsCalledAway) = (Zone.Time, 0, false, false);

    /// <summary>The speed of a dash, and the time at which it ends.</summary>
    public (float Speed, double Until) Leap { get; set; }

    /// <summary>The player's number in a war. Other sides see it instead of the name.</summary>
    public int Number { get; set; }

    /// <summary>The player fights for another guild, which pays for it.</summary>
    public bool IsHired { get; set; }

    /// <summary>
    /// A map that the player may travel to, and the time until which that is possible. If the server has sent them there, the
    /// order is repeated after a lost connection.
    /// </summary>
    public (uint Map, long Until, (int Reason, int Portal)? Order) Ticket { get; set; }

    /// <summary>The side for which the player fought in a war that is over. After a lost connection they come back to the same map.</summary>
    public byte? FoughtFor { get; set; }

    /// <summary>The result of a war or a boss fight. After a lost connection it is sent again, before the player goes home.</summary>
    public CNetMsg? Result { get; private set; }

    /// <summary>The skill with which the character has changed its form; 0 for none.</summary>
    public uint Form { get; set; }

    /// <summary>The player has switched on the glow of the weapon.</summary>
    public bool Glows { get; set; }

    /// <summary>Seconds since the connection was lost; null while the player is connected.</summary>
    public double? Lost { get; set; }

    /// <summary>The player has returned after a lost connection, to the same map and place.</summary>
    public bool IsBack { get; set; }

    public override int Defence => Ability.m_nDefence_Power;
    public override int Accuracy => Ability.m_nAccuracy;
    public override float Force => 1 + Ability.m_nAttack_Damage_Rate / Abilities.Percent;
    public override float Reduction => Ability.m_nReduce_DMG / Abilities.Percent;
    public override float Speed => Zone.Time < Leap.Until ? Leap.Speed : PlainSpeed;
    protected override float PlainSpeed => Ability.m_fRun_Speed_Rate;

    /// <summary>A value of the ready-made character from which this one was created; empty if there is none.</summary>
    public string Written(string line) => _data.Written(Character, line);

    public void Send(CNetMsg msg) => Session.Send(msg);

    public void TellResult(CNetMsg result)
    {
        Result = result;
        Send(result);
    }

    /// <summary>Forgets how the last war or boss fight ended, because the player has travelled on.</summary>
    public void ForgetEnd() => (Ticket, FoughtFor, Result) = (Ticket with { Order = null }, null, null);

    public void OpenWay(uint map, (int Reason, int Portal)? order = null) => Ticket = (map, ServerClock.Now + TicketTime, order);

    public void Stand(Vector3 at)
    {
        Way.Stop();
        Believe(at);
    }

    /// <summary>Accepts a position that the client has reported. The character may still be walking.</summary>
    public void Believe(Vector3 at)
    {
        Position = Believed = at;
        BelievedAt = Zone.Time;
    }

    public override CNetData.CWorldObjData Record()
    {
        CNetData.CPlayerData record = Living(new CNetData.CPlayerData
        {
            m_nPlayerUID = Id,
            m_strPlayerName = Character.Name,
            m_nTitleIndex = Character.Title,
            m_bClass = Character.Class,
            m_bHair = Character.Hair,
            m_nGuildUID = Guild?.Uid ?? 0,
            m_sGuildMark = Guild?.Mark ?? 0,
            m_byAlignment = (byte)EPlayerAlignment.PA_NORMAL,
            m_nOriginWorld = 1,
            m_blOccupyWanted = IsWanted,
            m_byWantedGrade = Zone.World.Get<BountyRequests>().GradeOf(Id),
            m_nNonameNum = Number,
            m_blMercenary = IsHired,
            m_byHaveCastleMaster = (byte)(Zone.World.Guilds.IsLord(Id) ? 1 : 0),
            m_nPetIdx = Character.LastPet,
            m_nPetTransIndex = (int)Form,
            m_blWeaponSoulEffect = Glows,
            m_nPetLevel = Character.Companions.GetValueOrDefault(Character.LastPet)?.Level ?? 0,
        });
        for (int part = 0; part < CNetData.MAX_PLAYER_PART; part++)
        {
            record.m_PartItem[part].m_item_index = Character.WornIn((EItemEquipSlot)part)?.Index ?? 0;
        }
        return record;
    }

    public override void Tick(double seconds)
    {
        base.Tick(seconds);
        if (IsAlive && (_untilRest -= seconds) <= 0)
        {
            _untilRest = RestsEvery;
            Restore((int)(MaxHealth * RestedHealth), (int)(Ability.m_nMax_MP * RestedMana));
        }
    }

    /// <param name="health">Amount before effects that improve healing.</param>
    public void Restore(int health, int mana)
    {
        int was = Health + Mana;
        health += (int)MathF.Round(health * Ability.m_nRecovery_HP_Rate / Abilities.Percent);
        Health = Math.Min(MaxHealth, Health + health);
        Mana = Math.Min(Ability.m_nMax_MP, Mana + mana);
        if (Health + Mana != was)
        {
            TellHealth();
        }
    }

    public void TellHealth()
    {
        Zone.Tell(this, Answers.SC_PLAYER_HP_INFO_ACK(Id, Health, Mana));
    }

    /// <summary>Calculates the character's values anew, without sending them.</summary>
    public void Reckon()
    {
        Ability = Abilities.Of(Character, _data, Effects.WithPlace);
        (Level, MaxHealth) = (Character.Level, Ability.m_nMaxHP);
    }

    /// <summary>Calculates and sends the character's values, after a change of level, stat points, equipment or effects.</summary>
    public void Refresh()
    {
        int was = Health + Mana;
        Reckon();
        (Health, Mana) = (Math.Min(Health, MaxHealth), Math.Min(Mana, Ability.m_nMax_MP));
        Send(Answers.SC_PLAYER_MY_ABILITY_ACK(Ability));
        if (IsInField && Health + Mana != was)
        {
            TellHealth(); // other equipment may have lowered the maximum
        }
    }

    public void Earn(long exp, long gold, ExpMoneyAddType from)
    {
        if (from == ExpMoneyAddType.ET_MONSTER_DEAD)
        {
            exp += Share(exp, Ability.m_nReward_Exp);
            gold += Share(gold, Ability.m_nReward_Gold);
        }
        Character.Exp += exp;
        Character.Gold += gold;
        Purse.Tell(from);
        byte reached = (byte)_data.LevelAt(Character.Class, Character.Exp);
        if (reached > Character.Level)
        {
            Character.Level = reached;
            ForceRequests.Open(this);
            Refresh();
            (Health, Mana) = IsAlive ? (MaxHealth, Ability.m_nMax_MP) : (Health, Mana);
            TellLevel();
            Zone.World.Get<Field>().Tell(this, EQuestMissionType.QMT_LEVEL_UP, 0);
            AttendanceRequests.TellAll(this); // some attendance boards begin at a certain level
        }
        QuestRequests.Offer(this, tell: true);
    }

    /// <summary>Returns a share of an amount. A fraction is rounded up or down by chance; otherwise small creatures would give nothing more.</summary>
    private long Share(long amount, int share)
    {
        (long whole, long rest) = Math.DivRem(amount * share, (long)Abilities.Percent);
        return rest > 0 && Zone.Luck.Next((int)Abilities.Percent) < rest ? whole + 1 : whole;
    }

    public override void Fall(Fighter by)
    {
        const uint ByPlayer = 1; // lets the client point out the new entry in the list of fights
        Way.Stop();
        CGameTable.SPlayerLevel level = _data.Level(Character.Class, Character.Level);
        bool costsNothing = Zone.Rules.FallsAreFree || (by is Hero && by != this);
        // a fall never costs a level
        long lost = costsNothing ? 0 : Math.Max(0, Math.Min(level.Dead_Penalty_Exp, Character.Exp - level.Exp));
        Character.Exp -= lost;
        RecoveryRequests.Remember(Character, lost);
        var death = new CNetData.CDeathInfo
        {
            nPlayerUID = Id,
            nMapIndex = Zone.Map.Id,
            lDeadTime = ServerClock.Now,
            nLevel = Character.Level,
            lDecExp = lost,
            lNowExp = Character.Exp,
            nKillerMonsterIndex = (by as Monster)?.Row ?? (by as Guard)?.Placement.Row ?? 0,
            nKilledPlayerClass = Character.Class,
            nRealPower = Ability.m_nRealPower,
        };
        if (by != this && by.Record() is CNetData.CPlayerData foe)
        {
            death.nPkType = ByPlayer;
            death.nKillerPlayerUID = foe.m_nPlayerUID;
            death.strKillerPlayerName = foe.m_strPlayerName;
            death.nKillerPlayerClass = foe.m_bClass;
            death.byTeamIndex = foe.m_bTeamID;
            death.nNonameNumber = foe.m_nNonameNum;
            death.nKillerPlayerGuildUID = foe.m_nGuildUID;
            death.nKillerPlayerGuildMark = (uint)foe.m_sGuildMark;
            death.strKillerGuildName = Zone.World.Guilds.Find(foe.m_nGuildUID)?.Name ?? "";
            // names are hidden there
            death.eShowPlayerInfo = Zone.Data.Maps[Zone.Map.Id].MapType == EMapType.MT_WORLDBOSS
                ? CNetData.E_ShowPlayerInfo.e_Hide
                : CNetData.E_ShowPlayerInfo.e_Show;
        }
        Send(Answers.SC_PLAYER_DEAD_ACK(death));
        QuestRequests.Comfort(this, death.nKillerMonsterIndex);
    }

    /// <summary>Pays a price of one or more parts, or says what is missing. Either all of it is taken, or nothing.</summary>
    /// <param name="purchase">The purchase itself, which is made before the price is taken. If it is refused, nothing is paid.</param>
    public Protocol.ErrorCode Pay(IEnumerable<Cost> price, Func<Protocol.ErrorCode>? purchase = null)
    {
        Cost[] parts = [.. price
            .GroupBy(static part => part with { Amount = 0 }, static part => part.Amount)
            .Select(static same => same.Key with { Amount = same.Sum() })
            .Where(static part => part.Amount != 0)];
        Protocol.ErrorCode result = parts
            .Select(part => part.Currency == EPropertType.ITEM
                ? Bag.CheckFree(part.Thing, part.Amount)
                : Purse.Check(part.Currency, part.Amount))
            .FirstOrDefault(static lack => lack != Protocol.ErrorCode.ERR_SUCCESS);
        if (result == Protocol.ErrorCode.ERR_SUCCESS && purchase != null)
        {
            result = purchase();
        }
        foreach (Cost part in result == Protocol.ErrorCode.ERR_SUCCESS ? parts : [])
        {
            if (part.Currency == EPropertType.ITEM)
            {
                Bag.TakeFree(part.Thing, part.Amount);
            }
            else
            {
                Purse.Add(part.Currency, -part.Amount);
            }
        }
        return result;
    }

    public Protocol.ErrorCode Pay(EPropertType currency, long price, Func<Protocol.ErrorCode>? purchase = null) =>
        Pay([new(currency, price)], purchase);

    /// <summary>Revives the character with full health and mana.</summary>
    public void GetUp() => (Health, Mana) = (MaxHealth, Ability.m_nMax_MP);

    /// <summary>Revives the character at the place where it fell. For some seconds nothing can hurt it.</summary>
    public void GetUp(Vector3 at)
    {
        GetUp();
        Stand(at);
        _safeUntil = Zone.Time + LooksRoundFor;
    }

    private void TellLevel()
    {
        Zone.Tell(this,
            Answers.SC_PLAYER_LEVELUP_INFO_ACK(Id, Character.Level, Character.Exp, Character.Gold,
                Health, Mana, FreePoints, (short)Ability.m_nTotalSTR, (short)Ability.m_nTotalCON,
                (short)Ability.m_nTotalDEX, (short)Ability.m_nTotalINT, (short)Ability.m_nTotalWIZ));
    }

    /// <summary>Saves the character's state. Players who sign out of a war or a timed visit return to their home.</summary>
    public void Keep()
    {
        Character.LoggedOff = ServerClock.Now;
        (Character.Map, Character.X, Character.Z) = Zone.Rules.EndsWithSignOut ? (WarMaps.Home, 0, 0) : (Zone.Map.Id, Position.X, Position.Z);
        Character.Health = Health;
        Character.Mana = Mana;
        Character.Effects = Effects.Lasting;
    }

    /// <summary>The complete data of the character, as the client needs it.</summary>
    public CNetData.CPlayerGameData FullRecord()
    {
        Character c = Character;
        var record = new CNetData.CPlayerGameData
        {
            m_nPlayerUID = Id,
            m_strPlayerName = c.Name,
            m_nTitleIdx = c.Title,
            m_bClass = c.Class,
            m_bHair = c.Hair,
            m_lGold = c.Gold,
            m_bLevel = c.Level,
            m_lExp = c.Exp,
            m_bSlot = c.Slot,
            m_nMapID = Zone.Map.Id,
            m_nToTalPower = (uint)Ability.m_nToTalPower,
            m_nSelectPartSet = c.WornSet,
            m_nRealPower = Ability.m_nRealPower,
            m_tCreate = c.Created,
            m_tLogOff = c.LoggedOff,
            m_nGuildUID = Guild?.Uid ?? 0,
            m_chGuildName = Guild?.Name ?? "",
            m_lLastGuildLeaveDate = c.LeftGuild,
            m_nAccountUID = Account.Uid,
            m_ZonePos = Place,
            m_cStr = (short)Ability.m_nTotalSTR,
            m_cCon = (short)Ability.m_nTotalCON,
            m_cDex = (short)Ability.m_nTotalDEX,
            m_cInt = (short)Ability.m_nTotalINT,
            m_cWiz = (short)Ability.m_nTotalWIZ,
            m_cAP = FreePoints,
            m_nHP = Health,
            m_nMP = Mana,
            m_bLogOn = 1,
            m_lLogOn = ServerClock.Now,
            m_nCash = Account.Diamonds,
            m_nMileage = (int)Purse[EPropertType.MILEAGE],
            m_nHonorCoin = (int)Purse[EPropertType.HONOR_COIN],
            m_nGuildCoin = (int)Purse[EPropertType.GUILD_COIN],
            m_nPetAdventureMileage = (int)Purse[EPropertType.ADVENTURE_MILEAGE],
            m_nNormalSoul = (int)Purse[EPropertType.NORMAL_SOUL],
            m_nNormalSoulLimit = GameDefine.PropertyMax.MAX_NORMAL_SOUL,
            m_nWorldCoin = (int)Purse[EPropertType.WORLD_COIN],
            m_nSeasonCoin = (int)Purse[EPropertType.SEASON_COIN],
            m_nRedGem = (int)Purse[EPropertType.REDGEM],
            m_byInvenMax = c.BagSize,
            m_byStorageMax = (byte)Math.Min(byte.MaxValue, Account.ShelfPlaces),
            m_byFriendMax = 50,
            m_nPrevMapID = Zone.Map.Id,
            m_PrevZonePos = Place,
            m_bLevelMax = c.Level,
            m_lExpMax = (ulong)c.Exp,
            m_byAlignment = (byte)EPlayerAlignment.PA_NORMAL,
            m_nSessionPW = Account.Session,
            m_nLastSummonPetIdx = (int)c.LastPet,
            m_nProfileImgIdx = c.Face,
            m_nProfileFrameIdx = c.Frame,
        };
        Wear(0, record.m_EquipItemListA, record.m_EquipItemA);
        Wear(1, record.m_EquipItemListB, record.m_EquipItemB);
        for (int place = 0; place < c.Stones.Length; place++)
        {
            if (c.Find(c.Stones[place]) is { } stone)
            {
                CNetData.EquipItem[] set = place < CNetData.MAX_EQUIP_SOUL_STONE_SLOT ? record.m_EquipSoulStoneA : record.m_EquipSoulStoneB;
                set[place % CNetData.MAX_EQUIP_SOUL_STONE_SLOT] = new CNetData.EquipItem
                {
                    m_item_index = stone.Index,
                    m_item_uid = stone.Uid,
                };
            }
        }
        Copy(Ability, record.m_Ability);
        return record;

        void Wear(int set, ulong[] list, Dictionary<ulong, CNetData.EquipItem> things)
        {
            for (int slot = 0; slot < list.Length; slot++)
            {
                if (c.Worn[set][slot] is not 0 and var uid && c.Find(uid) is { } thing)
                {
                    list[slot] = uid;
                    things[uid] = new CNetData.EquipItem { m_item_index = thing.Index, m_item_uid = uid };
                }
            }
        }
    }

    private static void Copy(CNetData.CAbilityValueData from, CNetData.CAbilityValueData to)
    {
        var msg = new CNetMsg();
        from.Add(msg);
        msg.SetStart();
        to.Get(msg);
    }
}
