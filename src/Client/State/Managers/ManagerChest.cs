using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Client.State;

/// <summary>The chests that matches have brought, and the queue in which they open.</summary>
public sealed class ManagerChest : ManagerBase<ManagerChest>
{
    public const int MAX_CHEST_NUM = 4;

    private const int MinutesOfStep = 45;
    private const int GoldOfStep = 46;

    private readonly PYXTimeCost _UnlockTime = new();
    private byte _UnlockSize;

    public sealed class Chest(byte chestType)
    {
        /// <summary>0 is an empty place.</summary>
        public byte ChestType { get; } = chestType;

        public bool isUnlock { get; set; }

        /// <summary>Seconds that a queued chest still needs.</summary>
        public int Time { get; set; }
    }

    public Chest[] ChestArray { get; } = NewPlaces();

    public List<Chest> UnlockList { get; } = [];

    /// <summary>A chest that has just been won; the match page shows it once.</summary>
    public byte NewChestType { get; set; }

    public override void OnGameDataLoad()
    {
    }

    public override void OnPlayerLogin()
    {
        NewPlaces().CopyTo(ChestArray, 0);
        UnlockList.Clear();
        NewChestType = 0;
        _UnlockSize = 0;
        _UnlockTime.End();
    }

    public override void OnPlayerLogout() => OnPlayerLogin();

    public int GetChestNum() => ChestArray.Count(static chest => chest.ChestType != 0);

    public int GetUnlockChestNum() => UnlockList.Count(static chest => chest.isUnlock);

    /// <summary>Seconds until the whole queue is done.</summary>
    public void SetTime(ulong time) => _UnlockTime.Start(time);

    public int GetTime() => _UnlockTime.IsTimeUp() ? 0 : (int)_UnlockTime.GetLifeSeconds();

    public void SetUnlockSize(byte size) => _UnlockSize = size;

    public byte GetUnlockSize() => _UnlockSize;

    public static int GetUnlockTime(byte chestType) => GameData.Instance.GetChestData(chestType)?.Time ?? 0;

    /// <summary>Spreads the one countdown over the queue, from the last chest to the first.</summary>
    public void UpdateChestTime()
    {
        var left = GetTime();
        for (var i = UnlockList.Count - 1; i >= 0; i--)
        {
            var chest = UnlockList[i];
            chest.Time = Math.Min(left, GetUnlockTime(chest.ChestType));
            chest.isUnlock = left == 0;
            left -= chest.Time;
        }
    }

    /// <summary>What opening a queued chest at once costs in gold.</summary>
    public int GetPrice(int idx) => (int)Math.Ceiling(UnlockList[idx].Time / (GameData.GetUseNumValue(MinutesOfStep, 0) * 60.0))
        * GameData.GetUseNumValue(GoldOfStep, 0);

    public int GetFirstChestTime() => UnlockList.Find(static chest => !chest.isUnlock)?.Time ?? 0;

    private static Chest[] NewPlaces() => [new(0), new(0), new(0), new(0)];
}
