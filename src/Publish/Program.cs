/*
 * Makes the content, the Windows icon and the fonts once, then builds and packs the program for
 * each system in turn. Every round runs dotnet publish into a folder of its own, gathers that
 * folder, the content, the fonts and the licences in a Package, and writes the archive beside it.
 * A failed build ends everything with its exit code; archives that were finished before it stay.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;
using Tiv;
using Tiv.Content;
using Tiv.Publish;

// Makes a single file for each operating system that is named, or for this one: Publish [linux-x64] [win-x64] [osx-arm64]
string sources = ContentFolder.Find();
// The folder above the content; "src" and "artifacts" are expected there.
string root = Path.GetDirectoryName(sources)!;
string work = Directory.CreateDirectory(Path.Combine(root, "artifacts", "publish")).FullName;
string version = ProjectVersion.ProjectVersionToString();
Console.WriteLine("Making the content. The first time takes some minutes.");
string[] finished = ContentBuild.End(sources);
GameAssets.Open([sources, .. finished]);
File.WriteAllBytes(Path.Combine(work, "tiv.ico"), IconFile.ForWindows());
(string Name, byte[] File)[] fonts = PackedFonts.Cut(out string fontLicence);

foreach (string system in args.DefaultIfEmpty(RuntimeInformation.RuntimeIdentifier))
{
    string program = Path.Combine(work, system);
    // AddFolder packs whatever it finds, so files left from an earlier build would get into the
    // archive.
    if (Directory.Exists(program))
    {
        Directory.Delete(program, recursive: true);
    }
    Console.WriteLine($"Building the program for {system}.");
    // the path is relative to the project, because an apostrophe in a full one would end the build
    using Process build = Process.Start("dotnet", ["publish", Path.Combine(root, "src", "Desktop"), "-r", system,
        $"-p:PublishDir=../../artifacts/publish/{system}/", $"-p:FileVersion={version}", $"-p:InformationalVersion={version}",
        "-v:quiet", "-nologo"]);
    build.WaitForExit();
    if (build.ExitCode != 0)
    {
        return build.ExitCode;
    }
    string name = $"Tiv-{version}-{system}";
    bool mac = system.StartsWith("osx", StringComparison.Ordinal);
    // A macOS bundle keeps program and data in separate folders; elsewhere both share one.
    string binaries = mac ? "Tiv.app/Contents/MacOS/" : $"Tiv-{version}/";
    string data = mac ? "Tiv.app/Contents/Resources/" : binaries;

    Console.WriteLine("Packing it into one file.");
    var files = new Package();
    files.AddFolder(binaries, program);
    files.AddFolder(data + "content/", sources);
    // Only the last part of each folder's path is kept, below the name in ContentBuild.Finished.
    foreach (string folder in finished)
    {
        files.AddFolder($"{data}content/{ContentBuild.Finished}/{Path.GetFileName(folder)}/", folder);
    }
    // Adds nothing if the Noto fonts aren't installed; their licence is then empty too.
    Array.ForEach(fonts, font => files.Add($"{data}content/{font.Name}", font.File));
    // The build above restores the packages for this system, so the list has to be read after it
    // and before the next round.
    string restored = Path.Combine(root, "artifacts", "obj", "Desktop", "project.assets.json");
    files.Add(data + "LICENCES.txt", Encoding.UTF8.GetBytes(Licences.Gather(restored, system) + fontLicence));
    if (mac)
    {
        files.Add("Tiv.app/Contents/Info.plist", MacBundle.Describe(version));
        files.Add(data + "tiv.icns", IconFile.ForMac());
    }
    // The ending also decides which format Write uses.
    string file = Path.Combine(work, name + (system.StartsWith("linux", StringComparison.Ordinal) ? ".tar.gz" : ".zip"));
    files.Write(file);
    Console.WriteLine($"{file}: {new FileInfo(file).Length / 1_000_000} MB");
}
return 0;
