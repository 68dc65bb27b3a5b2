using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>The way to the carousel for all pages. It outlives the carousel, and answers also while there is none.</summary>
public sealed class HeroScrollControler
{
    public HeroScroll? LinkHeroScroll;

    private bool _isLocked;

    /// <summary>The hero can't be changed now: a page has said so, or the player is ready in a room, whatever page that has led to.</summary>
    public bool isLockHero
    {
        get => _isLocked || IsReady;
        set => _isLocked = value;
    }

    /// <summary>The player waits in a room for the others, or for a match.</summary>
    public static bool IsReady => ManagerMatch.Instance is { isMapStateBattle: true, Self.isLock: true };

    private HeroScroll? Linked
    {
        get
        {
            if (!LinkHeroScroll.IsAlive())
                Log.Warn("LinkHeroScroll is null");
            return LinkHeroScroll.OrNull();
        }
    }

    public void EnableFree(bool enable) => Linked?.EnableFree(enable);

    public void SetHeroList(List<SingleHero>? list) => Linked?.SetHeroList(list);

    public void SetRank(int rank) => Linked?.SetRank(rank);

    public void SlideTo(int HeroID, Func<bool> condition) => Linked?.SlideTo(HeroID, condition);

    public void SlideTo(int HeroID, float showtime, bool isShowFullTime) => Linked?.SlideTo(HeroID, showtime, isShowFullTime);

    public int GetCurHeroID() => Linked?.GetCurHeroID() ?? 0;

    public int GetCurSkinIndex() => Linked?.GetCurSkinIndex() ?? 0;

    public bool IsSwipeing() => LinkHeroScroll.OrNull() is { Object.ActiveInHierarchy: true } carousel && carousel.IsSwipeing();
}
