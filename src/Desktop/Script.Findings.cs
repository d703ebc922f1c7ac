using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Tiv.Engine;
using Tiv.LocalWorld.Game;

namespace Tiv.Desktop;

/// <summary>Checks rules that have to hold whatever a player does.</summary>
internal sealed partial class Script
{
    private const int ToldDeeds = 25;
    private const double LookEvery = 90;
    private const double LongestHalt = 30;
    private const float OtherSide = 2.4f; // in radians; chosen so that each try goes in another direction

    private static readonly EPropertType[] s_paidWith = [EPropertType.GOLD, EPropertType.DIA, EPropertType.HONOR_COIN,
        EPropertType.GUILD_COIN, EPropertType.MILEAGE, EPropertType.WORLD_COIN, EPropertType.SEASON_COIN, EPropertType.REDGEM];

    private readonly Queue<string> _deeds = [];
    private readonly HashSet<string> _findings = [];

    /// <summary>Why the player can't do anything at the moment, and since when.</summary>
    private (string Why, double Since) _halt = ("", 0);
    private Action? _watch;
    private int _seed;

    /// <summary>Until this time answers may be missing, because the connection was disturbed.</summary>
    private double _badLineUntil;

    private void BeginToWatch(int seed)
    {
        _seed = seed;
        _watch = _misfits.Look;
        _watch += WatchForHalts;
        EngineLog.Sink = (level, text) =>
        {
            if (level == LogLevel.Error
                || text.Contains("Local world:", StringComparison.Ordinal)
                || (text.Contains("Nobody answers", StringComparison.Ordinal) && Clock.RealNow > _badLineUntil))
            {
                Loop.Post(() => Find(text));
            }
        };
    }

    private void EndWatch()
    {
        _watch = null;
        EngineLog.Sink = null;
    }

    private void Note(string deed)
    {
        if (deed.Length > 0)
        {
            _deeds.Enqueue($"{Clock.RealNow:F1} {deed}");
            if (_deeds.Count > ToldDeeds)
            {
                _deeds.Dequeue();
            }
        }
    }

    /// <summary>Reports an error once, with the actions that led to it and a picture.</summary>
    private void Find(string what)
    {
        string kind = Numbers().Replace(what.Split('\n')[0].Split(" was ")[0], "#");
        if (!_findings.Add(kind))
        {
            return;
        }
        string picture = $"{Path.GetFileNameWithoutExtension(file)}-{_seed}-{_findings.Count}.png";
        DateTimeOffset began = GameTimer.Device.GetUtcNow().AddSeconds(0.5 - Clock.RealNow);
        Console.Error.WriteLine($"Found with seed {_seed} since {began:s}Z after {Clock.RealNow:F0} s, see {picture}: {what}\n"
            + $"  {string.Join("\n  ", _deeds)}");
        File.WriteAllBytes(picture, screen.Picture());
    }

    private void WatchForHalts()
    {
        if (Clock.Frame % 10 != 0)
        {
            return;
        }
        string why = CLoading.Background ? "the loading picture" : CLoading.Circle ? "the waiting circle"
            : CUIResources.HasInstance && CUIResources.s_Instance.FadeImage is { Node.Active: true, Color.A: > 0.9f } ? "a black picture"
            : Scenes.Roots.Any(static root => root.ActiveBelow<IPointer>().Any(static taker => taker.TakesTaps)) ? ""
            : "a screen with nothing to press";
        if (why != _halt.Why)
        {
            _halt = (why, Clock.RealNow);
        }
        else if (why.Length > 0 && Clock.RealNow - _halt.Since > LongestHalt * (Clock.RealNow < _badLineUntil ? 4 : 1))
        {
            Find($"Nothing but {why} for {LongestHalt} s");
        }
    }

    /// <summary>Closes all windows, compares the client's data with those of the local world, and tries to walk.</summary>
    private void LookAround()
    {
        if (!IsInWorld || !GoHome())
        {
            return;
        }
        HearAll();
        if (Differences() is { Length: > 0 } differences)
        {
            Pass(3); // something may still have been on its way
            differences = Differences();
            if (differences.Length > 0 && IsInWorld) // not while changing to another map
            {
                Find($"The world knows it better: {differences}");
            }
        }
        TryToWalk();

        string Differences() =>
            _services!.Find(CNetData.s_Instance.MyPlayerID) is { } hero ? Agreement.Differences(hero, CNetData.s_Instance) : "";
    }

    private static bool IsHome => !CMessageBox.isVisible && CUIManager.s_Instance.GetCurrentWindow == null
        && !CUIManager.s_Instance.IsVisible(UI_UID.SleepMode) && !CUIManager.s_Instance.IsVisible(UI_UID.ConditionalShopPopup);

    /// <summary>Closes all windows with the back key alone.</summary>
    private bool GoHome()
    {
        MendLine();
        Until(static () => !CLoading.Background && !CSceneLoadManager.s_blLoading);
        for (int tries = 0; tries < 3 * Ways && CUIManager.HasInstance && !IsHome; tries++)
        {
            Until(static () => !CLoading.Circle);
            Unlock();
            if (CUIManager.HasInstance
                && CUIManager.s_Instance.GetCurrentWindow is { } stays
                && (!stays.UseEscape || s_stay.Contains(stays.UID)))
            {
                stays.Close();
            }
            PressKey(nameof(Key.Escape));
            Pass(tries < Ways ? Moment : 1); // some windows stay open until an animation has ended
        }
        if (!CUIManager.HasInstance || CLoading.Background)
        {
            return false;
        }
        if (!IsHome)
        {
            Find($"{(CMessageBox.isVisible ? "A box" : CUIManager.s_Instance.GetCurrentWindow?.UID)} can't be left with the back key");
            return false;
        }
        return true;
    }

    /// <summary>Waits for late messages. On a slow connection that takes longer.</summary>
    private void HearAll() => Pass(Clock.RealNow < _badLineUntil ? 15 : 3);

    private void MendLine()
    {
        foreach (string word in (string[])["late 0", "loseat 0", "loseafter 0"])
        {
            _services?.Answers.Run(word);
        }
        _badLineUntil = Math.Min(_badLineUntil, Clock.RealNow + Consequences);
    }

    private static string? OverStick =>
        Shown("m_JoystickImage")?.Get<UIBox>() is { } stick ? UIPointers.TopAt(stick.ScreenMiddle)?.Path : null;

    private void TryToWalk()
    {
        for (int tries = 0; tries < 3 * Ways; tries++)
        {
            if (!IsInWorld
                || !CActorMyPlayer.HasInstance
                || !CActorMyPlayer.s_Instance.CanMove
                || !IsHome
                // results and the death window can only be left by their own buttons
                || OverStick?.StartsWith("MainUI/TopPopups", StringComparison.Ordinal) != false
                || Shown("DeathPopup") != null)
            {
                return;
            }
            Vector3 from = CActorMyPlayer.s_Instance.Node.Position;
            Push(1, tries * OtherSide); // several directions, because the character may stand in a corner
            if (!CActorMyPlayer.HasInstance || Vector3.Distance(from, CActorMyPlayer.s_Instance.Node.Position) > 0.3f)
            {
                return;
            }
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Find($"The character can't walk from {player.Node.Position} on map {CMapManager.s_Instance.MapID}"
            + $" with speed {player.MoveSpeed}; over the stick lies {OverStick}");
    }

    private static Dictionary<EPropertType, long> Money() =>
        s_paidWith.ToDictionary(static kind => kind, static kind => CNetData.s_Instance.m_PropertyData.GetProperty(kind));

    /// <summary>All texts on the screen. Separators are removed from numbers.</summary>
    private static string AllWords() => string.Join('|', Scenes.Roots.SelectMany(static root => root.ActiveBelow<Label>())
        .Select(static label => label.Text.Replace(",", "", StringComparison.Ordinal)));

    /// <summary>
    /// Checks that every price that was paid had been shown before. Skipped on a slow connection, on which payments are
    /// reported late.
    /// </summary>
    private void CheckPrice(Dictionary<EPropertType, long> before, string read)
    {
        if (Clock.RealNow < _badLineUntil)
        {
            return;
        }
        foreach ((EPropertType kind, long now) in Money())
        {
            long paid = before[kind] - now;
            if (paid > 0 && now > 0 && !read.Contains(paid.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal))
            {
                Find($"{paid} {kind} were paid, and no such price was shown");
            }
        }
    }

    /// <summary>Signs out and in again. Everything that the client knew has to be the same afterwards.</summary>
    private string? SignInAnew()
    {
        if (!IsInWorld || !GoHome())
        {
            return null;
        }
        HearAll();
        (uint player, int day) = (CNetData.s_Instance.MyPlayerID, Purchases.Today);
        ILookup<string, string> before = KnownWords();
        Note("sign in anew");
        CGameManager.s_Instance.BackToLogin();
        if (!Until(static () => !IsInWorld) || !Enter(""))
        {
            Find($"There is no way back into the world after a new sign-in: {AllWords()}");
            return "";
        }
        Pass(3);
        foreach (IGrouping<string, string> now in KnownWords()
            .Where(place =>
                (player, day) == (CNetData.s_Instance.MyPlayerID, Purchases.Today) && !Passing().IsMatch(place.Key + place.First())))
        {
            string[] was = [.. before[now.Key].Where(IsTold)];
            string[] told = [.. now.Where(IsTold)];
            string[] gone = [.. was.Except(told)];
            string[] come = [.. told.Except(was)];
            if (gone.Length + come.Length > 0 && was.Length > 0 && told.Length > 0)
            {
                Find($"{now.Key} was {string.Join(", ", gone)}, and is {string.Join(", ", come)} after a new sign-in");
            }
        }
        return "";
    }

    /// <summary>All data of the client by their names, without a fixed order. Data that only windows ask for may be missing on one side.</summary>
    private static ILookup<string, string> KnownWords() =>
        StateText.Of(Life.Character, CNetData.s_Instance)
            .Where(static line => !line.Key.EndsWith(".Count", StringComparison.Ordinal))
            .ToLookup(static line => Numbers().Replace(line.Key, "").Replace("k__BackingField", "", StringComparison.Ordinal),
                static line => line.Value);

    /// <summary>Whether a value has been received. Empty values may just not have been asked for yet.</summary>
    private static bool IsTold(string value) => value is not ("" or "0" or "-1" or "False" or "NONE");

    /// <summary>
    /// Data that aren't compared: they change by themselves, belong to the connection or to a list that was opened, are
    /// compared elsewhere, or are never read.
    /// </summary>
    [GeneratedRegex("m_MyPlayer|m_nExp|PetEquipInfo|WorldBoss|SiegeWar(Destroy)?State|m_PropertyData|m_Chat_|PostCount|Rank|ClassPower"
        + "|Time|ColosseumEnd|AlartCount|AttendCnt|GuildRace|GuildRaidState|GuildGold|AttendRecieve|Inven|ItemIndexList|CountLimit"
        + "|ListType|ListedRooms|macro|auction|ToldDots|HeardAlarms|TivPassPoint|StoreOffers|SeasonpassMission|UsableSecond"
        + "|GuildMember|GuildExp|Washing|_since|nStoreIndex|Event(Novice|Dice)Mission|[.](Told|Unused)|LastEnterFloor",
        RegexOptions.IgnoreCase)]
    private static partial Regex Passing();

    [GeneratedRegex(@"\d+")]
    private static partial Regex Numbers();
}
