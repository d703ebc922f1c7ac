using System.Globalization;
using static Tiv.CNetData.CSiegeWarRecruitment.E_ApplyState;

namespace Tiv;

/// <summary>The rules for hiring helpers for a siege, without any user interface or network.</summary>
internal static class MercenaryRules
{
    public enum Offer
    {
        Apply, Cancel, Leave,
    }

    /// <summary>What the player can do: apply, withdraw the application, or leave the guild's service.</summary>
    public static Offer OfferOf(CNetData.CSiegeWarRecruitment.E_ApplyState state) => state switch
    {
        e_Request_Execute => Offer.Cancel,
        e_Request_Complete => Offer.Leave,
        _ => Offer.Apply,
    };

    /// <summary>Key of the text that says why the player can't apply; empty if they can.</summary>
    public static string Refusal(CNetData.CSiegeWarRecruitment.E_ApplyState state, bool levelReached) =>
        !levelReached ? "MRT_VAN_LEVEL" : state switch
        {
            e_Request_Ban or e_Request_Mercenary_Leave => "server_error_416",
            e_Request_Mercenary_Reject => "MRT_VAN_REJECT",
            e_Request_Mercenary_Already => "MRT_VAN_ALREADY_MERC",
            e_Request_Mercneary_Apply_Cancel => "MRT_VAN_ALREADY_CANCEL",
            e_Request_Ban_Cancel => "MRT_VAN_BANISHCANCEL",
            _ => "",
        };

    /// <summary>The highest possible price of the helpers: their pay for taking part, and the total including the reward for a victory.</summary>
    public static (long Joining, long All) Cost(int pay, int heads, int factor, int victory) =>
        ((long)pay * heads * factor, (long)pay * heads * factor + victory);

    /// <summary>The name under which a helper is shown: only their side and a number.</summary>
    /// <param name="format">The format of the number. It has three digits, except in the list of rewards.</param>
    public static string Name(int team, int number, string format = "000") =>
        $"{CNetHandler.AttackerName(team)}_{number.ToString(format, CultureInfo.InvariantCulture)}";
}
