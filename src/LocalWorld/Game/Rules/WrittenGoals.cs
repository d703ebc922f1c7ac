/*
 * Fills a character's goals, lost items and attendance from one row of text, using the game's
 * tables for the amounts needed. Most properties are replaced as a whole, so a missing entry
 * leaves them empty or 0, but attendance boards are added to those already there.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Goals that a ready-made character has reached without collecting the reward, and things that it can recover.</summary>
internal static class WrittenGoals
{
    public static void Fill(Character character, Dictionary<string, string> row, GameData data, Func<Goods, Belonging> make)
    {
        IEnumerable<string> Each(string line) => WorldText.List(row.GetValueOrDefault(line, ""));
        IEnumerable<uint> Numbers(string line) => Each(line).Select(static number => (uint)WorldText.Number(number));

        // The count is set to what the table demands, which makes the goal reached. Listing a
        // number twice throws.
        character.Missions = Numbers("Missions").ToDictionary(static index => index,
            index => new DoneGoal { Count = data.Missions[index].ContentsCount, Period = GoalRequests.Period(data.Missions[index]) });
        character.Achievements = Numbers("Achievements")
            .ToDictionary(static index => index, index => new DoneGoal { Count = data.Achievements[index].TargetCount });
        character.EventMissions = Numbers("NoviceMissions")
            .ToDictionary(static index => index,
                index => new DoneGoal { Count = data.EventMissions.First(mission => mission.Index == index).Count });
        character.PassPoints = (int)WorldText.Number(row.GetValueOrDefault("PassPoints", ""));
        // The item is built by the caller's make, and the present time is noted as the moment of
        // its loss.
        character.Broken = [.. WorldText.Things(row.GetValueOrDefault("Lost", ""))
            .Select(goods => new Broken(make(goods), ServerClock.Now))];
        // "3 7" means attendance type 3 with 7 days in a row, the last one yesterday. The words
        // must be one space apart, because an empty word would be read as 0.
        foreach (int[] words in Each("Attendance")
            .Select(static board => board.Split(' ').Select(static word => (int)WorldText.Number(word)).ToArray()))
        {
            int group = data.Boards.Values.First(board => board.Attendance_Type == words[0]).Group_Index;
            character.Attendance[words[0]] = new Board
            {
                Type = words[0],
                Group = group,
                Days = words[1],
                InARow = words[1],
                LastDay = Purchases.Today - 1,
            };
        }
    }
}
