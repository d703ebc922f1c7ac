namespace Tiv.LocalWorld.Game;

/// <summary>The way from one map to the next.</summary>
internal enum Stage
{
    /// <summary>The first map is being loaded.</summary>
    Entering,

    /// <summary>Another one is.</summary>
    Travelling,

    /// <summary>Stands there, but the client may not know it yet.</summary>
    Arrived,
    There,
}

/// <summary>A character that somebody plays.</summary>
internal sealed class Hero : Fighter
{
    private const int TicketTime = 30;
    public const float RestsEvery = 5;
    private const float RestedHealth = 0.02f;
    public const float RestedMana = 0.15f;

    /// <summary>Seconds. Whoever was away for longer has rested, too.</summary>
    private const int LongRest = 600;

    /// <summary>So near to somebody of the place it only wants to talk, once its last blow is so many seconds ago: ordinary creatures forget it sooner than great ones.</summary>
    private const float Company = 6;
    private const double Calm = 2, GreatCalm = 15;

    /// <summary>Seconds.</summary>
    private const double LooksRoundFor = 5;

    private readonly GameData _data;
    private double _safeUntil;
    private double _untilRest = RestsEvery;
    private double _struckAt = double.NegativeInfinity;

    public Hero(Session session, Account account, Character character, GameData data, double time) : base(character.Uid, EObjectBaseType.OT_ACTOR_PLAYER)
    {
        (Session, Account, Character, _data) = (session, account, character, data);
        PointRequests.Fit(character, data);
        foreach (Character own in account.Characters)
        {
            own.Exp = Math.Max(own.Exp, data.Level(own.Class, own.Level).Exp); // levels once took less
        }
        foreach ((int index, Imprint imprint) in character.Growth.Imprints)
        {
            imprint.Value = Math.Max(imprint.Value, data.Growth.LeastOfImprint(index, imprint.Count)); // steps once gave less
        }
        Effects.Resume(character.Effects.Where(effect => data.Buffs.ContainsKey(effect.Key)));
        Reckon();
        bool isRested = character.LoggedOff > 0 && ServerClock.Now - character.LoggedOff > LongRest;
        Health = character.Health > 0 && !isRested ? Math.Min(character.Health, MaxHealth) : MaxHealth;
        Mana = character.Mana > 0 && !isRested ? Math.Min(character.Mana, Ability.m_nMax_MP) : Ability.m_nMax_MP;
        Bag = new Bag(this, data);
        Purse = new Purse(this);
        foreach ((uint skill, long used) in character.Skills.Where(skill => skill.Value > 0 && data.Skills.GetValueOrDefault(skill.Key)?.m_Save_Cooltime > 0)) // clients forget the others
        {
            Rests[skill] = time + Math.Min(used - ServerClock.Now, 0) + data.Skills[skill].Cool_Time; // the clock may have been set back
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

    /// <summary>How far it has come on its way. A lost line changes nothing in that.</summary>
    public Stage Stage { get; set; }

    /// <summary>Is told what it sees.</summary>
    public bool IsInField => Stage >= Stage.Arrived && Lost == null;

    /// <summary>Hears what others say and ask, also on the way to another map: nobody tells it again later.</summary>
    public bool IsHere => Stage > Stage.Entering && IsSignedIn;

    /// <summary>Whoever chooses a character has left the world, though their line still stands.</summary>
    public bool IsSignedIn => Session.Hero == this && !Session.Closed;

    public HashSet<uint> Seen { get; } = [];

    /// <summary>By skill, and by group of things: when it can be used again.</summary>
    public Dictionary<uint, double> Rests { get; } = [];
    public Dictionary<uint, double> ThingRests { get; } = [];

    /// <summary>A pet that went home can be called again then.</summary>
    public double PetRestsUntil { get; set; }

    /// <summary>The other set of equipment can be put on again then.</summary>
    public double SetRestsUntil { get; set; }

    /// <summary>After composing: what one more of the things that were shown costs, and which are left.</summary>
    public (int Price, uint[] Left)? SecondPick { get; set; }

    /// <summary>The last place it reported and was believed.</summary>
    public Vector3 Believed { get; set; }
    public double BelievedAt { get; set; }

    /// <summary>Reads what came of a task that ended where it stands.</summary>
    public bool Listens { get; set; }

    /// <summary>Its task is done and goes on elsewhere: whoever picks up what is left and reads whether to travel there doesn't fight.</summary>
    public bool IsCalledAway { get; set; }

    /// <summary>The umbrella carp has struck it once, so that it learns to drink a potion.</summary>
    public bool HasMetCarp { get; set; }

    /// <summary>It talks, trades or reads: creatures let it be.</summary>
    public bool IsAtPeace => HasJustRisen || IsLeftAlone(Calm);

    /// <summary>Whoever stands up amid a fight has time to look round: nothing hurts until then, or until its first own blow.</summary>
    public bool HasJustRisen => Zone.Time < _safeUntil;

    /// <summary>A great creature would be whole again each time somebody stepped out of its ring, to whoever stands there.</summary>
    public bool IsForgottenBy(Monster hunter) => IsLeftAlone(hunter.IsBoss ? GreatCalm : Calm);

    private bool IsLeftAlone(double calm) => Listens || IsCalledAway
        || (Zone.Time - _struckAt > calm && Zone.Entities.OfType<Person>().Any(person => Zone.Data.People[person.Placement.Row].Is_Rotation && Seen.Contains(person.Id) && DistanceTo(person) < Company));

    /// <summary>Fights by its own will.</summary>
    public void Strikes() => (_struckAt, _safeUntil, Listens, IsCalledAway) = (Zone.Time, 0, false, false);

    /// <summary>A dash carries it faster than its feet, until then.</summary>
    public (float Speed, double Until) Leap { get; set; }

    /// <summary>Its number among those who fight in a war; other sides see nothing else of its name.</summary>
    public int Number { get; set; }

    /// <summary>Fights for a guild that pays for it.</summary>
    public bool IsHired { get; set; }

    /// <summary>
    /// A way that was opened for it, and the second until which it stays open. Whoever was sent there and loses the line before
    /// hearing of it is told again.
    /// </summary>
    public (uint Map, long Until, (int Reason, int Portal)? Order) Ticket { get; set; }

    /// <summary>A war is over for it: the side it was on. Whoever loses the line just then comes back to where they stood.</summary>
    public byte? FoughtFor { get; set; }

    /// <summary>How a war or a boss ended for it. Whoever loses the line just then reads it when they are back, before they go home.</summary>
    public CNetMsg? Result { get; private set; }

    /// <summary>The skill that has turned it into something else; 0 while it is itself.</summary>
    public uint Form { get; set; }

    /// <summary>Its weapon glows, as the player wished.</summary>
    public bool Glows { get; set; }

    /// <summary>Seconds since its connection was lost; null while it has one.</summary>
    public double? Lost { get; set; }

    /// <summary>Is again on the map where its line was lost, and its client still knows the place.</summary>
    public bool IsBack { get; set; }

    public override int Defence => Ability.m_nDefence_Power;
    public override int Accuracy => Ability.m_nAccuracy;
    public override float Force => 1 + Ability.m_nAttack_Damage_Rate / Abilities.Percent;
    public override float Reduction => Ability.m_nReduce_DMG / Abilities.Percent;
    public override float Speed => Zone.Time < Leap.Until ? Leap.Speed : PlainSpeed;
    protected override float PlainSpeed => Ability.m_fRun_Speed_Rate;

    /// <summary>A line of the written character that it began as; empty when there is none.</summary>
    public string Written(string line) => _data.Written(Character, line);

    public void Send(CNetMsg msg) => Session.Send(msg);

    public void TellResult(CNetMsg result)
    {
        Result = result;
        Send(result);
    }

    /// <summary>It has gone on to somewhere else.</summary>
    public void ForgetEnd() => (Ticket, FoughtFor, Result) = (Ticket with { Order = null }, null, null);

    public void OpenWay(uint map, (int Reason, int Portal)? order = null) => Ticket = (map, ServerClock.Now + TicketTime, order);

    public void Stand(Vector3 at)
    {
        Way.Stop();
        Believe(at);
    }

    /// <summary>It is there, and may be on its way.</summary>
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

    /// <param name="health">Before effects that make healing better, whatever it comes from.</param>
    public void Restore(int health, int mana)
    {
        int was = Health + Mana;
        health += (int)MathF.Round(health * Ability.m_nRecovery_HP_Rate / Abilities.Percent);
        (Health, Mana) = (Math.Min(MaxHealth, Health + health), Math.Min(Ability.m_nMax_MP, Mana + mana));
        if (Health + Mana != was)
        {
            TellHealth();
        }
    }

    public void TellHealth()
    {
        Zone.Tell(this, Answers.SC_PLAYER_HP_INFO_ACK(Id, Health, Mana));
    }

    /// <summary>Its values as they now are. Whoever comes to a map is told them once it stands there.</summary>
    public void Reckon()
    {
        Ability = Abilities.Of(Character, _data, Effects.WithPlace);
        (Level, MaxHealth) = (Character.Level, Ability.m_nMaxHP);
    }

    /// <summary>After a change of level, points, clothes or effects.</summary>
    public void Refresh()
    {
        int was = Health + Mana;
        Reckon();
        (Health, Mana) = (Math.Min(Health, MaxHealth), Math.Min(Mana, Ability.m_nMax_MP));
        Send(Answers.SC_PLAYER_MY_ABILITY_ACK(Ability));
        if (IsInField && Health + Mana != was)
        {
            TellHealth(); // lighter clothes hold less of it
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
            QuestRequests.Offer(this, tell: true);
            AttendanceRequests.TellAll(this); // some boards begin at a level
        }
    }

    /// <summary>Half a coin is a whole one every other time: small creatures would bring nothing more.</summary>
    private long Share(long amount, int share)
    {
        (long whole, long rest) = Math.DivRem(amount * share, (long)Abilities.Percent);
        return rest > 0 && Zone.Luck.Next((int)Abilities.Percent) < rest ? whole + 1 : whole;
    }

    public override void Fall(Fighter by)
    {
        const uint ByPlayer = 1; // a new entry among the fights is pointed out
        Way.Stop();
        CGameTable.SPlayerLevel level = _data.Level(Character.Class, Character.Level);
        bool costsNothing = WarMaps.Has(Zone) || (by is Hero && by != this)
            || Zone.Data.Maps[Zone.Map.Id].MapType is EMapType.MT_TOWER_OF_CHALLENGE
                or EMapType.MT_COLOSSEUM_DUNGEON or EMapType.MT_WORLDBOSS; // the tower takes the floor, the Raft the points, and in the pool all fall but one
        long lost = costsNothing ? 0 : Math.Max(0, Math.Min(level.Dead_Penalty_Exp, Character.Exp - level.Exp)); // never a level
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
            (death.nKillerPlayerUID, death.strKillerPlayerName, death.nKillerPlayerClass, death.byTeamIndex, death.nNonameNumber) =
                (foe.m_nPlayerUID, foe.m_strPlayerName, foe.m_bClass, foe.m_bTeamID, foe.m_nNonameNum);
            (death.nKillerPlayerGuildUID, death.nKillerPlayerGuildMark, death.strKillerGuildName) = (foe.m_nGuildUID, (uint)foe.m_sGuildMark, Zone.World.Guilds.Find(foe.m_nGuildUID)?.Name ?? "");
            death.eShowPlayerInfo = Zone.Data.Maps[Zone.Map.Id].MapType == EMapType.MT_WORLDBOSS ? CNetData.E_ShowPlayerInfo.e_Hide : CNetData.E_ShowPlayerInfo.e_Show; // nobody has a name there
        }
        Send(Answers.SC_PLAYER_DEAD_ACK(death));
        QuestRequests.Comfort(this, death.nKillerMonsterIndex);
    }

    /// <summary>On its feet again, as good as new.</summary>
    public void GetUp() => (Health, Mana) = (MaxHealth, Ability.m_nMax_MP);

    /// <summary>Amid whatever made it fall.</summary>
    public void GetUp(Vector3 at)
    {
        GetUp();
        Stand(at);
        _safeUntil = Zone.Time + LooksRoundFor;
    }

    private void TellLevel()
    {
        Zone.Tell(this, Answers.SC_PLAYER_LEVELUP_INFO_ACK(Id, Character.Level, Character.Exp, Character.Gold, Health, Mana, FreePoints, (short)Ability.m_nTotalSTR, (short)Ability.m_nTotalCON, (short)Ability.m_nTotalDEX, (short)Ability.m_nTotalINT, (short)Ability.m_nTotalWIZ));
    }

    /// <summary>Back to what is saved. Whoever signs out of a war or of a timed visit has left it.</summary>
    public void Keep()
    {
        Character.LoggedOff = ServerClock.Now;
        bool leaves = WarMaps.Has(Zone) || Zone.Data.Maps[Zone.Map.Id].MapType is EMapType.MT_COLOSSEUM_DUNGEON or EMapType.MT_TOWER_OF_CHALLENGE;
        (Character.Map, Character.X, Character.Z) = leaves ? (WarMaps.Home, 0, 0) : (Zone.Map.Id, Position.X, Position.Z);
        (Character.Health, Character.Mana, Character.Effects) = (Health, Mana, Effects.Lasting);
    }

    /// <summary>The whole record that the client plays with.</summary>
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
                set[place % CNetData.MAX_EQUIP_SOUL_STONE_SLOT] = new CNetData.EquipItem { m_item_index = stone.Index, m_item_uid = stone.Uid };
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
