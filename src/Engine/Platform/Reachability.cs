using System.Net.NetworkInformation;

namespace Tiv.Engine;

/// <summary>How this computer is connected to others.</summary>
public enum Reachability { None, LocalNetwork, Carrier }

/// <summary>The computer's network connection. Looking through all connections is slow, so it is done again only after one has changed.</summary>
public static class Network
{
    private static volatile bool s_changed = true;
    private static Reachability s_present;

    static Network() => NetworkChange.NetworkAddressChanged += static (_, _) => s_changed = true;

    public static Reachability Present
    {
        get
        {
            if (s_changed)
            {
                s_changed = false;
                s_present = Look();
            }
            return s_present;
        }
    }

    private static Reachability Look()
    {
        var best = Reachability.None;
        foreach (NetworkInterface way in NetworkInterface.GetAllNetworkInterfaces())
        {
            if (way.OperationalStatus == OperationalStatus.Up
                && way.NetworkInterfaceType is not (NetworkInterfaceType.Loopback or NetworkInterfaceType.Tunnel))
            {
                if (way.NetworkInterfaceType is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2)
                {
                    return Reachability.Carrier;
                }
                best = Reachability.LocalNetwork;
            }
        }
        return best;
    }
}
