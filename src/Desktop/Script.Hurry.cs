using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Somebody who taps everything several times, faster than anybody reads.</summary>
internal sealed partial class Script
{
    private static readonly EPropertType[] s_money =
        [EPropertType.GOLD, EPropertType.DIA, EPropertType.HONOR_COIN, EPropertType.GUILD_COIN, EPropertType.MILEAGE, EPropertType.WORLD_COIN, EPropertType.SEASON_COIN, EPropertType.REDGEM];

    private const int QuickTaps = 3;

    /// <summary>
    /// What can happen to a request for something: its line breaks before it arrives or before it is answered,
    /// its answer is lost, comes very late, or once the window that would show it has gone.
    /// </summary>
    private static readonly string[] s_faults = ["loseat", "loseafter", "unheard", "late", "gone"];

    /// <summary>Longer than anybody waits.</summary>
    private const int VeryLate = 15;

    /// <summary>Long enough for a window to close before an answer.</summary>
    private const int Late = 3;

    /// <summary>What the player was told in boxes.</summary>
    private int _boxes;

    /// <summary>Happens to the next deal, or nothing. What is sent again after it arrives.</summary>
    private string _fault = "";

    /// <summary>So many deals go well before that, such as the first ones of several in turn.</summary>
    private int _spared;

    /// <summary>What was open closes before the answer comes.</summary>
    private bool _leaves;

    /// <summary>False when a second tap cost something that the first one in the same place didn't cost, or when nobody said what a tap has cost.</summary>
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
            _services?.Answers.Run(_leaves ? $"late {Late}" : $"{_fault} {(_fault == "late" ? VeryLate : request)}");
            _fault = "";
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
            int left = -1; // so many were tapped when the window was last left for its beginning
            for (int tap = 0; tap < taps && IsInWorld && (InFront().Any() || Look(door) != null); tap++)
            {
                if (CUIManager.s_Instance.GetCurrentWindow is { UseEscape: false } passing)
                {
                    passing.Close(); // it comes and goes by itself
                }
                else if (InFront().Where(node => !tapped.Contains(node.Path)).Reverse()
                    .MinBy(node => tapped.Count(path => Kind(path) == Kind(node.Path))) is { } next) // a full bag leaves time for its buttons
                {
                    tapped.Add(next.Path);
                    good &= TapQuickly(next, fault);
                }
                else if (!CMessageBox.isVisible && (CUIManager.s_Instance.GetCurrentWindow == null || CUIManager.s_Instance.GetCurrentWindow.UID == uid) && left == tapped.Count)
                {
                    break;
                }
                else
                {
                    left = CMessageBox.isVisible ? left : tapped.Count;
                    PressKey(nameof(Key.Escape));
                }
            }
            _fault = ""; // no tap has asked for what comes now
            Console.WriteLine($"{door}: {string.Join(", ", tapped.Select(static path => path[(path.LastIndexOf('/') + 1)..]))}");
            if (IsInWorld) // else a tap has led out of it
            {
                Leave(UI_UID.None);
                CUIManager.s_Instance.CloseWindow(uid); // some stay above everything until their own button is pressed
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
                return true; // on the way out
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
                return true; // something else lies there now
            }
            first ??= loss;
            if (loss.Length > 0 && loss != first)
            {
                Pass(Moment);
                Settle();
                loss = Loss(before, Wealth()); // a bag that is told anew is empty for a moment
            }
            string heard = TapLog.Lines.FirstOrDefault() ?? "";
            if (first.Length == 0 && (!heard.Contains(": taken", StringComparison.Ordinal) || (heard.StartsWith($"{path}:", StringComparison.Ordinal) && on != null && Says(on) == says)))
            {
                first = loss; // nothing else was pressed than what had been read: some things take seconds to make, and are paid for then
            }
            if (loss.Length > 0 && loss != first)
            {
                return Complain($"Tap {tap + 1} on {path} costs {loss}, the first one {(first.Length > 0 ? first : "nothing")}.");
            }
        }
        return true;
    }

    private static string Says(Node button) => string.Join('|', button.ActiveBelow<Label>().Select(static label => label.Text));

    /// <summary>Until nothing is awaited, also by who asks again in the next frame.</summary>
    private void Settle()
    {
        for (int quiet = 0; quiet < 2 && CNetHandler.HasInstance; quiet++)
        {
            Until(static () => CNetHandler.s_Instance is { IsAwaiting: false, IsUnsettled: false });
            Frame();
        }
    }

    /// <summary>What takes taps in the window on top.</summary>
    private static IEnumerable<Node> InFront()
    {
        Node? window = GameState.GameQuitting ? null : CMessageBox.isVisible ? CUIResources.s_Instance.Node : CUIManager.s_Instance.GetCurrentWindow.Alive()?.Node;
        return (window?.ActiveBelow<IPointer>() ?? []).Where(static taker => taker.TakesTaps).Select(static taker => ((Component)taker).Node)
            .Where(static node => node.Name != CloseButton && !EndsGame(node) && IsOnTop(node, node.Get<UIBox>()!.ScreenMiddle));
    }

    /// <summary>Money by its kind, things by their number.</summary>
    private static Dictionary<long, long> Wealth()
    {
        Dictionary<long, long> all = s_money.ToDictionary(static kind => -(long)kind, static kind => CNetData.s_Instance.m_PropertyData.GetProperty(kind));
        foreach (CNetData.CItemData item in CNetData.s_Instance.m_dicInvenItem.Values
            .Where(static item => item.m_item_index != COption.HpPotionAutoUseIndex)) // drunk whenever better gear has made more health
        {
            all[item.m_item_index] = all.GetValueOrDefault(item.m_item_index) + item.m_cCnt;
        }
        return all;
    }

    private static string Loss(Dictionary<long, long> before, Dictionary<long, long> after) =>
        string.Join(", ", before.Where(had => after.GetValueOrDefault(had.Key) < had.Value)
            .Select(had => $"{had.Value - after.GetValueOrDefault(had.Key)} × {(had.Key < 0 ? (EPropertType)(-had.Key) : CGameTable.ItemData.GetValue((uint)had.Key)?.Name)}"));
}
