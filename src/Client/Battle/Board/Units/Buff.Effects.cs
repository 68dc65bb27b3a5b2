namespace Runemarch.Client.Battle.Board;

public sealed partial class Buff
{
    private readonly List<EffectObject> _effectList = [];

    public void SetEffectShow(bool show)
    {
        foreach (var effect in _effectList)
            effect.SetActive(show);
    }

    private void ShowEffects()
    {
        if (buffData is not { BuffEffect: > 0 } row || _effectList.Count > 0 || !BoardScene.IsShown)
            return;
        if (row.EffectPos == 0)
        {
            HangEffect(EffectPositionType.Default_2D);
        }
        else if (row.isGroundEffect)
        {
            Keep(EffectObject.PlayEffect(row.BuffEffect, owner.GetEffectHP(EffectPositionType.Root)?.Position ?? default, null));
        }
        else if (row.isHeadEffect)
        {
            HangEffect(EffectPositionType.Head_2D);
        }
        else
        {
            if (row.isWPLEffect)
                HangEffect(EffectPositionType.LeftHand_2D);
            if (row.isWPREffect)
                HangEffect(EffectPositionType.RightHand_2D);
        }
    }

    private void HangEffect(EffectPositionType place)
    {
        if (owner.GetEffectHP(place) is { } anchor)
            Keep(EffectObject.PlayEffect(buffData!.BuffEffect, default, anchor));
    }

    private void Keep(EffectObject? effect)
    {
        if (effect is not null)
            _effectList.Add(effect);
    }

    private void RemoveEffects()
    {
        foreach (var effect in _effectList)
            effect.Destroy();
        _effectList.Clear();
    }
}
