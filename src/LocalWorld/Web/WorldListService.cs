/*
 * Answers the web requests about worlds, characters and character names; the form's requestDiv
 * field says which one is meant. Answer checks the signature first and builds a reply only after
 * that. There is a single world, so the list of worlds and the list of characters both take its
 * number, name and address from the same constants and from Hosts. WebFaults can empty the list of
 * worlds or put a promised name into the reply about names.
 */
using System.Globalization;

namespace Tiv.LocalWorld.Web;

/// <summary>Sends the list of worlds, with the addresses of their servers.</summary>
internal sealed class WorldListService(WebOptions options, WebFaults faults)
{
    /// <summary>
    /// Goes into all three replies, so that they point to the same world.
    /// </summary>
    private const int Id = 1;
    private const string Name = "Bothways";

    public WebAnswer Answer(WebForm form)
    {
        string request = form["requestDiv"];
        // This comes before the switch, so an unknown request gets 403 if its signature is wrong
        // and 404 only if it is right.
        if (!form.IsSigned("sign", options.WorldListPrefix, request))
        {
            return WebAnswer.Status(403);
        }
        return request switch
        {
            "getWorldList" => WebAnswer.Json(new
            {
                version = "1",
                expireTime = 0,
                worldListData = new { WORLDLIST = faults.NoWorlds ? [] : Worlds() },
            }),
            "getMyCharList" =>
                WebAnswer.Json(new { ServerList = options.Characters(form["account_id"], form["account_pw"]).Select(Known) }),
            "getCharNameList" => WebAnswer.Json(new
            {
                Character = new
                {
                    result = faults.Promised == null ? 1 : 0,
                    characterName = faults.Promised ?? "",
                    characterClass = 2,
                    serverID = Id,
                },
            }),
            _ => WebAnswer.Status(404),
        };
    }

    private object Known(WebCharacter character) => new
    {
        serverId = Id,
        serverName = Name,
        serverStatus = 1,
        serverHost = Hosts(),
        charId = character.Id,
        charName = character.Name,
        charLevel = character.Level,
        charClass = character.Class,
    };

    /// <summary>
    /// The port is sent as text, written the same way under every culture.
    /// </summary>
    private object[] Hosts() =>
    [
        new
        {
            server_regno = 1,
            server_addr = options.GameAddress,
            server_port = options.GamePort.ToString(CultureInfo.InvariantCulture),
        },
    ];

    private object[] Worlds() =>
    [
        new
        {
            groupIdx = 1,
            groupName = "Local",
            groupServer = new[]
            {
                new
                {
                    serverId = Id,
                    serverName = Name,
                    serverLabel = 0,
                    serverStatus = 1,
                    newCreateUser = 1,
                    serverHost = Hosts(),
                },
            },
        },
    ];
}
