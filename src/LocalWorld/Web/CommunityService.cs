namespace Tiv.LocalWorld.Web;

/// <summary>The community's side of linked accounts: any code with letters in it belongs to somebody.</summary>
internal static class CommunityService
{
    public const string Path = "/community/";

    public const string HelpPath = "/help/";

    public static WebAnswer Home() => Page("Bothways", "Everybody is on the river. Come back at high tide.");
    public static WebAnswer Help() => Page("Help", "Stuck? Options, Account, Characters leads back to the lobby; nothing is lost on the way.");

    private static WebAnswer Page(string title, string words) => WebAnswer.Text($"<!doctype html><meta charset=utf-8><title>{title}</title><h1>{title}</h1><p>{words}", "text/html; charset=utf-8");

    public static WebAnswer Answer(WebForm form)
    {
        string code = form["fbox_id"];
        return code.Any(char.IsLetter)
            ? WebAnswer.Json(new { success = "1", code = "200", message = "", exists = "1", accountId = $"fb-{code}" })
            : WebAnswer.Json(new { success = "0", code = "404", message = "", exists = "0", accountId = "" });
    }
}
