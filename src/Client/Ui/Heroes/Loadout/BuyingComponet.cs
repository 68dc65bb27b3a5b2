using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>Two buttons with the prices of one thing, in money and in gold. The screen knows what is sold.</summary>
public sealed class BuyingComponet : Component
{
    public const int NotOffered = -1;

    public SceneObject _btnMoney = null!;
    public Label _lbMoney = null!;
    public SceneObject _btnGold = null!;
    public Label _lbGold = null!;
    public Vector3 _oldMoneyPos = new(-140, 0, 0);
    public Vector3 _oldGoldPos = new(140, 0, 0);

    public int MoneyPrice { get; set; }

    public int GoldPrice { get; set; }

    // For the screen to note: the bar itself goes by the prices
    public bool ShowMoneyPrice { get; set; }

    public bool ShowGoldPrice { get; set; }

    public void SetPrice(int money, int gold)
    {
        (MoneyPrice, GoldPrice) = (money, gold);
        UpdateInfo();
    }

    public void UpdateInfo() => (_lbMoney.Text, _lbGold.Text) = (TextOf(MoneyPrice), TextOf(GoldPrice));

    public void SetGoldPriceOnly(int gold) => SetPrice(NotOffered, gold);

    public void SetMoneyPriceOnly(int money) => SetPrice(money, NotOffered);

    public void SetActive(bool active)
    {
        UpdateBtnPos();
        Object.Active = active;
        if (active && Get<UiPanel>() is { } panel && !Object.Host!.Tweens.IsRunning(panel))
        {
            panel.Alpha = 0.1f;
            panel.FadeTo(1, 0.8f);
        }
    }

    /// <summary>A single digit would stick to its coin.</summary>
    private static string TextOf(int price) => (price < 10 ? "  " : "") + price.ToText();

    private void UpdateBtnPos()
    {
        (_btnMoney.Active, _btnGold.Active) = (MoneyPrice >= 0, GoldPrice >= 0);
        var middle = (_oldMoneyPos + _oldGoldPos) / 2;
        _btnMoney.LocalPosition = _btnGold.Active ? _oldMoneyPos : middle;
        _btnGold.LocalPosition = _btnMoney.Active ? _oldGoldPos : middle;
    }
}
