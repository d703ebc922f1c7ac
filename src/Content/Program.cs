using Tiv.Content;

// Builds the tables, reads the lists for the local world and reports all errors. Run it after changing the sources.
string content = args.FirstOrDefault() ?? ContentFolder.Find();
try
{
    Dictionary<string, byte[]> files = TableBuilder.Build(content);
    Scenes.Assets = new BuiltAssets(files);
    int rows = TableCheck.ReadAll();
    WorldCheck.ReadAll(content);
    WorldCheck.CompareSigns(content);
    Console.WriteLine($"{files.Count} files, {files.Values.Sum(static file => file.Length):N0} bytes, {rows:N0} rows");
    return 0;
}
catch (SourceFault fault)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}
