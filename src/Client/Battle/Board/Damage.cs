namespace Runemarch.Client.Battle.Board;

/// <summary>A hit as the events of a battle see it. A listener that is told before the hit lands may lower its value.</summary>
public sealed class Damage(AttackType type, int val, int id)
{
    public AttackType attackType { get; set; } = type;

    public int damageVal { get; set; } = val;

    public int skillID { get; set; } = id;
}
