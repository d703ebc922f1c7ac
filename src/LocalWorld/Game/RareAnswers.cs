/*
 * Turns a line of text into a test condition or an event in the running world. Run tries the
 * groups of commands in a fixed order: Switch, Spoil and Web, then the request subjects by their
 * Word, and finally Deed. The first three mostly store values in world.Faults or in the web
 * faults, which stay there until another command changes them. Subjects and deeds act on heroes
 * instead, inside an action given to world.Post. Because the first match wins, a subject whose
 * Word equals an earlier command would never be reached.
 */
using System.Globalization;
using Tiv.Content.Maps;
using Tiv.LocalWorld.Web;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Commands that cause rare answers and events, for tests. Some stay active until they are switched off: "attack 22" refuses
/// every attack with that code until "attack 0". Others happen once, to all players.
/// </summary>
internal sealed class RareAnswers(World world, WebFaults? web = null)
{
    /// <summary>
    /// Plain text that Run doesn't consult, so a command added to a switch below or to a subject
    /// must be added here by hand.
    /// </summary>
    public const string Help = "until they are 0: check, login, leaving, names, queue, zone, attack, revival, pickup, hangup, mute, "
        + "late SECONDS; "
        + "until nothing follows them: patch STATE, build NUMBER, signin RESULT, silent PATH, broken PATH, garbled PATH, "
        + "promised NAME, noworlds; "
        + "once: hit AMOUNT, fall, level, exp AMOUNT, gold AMOUNT, give ITEM [COUNT], drop ITEM, teleport X,Z, move MAP, "
        + "call CREATURE, home, quest QUEST, close, disconnect REASON; "
        + "cut ends every connection, loseat REQUEST the one on which that request comes next, before it is read, "
        + "loseafter REQUEST before it is answered, unheard REQUEST loses only the answer, "
        + "refuse REQUEST answers the next one with a no; "
        + "guild age DAYS, guild level LEVEL, guild fund GOLD, guild missions, guild banish; "
        + "raft open, raft end, raft wide STATE; castle war, castle close, castle take MAP; "
        + "siege start, siege next, siege fell PLACEMENT; yard fell; boss start, boss next; cousin start, cousin next; "
        + "domain start, domain next, domain outbid, domain late, domain fell BOAT; oar start, oar next, oar win; "
        + "bridges start, bridges next, bridges win; islets start, islets next; "
        + "room invite, room start, room quiet, room win, room end; raid win, raid end; race start, race end; night";

    /// <summary>Runs a command. False if it is unknown.</summary>
    public bool Run(string line)
    {
        string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // A blank line counts as handled, and the check keeps words[0] valid for everything below.
        if (words.Length == 0)
        {
            return true;
        }
        // Number gives 0 when no value follows, so "attack" alone switches the refusal off just
        // like "attack 0".
        if (Switch(words[0], Number(words, 1)) || Spoil(words) || Web(words[0], words.ElementAtOrDefault(1)))
        {
            return true;
        }
        Requests? subject = world.Subjects.Find(subject => subject.Word == words[0]);
        // A subject always yields a deed, so Run returns true for a known first word even if the
        // subject can't use the words after it. Only a null from Deed makes the command unknown.
        if ((subject == null ? Deed(words) : hero => subject.Happen(hero, words[1..])) is not { } deed)
        {
            return false;
        }
        world.Post(() =>
        {
            // The heroes are chosen inside the posted action, so it affects those present when it
            // runs, and nobody if the world is empty. A subject that happens once gets only the
            // first hero; otherwise its event would be repeated for each player.
            foreach (Hero hero in world.Get<Field>().Present.Take(subject is { HappensOnce: true } ? 1 : int.MaxValue))
            {
                deed(hero);
            }
        });
        return true;
    }

    /// <summary>
    /// Missing words, fractions and numbers too large for an int all give 0 instead of an error.
    /// </summary>
    private static int Number(string[] words, int at) =>
        at < words.Length && int.TryParse(words[at], CultureInfo.InvariantCulture, out int number) ? number : 0;

    /// <summary>
    /// Result codes are stored as given, while names, hangup and mute are only on or off, with any
    /// number except 0 meaning on. False tells Run to try the next group.
    /// </summary>
    private bool Switch(string name, int value)
    {
        switch (name)
        {
            case "check": world.Faults.CheckResult = value; return true;
            case "login": world.Faults.LoginResult = value; return true;
            case "names": world.Faults.NamesRefused = value != 0; return true;
            case "leaving": world.Faults.Leaving = value; return true;
            case "queue": world.Faults.Queue = value; return true;
            case "zone": world.Faults.ZoneResult = value; return true;
            case "attack": world.Faults.AttackResult = value; return true;
            case "revival": world.Faults.RevivalResult = value; return true;
            case "hangup": world.Faults.HangUp = value != 0; return true;
            case "mute": world.Faults.Silent = value != 0; return true;
            case "pickup": world.Faults.PickUpResult = value; return true;
            default: return false;
        }
    }

    /// <summary>Commands that break connections, also of clients that haven't entered the world.</summary>
    private bool Spoil(string[] words)
    {
        switch (words[0])
        {
            // Goes through world.Post because it works on the sessions themselves; the other cases
            // only set a value that is looked at later.
            case "cut": world.Post(() => world.Sessions.ForEach(static session => session.Lose())); return true;
            case "loseat": world.Faults.LoseAt = Number(words, 1); return true;
            case "refuse": world.Faults.Refuse = Number(words, 1); return true;
            case "loseafter": world.Faults.LoseAfter = Number(words, 1); return true;
            // Stores the number of the answer that belongs to the request, not the request's own
            // number as its neighbours do.
            case "unheard": world.Faults.Unheard = OpenRequests.AnswerTo(Number(words, 1)); return true;
            // Without a readable number this case doesn't match, so "late" alone is not a way to
            // switch the delay off; "late 0" is.
            case "late" when words.Length > 1 && double.TryParse(words[1], CultureInfo.InvariantCulture, out double seconds):
                // Converts seconds to whole world steps, after limiting them to between zero and
                // one hour. With a step of 0.1 seconds, "late 2.5" would give 25.
                world.Faults.Late = (int)Math.Round(Math.Clamp(seconds, 0, GameTimer.TIME_ONE_HOUR_SECOND) / World.Step);
                return true;
            default: return false;
        }
    }

    /// <summary>Commands for the web services, which clients ask before they connect.</summary>
    private bool Web(string name, string? value)
    {
        // Without web services these names aren't recognised here, and Run goes on to look for
        // them among the subjects and deeds.
        if (web == null)
        {
            return false;
        }
        // The word is stored as text, and null, when nothing follows the name, clears it. For
        // noworlds any word switches it on, even "0".
        switch (name)
        {
            case "patch": web.PatchState = value; return true;
            case "build": web.BuildVersion = value; return true;
            case "signin": web.SignInResult = value; return true;
            case "silent": web.Silent = value; return true;
            case "broken": web.Broken = value; return true;
            case "garbled": web.Garbled = value; return true;
            case "promised": web.Promised = value; return true;
            case "noworlds": web.NoWorlds = value != null; return true;
            default: return false;
        }
    }

    /// <summary>
    /// Only builds the action; Run executes it once for each hero present. Null means that the name
    /// is unknown or that a needed word is missing, as with "teleport" without a point.
    /// </summary>
    private Action<Hero>? Deed(string[] words)
    {
        // Parsed once and captured by the actions below, where it serves as amount, item, map,
        // creature, quest or reason, depending on the command.
        int first = Number(words, 1);
        return words[0] switch
        {
            "hit" => hero => hero.Zone.Hurt(hero, first),
            "home" => JourneyRequests.CallBack,
            "fall" => static hero => hero.Zone.Fell(hero),
            "level" => static hero =>
            {
                // Grants just the missing experience: if the next level needs 1000 and the hero
                // has 940, they earn 60.
                long next = hero.Zone.Data.Level(hero.Character.Class, hero.Level + 1).Exp;
                hero.Earn(next - hero.Character.Exp, 0, ExpMoneyAddType.ET_CHEAT_KEY);
            },
            "exp" => hero => hero.Earn(first, 0, ExpMoneyAddType.ET_CHEAT_KEY),
            "gold" => hero => hero.Earn(0, first, ExpMoneyAddType.ET_CHEAT_KEY),
            "give" => hero => hero.Bag.Give(new Goods((uint)first, Math.Max(1, Number(words, 2)))),
            "drop" => hero => hero.Zone.Lay(new Goods((uint)first), hero.Position, hero.Id),
            "teleport" when words.Length > 1 => hero => UseRequests.Teleport(hero, hero.Zone.Map.OnGround(MapShape.Point(words[1]))),
            "move" => hero => UseRequests.SendTo(hero, 0, (uint)first, 0),
            "call" => hero => hero.Zone.Call((uint)first, hero.Position),
            "quest" => hero => QuestRequests.Put(hero, (uint)first),
            "close" => static hero => hero.Session.Close(),
            "disconnect" => hero =>
            {
                hero.Send(Answers.SC_SVR_DISCONNECT_ACK((Protocol.ErrorCode)first));
            },
            _ => null,
        };
    }
}
