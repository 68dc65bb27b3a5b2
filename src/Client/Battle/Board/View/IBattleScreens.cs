using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// What a battle tells its screens. No rule reads an answer, and every member does nothing by itself:
/// a battle that nobody watches runs the same.
/// </summary>
public interface IBattleScreens
{
    /// <summary>A floating text over the cells of a footprint.</summary>
    void AddText(MapVector cell, int volume, string text, Color color, UITextType type)
    {
    }

    /// <summary>A floating weapon icon over a footprint.</summary>
    void AddWeaponIcon(MapVector cell, int volume, int weaponID)
    {
    }

    /// <summary>A new hit-point bar, or none when nobody would see it.</summary>
    IHPHandler? RequestHP() => null;

    /// <summary>A large text that fades out.</summary>
    void SetBigTip(string content)
    {
    }

    /// <summary>The aimed skill's hint. Shown again only when it differs or is forced.</summary>
    void SetSkillTip(string content, bool forceShow)
    {
    }

    void AddNewChat(CharObject unit, string content, int emoteID)
    {
    }

    void CleanChat(CharObject unit)
    {
    }

    /// <summary>Coins fly from a place on the board to the unit's money.</summary>
    void PlayCoinFlyAnimation(CharObject unit, Vector3 worldPosition, int amount, int moneyBefore, int moneyAfter)
    {
    }

    /// <summary>Shows a message. A routine may wait until it is closed.</summary>
    IEnumerator Tell(string text, Func<bool>? isOutdated = null) => PyxCoroutine.Empty;

    /// <summary>Asks the player. The routine's result is true for a yes.</summary>
    IEnumerator Ask(string text) => PyxCoroutine.Empty;

    /// <summary>The same with words of its own on the buttons.</summary>
    IEnumerator Ask(string text, string yes, string no) => Ask(text);

    /// <summary>The step that the tutorial waited for has been done.</summary>
    void TutorialStepClear()
    {
    }
}

/// <summary>One unit's hit-point bar.</summary>
public interface IHPHandler
{
    void SetHP(int maxHP, int curHP, int shield);

    /// <summary>The number on the bar.</summary>
    void SetHp(int hp);

    void SetHPTeam(bool isMyTeam, bool isMe);

    void SetAnchor(SceneObject target, int volume);

    void SetActive(bool active);

    void Destroy();
}

public enum UITextType
{
    Normal = 0,
    Damage = 1,
    Skill = 2,
}

/// <summary>The screens of the battle that runs in this world; silent ones until somebody sets others.</summary>
public static class BattleScreens
{
    private static readonly WorldValue<IBattleScreens> instance = new(() => new Silent());

    public static IBattleScreens Instance
    {
        get => instance.Value;
        set => instance.Value = value;
    }

    private sealed class Silent : IBattleScreens;
}
