using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Shop;
using Runemarch.Engine;
using static Runemarch.Client.Data.FunctionStateManager;

namespace Runemarch.Client.Ui.Lobby;

// The top banner: who the player is, and what they have.
public sealed partial class PanelFrame
{
    private const float RollTime = 1;

    private static readonly Color unlit = new(0.3f, 0.3f, 0.3f);

    public Label lbPlayerName = null!;
    public QQVip? gpQQVip;

    /// <summary>Money, and gold.</summary>
    public Label lbGold = null!;
    public Label lbDiamond = null!;

    public Label lbLv = null!;
    public Sprite spExp = null!;
    public Label lbEnergy = null!;
    public UIEnergyWater uiEnergyWater = null!;
    public Widget uiEnergyFullGlow = null!;
    public aGroupSymbol[] fxSymbol = [];
    public Sprite spVipIcon = null!;
    public SceneObject BtnVip = null!;
    public Label lbVipDay = null!;
    public PanelDailyBonus.aGroupVIPInfo[] gpVipInfo = [];
    public SceneObject fxVipLvUp = null!;
    public Sprite spVipLvUpIconBefore = null!;
    public Sprite spVipLvUpIconAfter = null!;
    public Sprite[] spPings = [];
    public SceneObject spPingX = null!;
    public SceneObject spPing = null!;
    public SceneObject btnShopCash = null!;
    public SceneObject btnPlayerInfo = null!;
    public SceneObject btnPlayerName = null!;
    public SceneObject btnConfig = null!;
    public SceneObject btnPopEnergy = null!;
    public SceneObject btnShowExp = null!;

    private int _displayDiamond;
    private int _displayMoney;
    private (int Energy, int Most, PlayerGlobal.MinAndSec Next) lastEnergy = (-1, -1, new(-1, -1));
    private int _energyDiff = int.MinValue;
    private float lastPingPercent = 1;

    public int displayDiamond
    {
        get => _displayDiamond;
        private set => lbDiamond.Text = (_displayDiamond = value).ToText();
    }

    private int displayMoney
    {
        get => _displayMoney;
        set => lbGold.Text = (_displayMoney = value).ToText();
    }

    /// <summary>Rolls the gold that is shown to a value.</summary>
    public void UpdateDiamond(int value) => Roll(lbDiamond, () => displayDiamond, shown => displayDiamond = shown, value);

    /// <summary>Opens the settings, or leaves them.</summary>
    internal static void ToggleConfig()
    {
        if (Panels.PanelIsActive("Panel_config"))
            LobbyWays.Back();
        else
            LobbyWays.Open("config");
    }

    private static void Roll(Label label, Func<int> get, Action<int> set, int to)
    {
        Tweens.Stop(label);
        Tweens.Value(label, get, set, to, RollTime);
    }

    private static void OnShowDailyBonus()
    {
        const int vipBonus = 5;
        if (LobbyWays.Passes(FUNCTION_TYPE_DAILY_DONUS) && ManagerDailyBonus.Instance.GetDailyBouns(vipBonus)?.isDone() == false)
            LobbyWays.Open("dailybonus", vipBonus);
    }

    private static void onPlayerInfo(SceneObject btn)
    {
        if (LobbyWays.Passes(FUNCTION_TYPE_PLAYERINFO))
            Enter(eFrameMode.None, "playerinfo");
    }

    private static void onConfig(SceneObject btn)
    {
        panelFrameMode = eFrameMode.None;
        ToggleConfig();
    }

    private static IEnumerator coPopExp(SceneObject btn)
    {
        yield return SceneGlobal.RequestMsgbox_Exp();
    }

    private static void ShowVipIcon(Sprite sprite, int level) => SetUIIcon(sprite, IconDefineGameData.ICON_DEF_VIP_RANK, level + 1);

    private void BindTopBanner()
    {
        UIEvent(btnShopCash).onClick = static _ => SceneGlobal.Show_Cash();
        UIEvent(btnPlayerInfo).onClick = onPlayerInfo;
        UIEvent(btnPlayerName).onClick = onConfig;
        UIEvent(btnConfig).onClick = onConfig;
        UIEvent(btnPopEnergy).onClick = static _ => LobbyWays.OpenBehindGate(FUNCTION_TYPE_LOTTERY, "lottery");
        UIEvent(btnShowExp).runClick = coPopExp;
        UIEvent(BtnVip).onClick = static _ => OnShowDailyBonus();
    }

    private void UpdatePlayerInfo()
    {
        UpdateName();
        if (Player.isUpdateMoney)
        {
            UpdateDiamond(ManagerPayStore.Instance.nTotalPoint);
            Roll(lbGold, () => displayMoney, shown => displayMoney = shown, Player.Money);
        }
        UpdateExp();
        UpdateEnergy();
        UpdateRankSymbol();
    }

    /// <summary>The name makes room for the marks of the game hall.</summary>
    private void UpdateName()
    {
        var hall = ManagerQQGame.Instance;
        var (isYear, isSuper, level) = (hall.IsYearVip, hall.IsSuperVip, hall.BlueVipLevel);
        lbPlayerName.Text = Player.Name;
        gpQQVip?.SetInfo(isYear, isSuper, level);
        var marks = gpQQVip is null ? 0 : (isYear ? 32 : 0) + (level >= 1 ? 39 : 0);
        lbPlayerName.Object.Put(14 + marks / 2, -34);
    }

    /// <summary>The bar runs forward only: after a new level it begins anew.</summary>
    private void UpdateExp()
    {
        lbLv.Text = Player.level.ToText();
        var share = Player.GetExpPercent();
        Tweens.Stop(spExp);
        if (share <= spExp.fillAmount)
            spExp.fillAmount = share;
        else
            spExp.FillTo(share, RollTime);
    }

    private void UpdateEnergy()
    {
        var now = (Player.Energy, Player.MaxEnergy, Player.GetAddEnergyTime());
        if (now == lastEnergy)
            return;
        var (energy, most, next) = lastEnergy = now;
        lbEnergy.Text = energy < most ? $"{energy}/{most}\n{next}" : $"{energy}/{most}";
        if (most < 1 || most - energy == _energyDiff)
            return;
        _energyDiff = most - energy;
        uiEnergyWater.SetValue((float)energy / most);
        uiEnergyFullGlow.Enabled = energy >= most;
    }

    private void UpdateRankSymbol()
    {
        var isOpen = Features.CheckFunctionState(FUNCTION_TYPE_PLAYERINFO);
        for (var grade = 0; grade < fxSymbol.Length; grade++)
        {
            var symbol = fxSymbol[grade];
            symbol.spRank.Color = isOpen ? Color.White : Color.Gray;
            symbol.spRankLight.Object.Active = symbol.texRankfx.Object.Active = isOpen;
            symbol.spRank.Object.Active = grade == Player.Rank_Grade;
        }
    }

    private void UpdateVIPInfo()
    {
        var level = Features.VipLevel;
        SetButtonText(BtnVip, GetVipName(level));
        lbVipDay.Object.Active = false;
        ShowVipIcon(spVipIcon, level);
        // Where the banner is away, such as over the calendar, the page itself shows the rise.
        if (bannerTopActive && ClientPrefs.LastVipLevel != level)
        {
            if (ClientPrefs.LastVipLevel >= 0 && !fxVipLvUp.Active)
                PlayVipLevelUp(level);
            ClientPrefs.LastVipLevel = level;
        }
        UpdateVipPage(level);
    }

    private void PlayVipLevelUp(int level)
    {
        ShowVipIcon(spVipIcon, level - 1);
        ShowVipIcon(spVipLvUpIconBefore, level - 1);
        ShowVipIcon(spVipLvUpIconAfter, level);
        CoroutineWorker.AddParalleledTask(TweenForCoroutine.WaitAndDo(1, () =>
        {
            fxVipLvUp.Active = true;
            ShowVipIcon(spVipIcon, level);
        }));
    }

    /// <summary>The player's VIP level beside the next one; without any, the first two.</summary>
    private void UpdateVipPage(int level)
    {
        var (now, next, shown) = (gpVipInfo[0], gpVipInfo[1], Math.Max(1, level));
        next.gpSelf.Active = level != VipLevels.Highest;
        now.Show(shown, isReached: level > 0);
        if (shown < VipLevels.Highest)
            next.Show(shown + 1, isReached: false);
        if (now.lbVIPComment.Length != next.lbVIPComment.Length)
            Log.Error("VIP now and next group lenth is not match.\n Now: {0}, Next: {1}.", now.lbVIPComment.Length, next.lbVIPComment.Length);
    }

    private void UpdatePing()
    {
        const float slowest = 3000;
        const float weak = 0.3f;
        var ping = SceneGlobal.lastPingTime;
        spPingX.Active = ping < 0;
        if (ping >= 0)
        {
            lastPingPercent = 1 - Math.Min(ping, slowest) / slowest;
            for (var i = 0; i < spPings.Length; i++)
                spPings[i].Color = i <= MathF.Round(lastPingPercent * spPings.Length) ? Color.White : unlit;
        }
        if (isPingReady)
            spPing.Active = lastPingPercent < weak && ping >= 0;
    }

    [SavedRecord]
    public sealed class aGroupSymbol
    {
        public Sprite spRank = null!;
        public Sprite spRankLight = null!;
        public Widget texRankfx = null!;
    }
}
