/*
 * Fills a row for a castle part in one of two ways, and both public Show methods end in the
 * private one that draws it. They also leave a repair action in _mend, which the single click
 * handler runs. That action goes through Ask, which checks the player's money and asks for
 * confirmation before the request is sent. The peace version leaves the button's text and state
 * alone, so its caller sets them with ShowButton.
 */
namespace Tiv;

/// <summary>A part of a castle: its health, and the price of its repair.</summary>
internal sealed class CastleObjectRow : CUIBase
{
    [Widget] private Picture m_imgIcon = null!;
    [Widget] private Node m_imgIconX = null!;
    [Widget] private Picture m_hpGaugeSlider = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Picture m_imgIconCost = null!;
    [Widget] private Label m_txtRecoveryValue = null!;
    [Widget] private UIButton m_BtnRecovery = null!;
    /// <summary>
    /// Replaced on each public Show, so a click acts on the part shown last. The empty default
    /// makes an early click harmless.
    /// </summary>
    private Action _mend = static () => { };

    /// <summary>Shows a part during a siege.</summary>
    public void Show(MendKind kind, SiegeWarEquipInfo thing, bool rests)
    {
        // The clamp keeps the count from going below zero: 3 allowed and 5 used gives 0, not -2.
        int left = Math.Max(0, kind.Most - thing.nRegenCount);
        Show(kind.Name, thing.nHp > 0 ? kind.Standing : kind.Broken, thing.nHp, thing.nMaxHp, kind.Coin, kind.Price);
        // The first reason that applies wins: full health, then no tries left, then the cooldown.
        ShowButton(CLocalization.Format("Text_Castle_Repair", left), Needs.That(thing.nHp < thing.nMaxHp, "ERR_SIEGE_OBJ_ALREADY_REGEN")
            ?? Needs.That(left > 0, "Need_Tries") ?? Needs.That(!rests, "ERR_SIEGE_OBJ_REGEN_COOLTIME"));
        _mend = () =>
        {
            // Checked on the click rather than while drawing, so the button stays active and the
            // player is told why.
            if (!CNetData.s_Instance.m_GuildMyData.m_bIsPaidUpkeepGold)
            {
                CNotice.Refuse(CLocalization.GetValue("Guild_Tax_UnPaid_Alarm"));
            }
            else
            {
                Ask(kind.Coin, kind.Price,
                    () => CNetHandler.s_Instance.cs_guild_siegewarfare_obj_regen_req(thing.nObjectType, thing.nBatchIndex));
            }
        };
    }

    /// <summary>Shows a part in times of peace.</summary>
    public void Show(string name, CSiegeNormalEquipInfo thing, int health)
    {
        CGameTable.CGuildWar rules = CGameTable.GuildWar;
        var coin = (EPropertType)rules.Siege_Normal_Door_Regen_Money_Type;
        int price = rules.Siege_Normal_Door_Regen_Money_Value;
        Show(name, health > 0 ? "UI_SiegeWar_Icon_Gate_ON" : "UI_SiegeWar_Icon_Gate_OFF", health, thing.nMaxHp, coin, price);
        _mend = () =>
            Ask(coin, price, () => CNetHandler.s_Instance.cs_zone_castle_normal_obj_regen_req(thing.nObjectType, thing.nBatchIndex));
    }

    public void ShowButton(string text, string? why)
    {
        m_BtnRecovery.Node.GetBelow<Label>()!.Text = text;
        CGameUtility.SetButtonActive(m_BtnRecovery, why);
    }

    protected override void OnCreate() => m_BtnRecovery.Clicked.Add(() => _mend());

    private void Show(string name, string picture, int health, int most, EPropertType coin, int price)
    {
        m_txtName.Text = name;
        m_imgIcon.Sprite = CSpriteAtlas.GetIconSprite(picture);
        m_imgIconX.ActiveSelf = health < 1;
        // The cast prevents integer division, which would give 0 for 50 of 100. A maximum of zero
        // leaves the gauge empty.
        m_hpGaugeSlider.Fill = most > 0 ? (float)health / most : 0;
        m_imgIconCost.Sprite = Propert.Icon(coin);
        m_txtRecoveryValue.Text = StringHelper.GroupSeparator(price);
    }

    private static void Ask(EPropertType coin, int price, Action send)
    {
        CNetData.CPropertyData mine = CNetData.s_Instance.m_PropertyData;
        // Any coin other than GOLD is compared with Dia.
        if ((coin == EPropertType.GOLD ? mine.Gold : mine.Dia) < price)
        {
            CMessageBox.Show(CLocalization.GetValue(coin == EPropertType.GOLD ? "Text_Buy_NotEnoughGold" : "Text_Buy_NotEnoughCash"),
                CMessageBox.EButtonType.OK);
            return;
        }
        CMessageBox.Show(CLocalization.GetValue("MSG_SiegeWar_Regen"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                send();
            }
        });
    }
}
