namespace Runemarch.Client.Battle.Skills;

/// <summary>Why a skill can't be used now, as far as a player wants to know.</summary>
public enum SkillRefusal
{
    None,
    Cooldown,
    Mana,
    /// <summary>It would move its hero, who can't move.</summary>
    NoMove,
    NoSkill,
    WrongTurn,
    /// <summary>It would change nothing.</summary>
    NoNeed,
    /// <summary>It works on a weapon that its hero doesn't wear.</summary>
    NoWeapon,
    /// <summary>It would change a hero who stands too firmly for it, in every battle.</summary>
    Planted,
    Other,
}
