/*
 * Handles what players write in the chat and lets neighbours reply. Say reads a message, has
 * MaySpeak test the sender's recent pace, and picks the listeners by channel; a channel whose
 * condition isn't met drops the message without a reply. Answer then decides whether a neighbour
 * reacts, and schedules the line on that neighbour's zone. The dictionaries hold times on the
 * clock of Field.Time, in seconds, keyed by player or neighbour id. Call is the way in for other
 * code and skips the limits on players.
 */
using static Tiv.CUIChatting.EChatType;

namespace Tiv.LocalWorld.Game;

/// <summary>The chat. Messages also go to their sender, and neighbours answer.</summary>
internal sealed partial class ChatRequests(World world) : Requests(world)
{
    private const uint ChatWidth = 50;
    /// <summary>
    /// Seconds, measured against Field.Time. Crowded and Flood are the two windows in which
    /// messages are counted.
    /// </summary>
    private const double Crowded = 5, Flood = 10, AnswersAfter = 3.5, AnswersEvery = 5, ChatsEvery = 45, TalksFor = 60;

    /// <summary>More messages than the client itself allows, so players never reach this limit.</summary>
    private const int CrowdedLines = 11;
    /// <summary>
    /// The twentieth message within Flood seconds starts a block of BlockMinutes.
    /// </summary>
    private const int FloodLines = 20, BlockMinutes = 1;
    private const float Hears = 14; // as far as players see each other

    /// <summary>
    /// Times of each player's recent messages, oldest first. Messages held back for crowding are in
    /// here too, so they count towards a block.
    /// </summary>
    private readonly Dictionary<uint, Queue<double>> _spoken = [];
    /// <summary>
    /// Time at which a player's block ends. A missing entry reads as 0.
    /// </summary>
    private readonly Dictionary<uint, double> _silentUntil = [];
    /// <summary>
    /// Time from which a neighbour may answer again, not the time of the last answer. It is shared
    /// by all players and channels.
    /// </summary>
    private readonly Dictionary<uint, double> _answered = [];

    /// <summary>How often each answer was given. The next time, its next part is used.</summary>
    private readonly Dictionary<string[], int> _said = [];
    private readonly Dictionary<uint, (Neighbour Who, double Until)> _partners = [];

    private Field Field => World.Get<Field>();

    [Request(Protocol.CS_CHAT_NOTI)]
    private void Say(Hero hero, CNetMsg msg)
    {
        var channel = (CUIChatting.EChatType)msg.GetByte();
        string to = channel == CT_WHISPER ? msg.GetText(CNetData.MAX_PLAYER_NAME_SIZE) : "";
        string text = msg.GetText(ChatWidth);
        // MaySpeak has to come last because it records the message: an empty or broken one must
        // not count towards the limits.
        if (!msg.IsWhole() || text.Length == 0 || !hero.IsInField || !MaySpeak(hero))
        {
            return;
        }
        switch (channel)
        {
            case CT_WHISPER:
                Whisper(hero, to, text);
                break;
            case CT_PARTY when World.Get<PartyRequests>().Find(hero) is { } party:
                Talk(party.Heroes, party.Neighbours.FirstOrDefault());
                break;
            case CT_GUILD when hero.Guild is { } guild:
                Talk(World.Guilds.Heroes(guild), NeighbourOf(guild));
                break;
            // The answer comes from an allied guild rather than the player's own: the first one in
            // which a neighbour is found.
            case CT_UNIONCHAT when hero.Guild is { } own && World.Get<GuildChatRequests>().Room(own).ToArray() is { Length: > 0 } room:
                Talk(room.SelectMany(World.Guilds.Heroes),
                    room.Where(guild => guild != own).Select(NeighbourOf).FirstOrDefault(static ally => ally != null));
                break;
            // Only a guild's master and submasters reach the others in the zone who aren't
            // enemies. No neighbour is passed, so nobody answers.
            case CT_COMBAT
                when hero.Guild?.Find(hero.Id) is { Position: EGuildUserPosition.GUP_MASTER or EGuildUserPosition.GUP_SUBMASTER }:
                Talk(hero.Zone.Heroes.Where(other => !other.IsEnemyOf(hero)), null);
                break;
            case CT_MAPTYPE when hero.Zone.Rules.IsCrossWorld:
                Talk(hero.Zone.Heroes, Nearest(hero, float.MaxValue));
                break;
            // The listeners are the whole field, but the neighbour who may answer is looked for in
            // the player's own zone, at any distance.
            case CT_WORLD when hero.Level >= hero.Zone.Data.Config.ChattingUseWorldLevel:
                Talk(Field.Heroes, Nearest(hero, float.MaxValue));
                break;
            case CT_DEFAULT:
                hero.Zone.Tell(hero, Line(hero, channel, text));
                Neighbour? near = TalkingTo(hero) ?? Nearest(hero, Hears);
                // The answer spreads from where the neighbour stands, not from the player. The
                // callback runs only after Answer has ruled out null, which is why near! holds.
                Answer(near, hero, channel, text, line => near!.Zone.Tell(near, line));
                break;
        }

        // The listeners are gone through twice, now and when the answer is due. A deferred query
        // is evaluated anew then, so the answer can reach somewhat different players.
        void Talk(IEnumerable<Hero> listeners, Neighbour? neighbour)
        {
            Tell(listeners, Line(hero, channel, text));
            Answer(neighbour, hero, channel, text, line => Tell(listeners, line));
        }
    }

    [Request(Protocol.CS_CHAT_REPORT_REQ)]
    private void Report(Hero hero, int unused, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string unused2, short unused3,
        [Sent(ChatWidth)] string unused4, long unused5, short reason)
    {
        const int Reasons = 15;
        // Reasons 1 to 15 are accepted; 0 or 16 gets the error.
        Protocol.ErrorCode result = reason is > 0 and <= Reasons
            ? Protocol.ErrorCode.ERR_SUCCESS
            : Protocol.ErrorCode.ERR_EMPTY_CHAT_REPORT_TYPE;
        hero.Send(Answers.SC_CHAT_REPORT_ACK(result));
    }

    /// <summary>Whether a player may write. Too many messages in a short time aren't delivered, and even more block the chat for a while.</summary>
    private bool MaySpeak(Hero hero)
    {
        double now = Field.Time;
        // Messages during a block aren't recorded, so writing on doesn't prolong it.
        if (now < _silentUntil.GetValueOrDefault(hero.Id))
        {
            return false;
        }
        Queue<double> spoken = _spoken.GetOrCreateValue(hero.Id);
        // The times are in order, so it is enough to drop old ones from the front until one within
        // Flood seconds is found.
        while (spoken.TryPeek(out double first) && now - first > Flood)
        {
            spoken.Dequeue();
        }
        spoken.Enqueue(now);
        if (spoken.Count >= FloodLines)
        {
            // Without this, the messages from before the block could still count after a shorter
            // block and start the next one at once.
            spoken.Clear();
            _silentUntil[hero.Id] = now + BlockMinutes * 60;
            hero.Send(Answers.SC_CHAT_BLOCK_NOTI(BlockMinutes));
            return false;
        }
        // The current message is already counted. Ten within five seconds are delivered; the
        // eleventh is held back, yet stays in the queue.
        return spoken.Count(time => now - time <= Crowded) < CrowdedLines;
    }

    private void Whisper(Hero hero, string to, string text)
    {
        // Players come before neighbours, so a neighbour is looked up only if no present player
        // has the name. Upper and lower case don't matter.
        Hero? other = Field.Heroes.FirstOrDefault(other =>
            other.IsHere && other.Character.Name.Equals(to, StringComparison.OrdinalIgnoreCase));
        Neighbour? neighbour = other == null ? Field.Neighbour(to) : null;
        if (other == null && neighbour == null)
        {
            hero.Send(Answers.SC_CHAT_WHISPER_FAIL_NOTI(1, to));
            return;
        }
        // the player's own window shows the receiver's name
        hero.Send(Line(CT_WHISPER, hero.Character.Class, hero.Id, to, text, hero.Character.Face, hero.Character.Frame));
        other?.Send(Line(hero, CT_WHISPER, text));
        // The neighbour is null if a player was found, and Answer then does nothing. Otherwise the
        // reply goes to the sender alone.
        Answer(neighbour, hero, CT_WHISPER, text, hero.Send);
    }

    private Neighbour? NeighbourOf(Guild guild) =>
        guild.Members.Select(member => Field.Neighbour(member.Name)).FirstOrDefault(static member => member != null);
    /// <summary>
    /// Neighbours without lines are passed over, so a silent one nearby doesn't keep another from
    /// answering. Null if none is within reach.
    /// </summary>
    private static Neighbour? Nearest(Hero hero, float within) =>
        hero.Zone.Entities
            .OfType<Neighbour>()
            .Where(near => near.Row.Says.Length > 0 && near.DistanceTo(hero) <= within)
            .MinBy(hero.DistanceTo);

    /// <summary>The neighbour who last answered the player. Further messages are for them, even if another neighbour is closer.</summary>
    private Neighbour? TalkingTo(Hero hero)
    {
        // The distance doesn't matter here, but a partner in another zone no longer counts.
        bool isTalking = _partners.TryGetValue(hero.Id, out (Neighbour Who, double Until) partner)
            && Field.Time < partner.Until
            && partner.Who.Zone == hero.Zone;
        return isTalking ? partner.Who : null;
    }

    /// <summary>
    /// Lets a neighbour answer, in the game's language or in that of the message. The answer goes to everybody who read the
    /// message. Some messages make the neighbour do something instead.
    /// </summary>
    private void Answer(Neighbour? neighbour, Hero hero, CUIChatting.EChatType channel, string heard, Action<CNetMsg> tell)
    {
        // Hear comes before the test of the pause, so a neighbour can act on a message even while
        // they may not speak yet. If it returns true, no line follows and no pause begins.
        if (neighbour is not { Row.Says.Length: > 0 }
            || World.Get<PartyRequests>().Hear(neighbour, hero, heard)
            || Field.Time < _answered.GetValueOrDefault(neighbour.Id))
        {
            return;
        }
        _partners[hero.Id] = (neighbour, Field.Time + TalksFor);
        // The pause depends on the channel of this answer but holds for all. After a guild answer
        // at 100, the neighbour is silent until 145, for whispers too.
        _answered[neighbour.Id] = Field.Time + (channel == CT_WHISPER ? AnswersEvery : ChatsEvery);
        // The other set of lines is for neighbours who are in the player's own party.
        bool isAlong = neighbour.Row.Along.Length > 0 && World.Get<PartyRequests>().Find(hero)?.Find(neighbour.Id) != null;
        string[] says = isAlong ? neighbour.Row.Along : neighbour.Row.Says;
        // a Korean player may also write "hi", so the game's language counts, too
        bool inKorean = IsKorean(heard) || IsKorean(neighbour.Row.Name);
        // The last text is the Korean one and the first the other language; with a single text
        // both are the same. Its parts are separated by <@>.
        string[] words = (inKorean ? says[^1] : says[0]).Split("<@>");
        // Arrays are compared by reference as keys, so the count belongs to this very array,
        // whoever speaks it. With three parts, counts 1, 2, 3, 4 pick parts 0, 1, 2, 0.
        int said = _said[says] = _said.GetValueOrDefault(says) + 1;
        CNetMsg line = Line(channel, neighbour.Row.Class, neighbour.Id, neighbour.Row.Name, words[(said - 1) % words.Length]);
        neighbour.Zone.After(AnswersAfter, () => tell(line));
    }

    /// <summary>Lets a fighter of the world call something to the players of their side in a war.</summary>
    /// <param name="people">The fighters of all sides.</param>
    /// <param name="moment">Row in the table of calls.</param>
    public void Call(IEnumerable<Rival> people, int side, string moment)
    {
        // The first living fighter of the side who isn't hired speaks. If there is none, the call
        // is left out.
        if (people.FirstOrDefault(person => person.Team == side && person.IsAlive && !person.IsHired) is { } caller)
        {
            Tell(caller.Zone.Heroes.Where(hero => hero.Team == side),
                Line(CT_GUILD, caller.Class, caller.Id, caller.Name, World.Data!.Wars.Calls[moment]));
        }
    }

    /// <summary>
    /// The range covers whole Hangul syllables; one is enough. Single letters such as 'ㅋ' don't
    /// count.
    /// </summary>
    private static bool IsKorean(string text) => text.Any(static letter => letter is >= '가' and <= '힣');

    private static void Tell(IEnumerable<Hero> heroes, CNetMsg line)
    {
        foreach (Hero hero in heroes.Where(static hero => hero.IsHere))
        {
            hero.Send(line);
        }
    }

    private CNetMsg Line(Hero hero, CUIChatting.EChatType channel, string text) =>
        Line(channel, hero.Character.Class, hero.Id, hero.Character.Name, text, hero.Character.Face, hero.Character.Frame);

    private CNetMsg Line(CUIChatting.EChatType channel, byte playerClass,
        uint uid, string name, string text, int portrait = 0, int frame = 0)
    {
        // The id may be a player's or a neighbour's. Without a guild, mark and position are sent
        // as 0.
        Guild? guild = World.Guilds.Of(uid);
        int position = (int)(guild?.Find(uid)?.Position ?? 0);
        return Answers.SC_CHAT_NOTI((byte)channel, playerClass, (int)uid, name, text, ServerClock.Now,
            guild?.Mark ?? 0, position, portrait, frame);
    }
}
