using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Plays a person who taps everything several times, faster than anyone can read.</summary>
internal sealed partial class Script
{
    private static readonly EPropertType[] s_money =
    [
        EPropertType.GOLD, EPropertType.DIA, EPropertType.HONOR_COIN, EPropertType.GUILD_COIN,
        EPropertType.MILEAGE, EPropertType.WORLD_COIN, EPropertType.SEASON_COIN, EPropertType.REDGEM,
    ];

    private const int QuickTaps = 3;

    /// <summary>
    /// What can happen to a request: the connection breaks before it arrives or before it is answered, or the answer is
    /// lost, comes very late, or comes when the window that would show it has been closed.
    /// </summary>
    private static readonly string[] s_faults = ["loseat", "loseafter", "unheard", "late", "gone"];

    /// <summary>In seconds: longer than the client waits for an answer.</summary>
    private const int VeryLate = 15;

    /// <summary>In seconds: long enough to close a window before the answer comes.</summary>
    private const int Late = 3;

    /// <summary>How many message boxes have told the player something.</summary>
    private int _boxes;

    /// <summary>What happens to the next request for something; empty for nothing. If the request is sent again, it arrives.</summary>
    private string _fault = "";

    /// <summary>The number of the request to which that has happened.</summary>
    private int _spoiled;

    /// <summary>How many requests go well before that, for example the first ones of a series.</summary>
    private int _spared;

    /// <summary>Whether open windows have to be closed before the answer comes.</summary>
    private bool _leaves;

    /// <summary>
    /// Checks that further taps on the same place cost nothing that the first one didn't cost, and that the player is
    /// told what a lost or late answer has cost.
    /// </summary>
    private bool Hurry(string[] words)
    {
        string fault = s_faults.Contains(words.ElementAtOrDefault(1)) ? words[1] : "";
        CNetHandler.s_Instance.Boxed.Add(Count);
        CConnector.Sent.Add(Spoil);
        bool good = Hurry((int)Number(words[0]), words[(fault.Length > 0 ? 2 : 1)..], fault);
        CConnector.Sent.Remove(Spoil);
        CNetHandler.s_Instance.Boxed.Remove(Count);
        return good;

        void Count(ServerBox _) => _boxes++;
    }

    private void Spoil(int request)
    {
        if (_fault.Length > 0 && CNetHandler.s_Instance.FindDeal(request) != null && --_spared < 0)
        {
            _leaves = _fault == "gone";
            if (_fault != Heard)
            {
                _services?.Answers.Run(_leaves ? $"late {Late}" : $"{_fault} {(_fault == "late" ? VeryLate : request)}");
            }
            (_fault, _spoiled) = ("", request);
        }
    }

    private bool Hurry(int taps, string[] windows, string fault)
    {
        bool good = true;
        foreach (Door door in Doors(windows))
        {
            UI_UID uid = door.Window;
            Until(static () => !CSceneLoadManager.s_blLoading);
            if (!IsInWorld && !Enter(""))
            {
                return Complain($"There is no way back into the world before {door}.");
            }
            HashSet<string> tapped = [];
            int left = -1; // how many things had been tapped when the window was last left to start again
            for (int tap = 0; tap < taps && IsInWorld && (InFront().Any() || Look(door) != null); tap++)
            {
                if (CUIManager.s_Instance.GetCurrentWindow is { UseEscape: false } passing)
                {
                    passing.Close(); // the window opens and closes by itself
                }
                else if (InFront().Where(node => !tapped.Contains(node.Path)).Reverse()
                    // kinds that were tapped least come first, so that the buttons get their turn although the bag is full
                    .MinBy(node => tapped.Count(path => Kind(path) == Kind(node.Path))) is { } next)
                {
                    tapped.Add(next.Path);
                    good &= TapQuickly(next, fault);
                }
                else if (!CMessageBox.isVisible
                    && (CUIManager.s_Instance.GetCurrentWindow == null || CUIManager.s_Instance.GetCurrentWindow.UID == uid)
                    && left == tapped.Count)
                {
                    break;
                }
                else
                {
                    left = CMessageBox.isVisible ? left : tapped.Count;
                    PressKey(nameof(Key.Escape));
                }
            }
            _fault = ""; // requests from here on aren't caused by a tap
            Console.WriteLine($"{door}: {string.Join(", ", tapped.Select(static path => path[(path.LastIndexOf('/') + 1)..]))}");
            if (IsInWorld) // otherwise a tap has led out of the world
            {
                Leave(UI_UID.None);
                CUIManager.s_Instance.CloseWindow(uid); // some windows stay on top until their own button is pressed
            }
        }
        return good;
    }

    private bool TapQuickly(Node on, string fault)
    {
        (string path, string says) = (on.Path, Says(on));
        _place = on.Get<UIBox>()!.ScreenMiddle;
        string? first = null;
        for (int tap = 0; tap < QuickTaps; tap++)
        {
            Dictionary<long, long> before = Wealth();
            int boxes = _boxes;
            (_fault, _spared) = (fault, 0);
            PressThere(0);
            bool left = _leaves;
            if (left)
            {
                _leaves = false;
                Pass(Moment);
                CUIManager.s_Instance.CloseAllActivePopup();
            }
            Settle();
            MendLine();
            if (!IsInWorld || CSceneLoadManager.s_blLoading)
            {
                return true; // the tap leads out of the world or to another map
            }
            if (fault.Length == 0 && CNetHandler.s_Instance.Disconnected.Value)
            {
                return Complain($"Nobody answers what a tap on {path} has asked for.");
            }
            Pass(QuickPause);
            string loss = Loss(before, Wealth());
            if (fault.Length > 0 && loss.Length > 0 && boxes == _boxes)
            {
                return Complain($"{fault}: a tap on {path} has cost {loss}, and nobody says so.");
            }
            if (left)
            {
                return true; // there is something else at this place now
            }
            first ??= loss;
            if (loss.Length > 0 && loss != first)
            {
                Pass(Moment);
                Settle();
                loss = Loss(before, Wealth()); // compared again, because the bag is empty for a moment while it is being updated
            }
            string heard = TapLog.Lines.FirstOrDefault() ?? "";
            if (first.Length == 0
                && (!heard.Contains(": taken", StringComparison.Ordinal)
                    || (heard.StartsWith($"{path}:", StringComparison.Ordinal) && on != null && Says(on) == says)))
            {
                // only this button was pressed, and its text hasn't changed; some things take seconds to make and are paid for afterwards
                first = loss;
            }
            if (loss.Length > 0 && loss != first)
            {
                return Complain($"Tap {tap + 1} on {path} costs {loss}, the first one {(first.Length > 0 ? first : "nothing")}.");
            }
        }
        return true;
    }

    private static string Says(Node button) => string.Join('|', button.ActiveBelow<Label>().Select(static label => label.Text));

    /// <summary>Waits until no answer is awaited any more, also not for requests that follow in the next frame.</summary>
    private void Settle()
    {
        for (int quiet = 0; quiet < 2 && CNetHandler.HasInstance; quiet++)
        {
            Until(static () => CNetHandler.s_Instance is { IsAwaiting: false, IsUnsettled: false });
            Frame();
        }
    }

    /// <summary>Everything in the window on top that takes taps.</summary>
    private static IEnumerable<Node> InFront()
    {
        Node? window =
            GameState.GameQuitting ? null
            : CMessageBox.isVisible ? CUIResources.s_Instance.Node
            : CUIManager.s_Instance.GetCurrentWindow.Alive()?.Node;
        return (window?.ActiveBelow<IPointer>() ?? [])
            .Where(static taker => taker.TakesTaps)
            .Select(static taker => ((Component)taker).Node)
            .Where(static node => node.Name != CloseButton && !EndsGame(node) && IsOnTop(node, node.Get<UIBox>()!.ScreenMiddle));
    }

    /// <summary>What the character owns: the amount of each kind of money and the number of each thing.</summary>
    private static Dictionary<long, long> Wealth()
    {
        Dictionary<long, long> all = s_money.ToDictionary(static kind => -(long)kind,
            static kind => CNetData.s_Instance.m_PropertyData.GetProperty(kind));
        foreach (CNetData.CItemData item in CNetData.s_Instance.m_dicInvenItem.Values
            // the character drinks these potions by itself whenever better equipment has raised its health
            .Where(static item => item.m_item_index != COption.HpPotionAutoUseIndex))
        {
            all[item.m_item_index] = all.GetValueOrDefault(item.m_item_index) + item.m_cCnt;
        }
        return all;
    }

    private static string Loss(Dictionary<long, long> before, Dictionary<long, long> after)
    {
        string NameOf(long kind) =>
            kind < 0 ? $"{(EPropertType)(-kind)}" : $"{CGameTable.ItemData.GetValue((uint)kind)?.Name}";
        return string.Join(", ", before
            .Where(had => after.GetValueOrDefault(had.Key) < had.Value)
            .Select(had => $"{had.Value - after.GetValueOrDefault(had.Key)} × {NameOf(had.Key)}"));
    }
}
