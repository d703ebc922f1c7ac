/*
 * Reads running totals into a Costs snapshot, subtracts the snapshot kept in _last and prints the
 * differences. TellCosts then replaces _last, so each report covers the span since the previous
 * one. Bytes per frame count only the thread that calls it, while the megabytes cover all threads.
 */
using System.Globalization;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// Reports how much work the game has done since the last report. Processor time, bytes and counts are comparable even
/// on a busy machine.
/// </summary>
internal sealed partial class Script
{
    private Costs _last;

    private readonly record struct Costs(long Time, TimeSpan Work, long Bytes, int Frames, long FrameBytes, long Triangles)
    {
        public static Costs Now() =>
            new(Environment.TickCount64, Environment.CpuUsage.TotalTime, GC.GetTotalAllocatedBytes(), Clock.Frame,
                GC.GetAllocatedBytesForCurrentThread(), MeshBatches.Triangles);
    }

    private bool TellCosts(string what)
    {
        Costs now = Costs.Now();
        double seconds = (now.Time - _last.Time) / 1000.0, work = (now.Work - _last.Work).TotalSeconds;
        // At least 1, so two reports within the same frame don't divide by zero.
        int frames = Math.Max(1, now.Frames - _last.Frames);
        // The first report has an empty _last, and TickCount64 counts from the start of the
        // system, so a share of that time would mean nothing.
        string share = _last == default
            ? ""
            : string.Create(CultureInfo.InvariantCulture, $" in {seconds:0.0} s ({work / seconds:0.0%} of a core)");
        double megabytes = (now.Bytes - _last.Bytes) / 1e6;
        long bytesOfFrame = (now.FrameBytes - _last.FrameBytes) / frames;
        double millionTriangles = (now.Triangles - _last.Triangles) / frames / 1e6;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"""
            {what}
                {work:0.00} s of processor time{share}, {megabytes:0.0} MB allocated
                a frame: {work * 1000 / frames:0.0} ms of processor time, {bytesOfFrame} bytes, {millionTriangles:0.00} million triangles
                held: {GC.GetTotalMemory(forceFullCollection: true) / 1e6:0} MB managed, {Environment.WorkingSet / 1e6:0} MB resident
            """));
        _last = Costs.Now(); // without the garbage collection for this report
        return true;
    }
}
