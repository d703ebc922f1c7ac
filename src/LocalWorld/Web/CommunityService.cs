namespace Tiv.LocalWorld.Web;

/// <summary>The community's side of linked accounts: any code with letters in it belongs to somebody.</summary>
internal static class CommunityService
{
    public const string Path = "/community/";

    public static WebAnswer Home() => WebAnswer.Text("<!doctype html><meta charset=utf-8><title>Bothways</title><h1>Bothways</h1><p>Everybody is on the river. Come back at high tide.", "text/html; charset=utf-8");

    public static WebAnswer Answer(WebForm form)
    {
        string code = form["fbox_id"];
        return code.Any(char.IsLetter)
            ? WebAnswer.Json(new { success = "1", code = "200", message = "", exists = "1", accountId = $"fb-{code}" })
            : WebAnswer.Json(new { success = "0", code = "404", message = "", exists = "0", accountId = "" });
    }
}
