using Tiv.Content;

// Builds the tables and says what they hold; run it after a change of the sources.
string content = args.FirstOrDefault() ?? ContentFolder.Find();
Dictionary<string, byte[]> files;
try
{
    files = TableBuilder.Build(content);
}
catch (SourceFault fault)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}
Scenes.Assets = new BuiltAssets(files);
Console.WriteLine($"{files.Count} files, {files.Values.Sum(static file => file.Length):N0} bytes, {TableCheck.ReadAll():N0} rows");
return 0;
