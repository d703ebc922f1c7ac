/*
 * Builds the report from top to bottom in one StringBuilder: the device and the options, then the
 * maps in order of their numbers with their areas, and last the fights if there were any. Write
 * only reads the run, and its local functions Line and WriteFights share its builder. Fps merges
 * the measurements of several areas, and Minutes turns seconds into text. Much of the rest comes
 * from static members such as App.Graphics, CNetData and the game tables, so these have to be
 * loaded before the call.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Tiv;

/// <summary>Writes a run's results as a text that people can read and compare. It names the player's character but not the account.</summary>
internal static class PerformanceReport
{
    public static string Write(PerformanceRun run, DateTime now, string totalTime)
    {
        var text = new StringBuilder();
        Line($"[Performance Check, {now:yyyy-MM-dd HH:mm:ss}]\n");
        Line($"DeviceName : {Environment.MachineName}");
        Line($"DeviceModel : {RuntimeInformation.OSDescription}, {RuntimeInformation.ProcessArchitecture}");
        Line($"DeviceType : {Environment.OSVersion.Platform}, {Environment.ProcessorCount}");
        Line($"G.DeviceName : {App.Graphics.Name}");
        Line($"G.DeviceVersion : {App.Graphics.Version}\n");
        Line($"Option.Texture = {COption.GraphicTexture}");
        Line($"Option.Shadow = {COption.GraphicShadow}");
        Line($"Option.Resolution = {COption.GraphicResolution}\n");
        Line($"Server = {ProjectSetting.ConnectServer}");
        Line($"MarketType = {ProjectSetting.MaketType}");
        Line($"AssetBundleType = {ProjectSetting.AssetBundleType}\n");
        Line($"MyPlayerID = {CActorMyPlayer.MyUID} ({CNetData.s_Instance.m_MyPlayer.m_strPlayerName})");
        Line($"PlayLevel = {run.BeginLevel}~{run.EndLevel}");
        Line($"TotalTime = {totalTime}");
        Line($"FPS = {Fps(run.Maps.Values.SelectMany(static zones => zones.Values))}\n");
        foreach ((uint map, Dictionary<string, CSaveData> zones) in run.Maps.OrderBy(static map => map.Key))
        {
            CGameTable.SMapData row = CGameTable.MapData.GetValue(map);
            // Rounds each area before adding, so that the map's time is the sum of the times shown
            // below it. Two areas of 30.4 s give 30 + 30 = 60 and 01'00", while their exact sum of
            // 60.8 would show 01'01".
            float time = zones.Values.Sum(static zone => MathF.Round(zone.m_fPlayTime));
            Line($"{map}. {row.Name} ({row.SceneName}) : PlayTime = {Minutes(time)}, FPS = {Fps(zones.Values)}");
            foreach (CSaveData zone in zones.Values)
            {
                // The zone name is a key for the table of names. Time spent outside a named area
                // is kept under an empty key, which isn't looked up.
                string name = zone.m_strZoneName.Length > 0 ? CGameTable.LocalName.GetValue(zone.m_strZoneName) : "elsewhere";
                string crowd = FormattableString.Invariant(
                    $"ActorCnt = {zone.Actors}, PlayerCnt = {zone.Players}, MonsterCnt = {zone.Monsters}, ");
                Line($"\t[{name}] PlayTime = {Minutes(zone.m_fPlayTime)}, FPS = {zone.Fps}, {crowd}");
            }
            Line($"");
        }
        // Items, experience and gold are written by WriteFights too, so they appear only if there
        // was a fight.
        if (run.Fights.Count > 0)
        {
            WriteFights();
        }
        return text.ToString();

        void WriteFights()
        {
            CBattleData.Attacks monsters = default;
            CBattleData.Attacks players = default;
            Line($"\n[BattleData , {run.Fights.Count}]\n");
            for (int i = 0; i < run.Fights.Count; i++)
            {
                CBattleData fight = run.Fights[i];
                Line($"{i}. {fight.MonsterName} {fight.MonsterIndex} DeadTime = {Minutes(fight.m_fDeadTime)}");
                Line($"\t Monster {fight.Monster}");
                Line($"\t Player {fight.Player}");
                // Attacks is a struct and the totals are local copies, so adding to them leaves
                // the fights of the run unchanged.
                monsters.Add(fight.Monster);
                players.Add(fight.Player);
            }
            Line($"\n[BattleData Total, {run.Fights.Count}]");
            Line($"\t Monster Total {monsters}");
            Line($"\t Player Total {players}\n");
            Line($"[BattleData UseItem, {run.Items.Count}]");
            foreach ((uint item, int count) in run.Items)
            {
                Line($"\t Item {item} Use {count}");
            }
            // The format groups by thousands and keeps a zero visible: 1234567 becomes 1,234,567
            // and 0 stays 0.
            Line($"\n[BattleData Get, TotleExp = {run.Exp:###,##0} TotleGold = {run.Gold:###,##0}]");
        }

        // Takes a FormattableString, as a plain string would already be formatted with the culture
        // of the device. A line that itself ends in \n leaves an empty line after it.
        void Line(FormattableString line) => text.Append(line.ToString(CultureInfo.InvariantCulture)).Append('\n');
    }

    /// <summary>
    /// Adds up sums and counts instead of averaging the averages, so areas weigh by their number of
    /// measurements. 10 measurements of 60 and 30 of 20 give 1200 / 40 = 30, not 40. Without areas
    /// the result is 0 (0~0).
    /// </summary>
    private static SReportData Fps(IEnumerable<CSaveData> zones)
    {
        SReportData all = default;
        foreach (CSaveData zone in zones)
        {
            all.Add(zone.Fps);
        }
        return all;
    }

    private static string Minutes(float seconds)
    {
        // Rounds before dividing, so that 59.7 becomes 01'00" and not 00'60". There are no hours:
        // 3700 s give 61'40".
        int whole = (int)MathF.Round(seconds, MidpointRounding.ToEven);
        return string.Create(CultureInfo.InvariantCulture, $"{whole / 60:00}'{whole % 60:00}\"");
    }
}
