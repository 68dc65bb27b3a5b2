using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>How a unit looks, sounds and enters.</summary>
public partial class CharObject
{
    private const int PLAYER_BORDER = 10000;
    private const int LARGE_PLAYER_BORDER = 12003;

    /// <summary>Which of its row's sounds a unit makes.</summary>
    public enum CharSoundType
    {
        walkSound = 0,
        hurtSound = 1,
        dieSound = 2,
        charSound1 = 3,
        /// <summary>Its entrance.</summary>
        charSound2 = 4,
        /// <summary>Its flourish at idle moments.</summary>
        charSound3 = 5,
        charSound4 = 6,
    }

    /// <summary>Plays a sound of the audio table.</summary>
    public static void PlaySound(int audioID)
    {
        if (BoardScene.IsShown && GameData.Instance.GetAudioData(audioID) is { } row)
            AudioManager.Instance.PlaySfx(row.ClipPath(), row.volume / 100f);
    }

    public static void PlaySoundFx(string sname, float volume)
    {
        if (BoardScene.IsShown)
            AudioManager.Instance.PlaySfx(AudioGameData.Folder + sname, volume);
    }

    public void PlaySound(CharSoundType type)
    {
        if (BoardScene.IsShown && MonsterRow is { } row && (int)type < row.charsound.Length && row.charsound[(int)type] >= 1)
            PlaySound(row.charsound[(int)type]);
    }

    public void SetAllModel()
    {
        SetBorder();
        SetModel();
    }

    public override void SetModel()
    {
        if (!HasRow())
            return;
        SetMonModel(dataID, !IsViewersTeam);
        root?.SetLayerBelow(Layers.Game);
    }

    /// <summary>The plate under a unit. A player's units stand on that of the player's grade.</summary>
    public override void SetBorder()
    {
        if (!HasRow())
            return;
        if (MonsterRow is not { } row)
        {
            Log.Error("No Monster Data for {0}", dataID);
            return;
        }
        var border = row.borderid;
        if (_ownPlayer is { } owner && (owner.isPlayer() || owner.isServerPlayer()))
        {
            var grade = PlayerRank.GetGrade(owner.rankScore);
            border = volume == 2 ? LARGE_PLAYER_BORDER - Math.Min(grade, 2) : PLAYER_BORDER + grade;
        }
        if (border > 0)
            SetBorderModel(border);
    }

    /// <summary>Fades and tints the figure as the viewer is to see it.</summary>
    public void CheckInvisibleHide()
    {
        if (root is null)
            return;
        SetAddColor(isSoul ? new Color(0, 1, 1) : Color.Black);
        if (isHero() && isDead)
        {
            if (GetAlpha() == 0)
                return;
            SetBuffEffectShow(false);
            SetFade([new Vector3(0.5f, 1, 0.5f), new Vector3(0, 1, 0.25f)]);
            return;
        }

        var (alpha, delay, duration) = (0.5f, 0f, 0f);
        if (IsHiddenFromPlayer)
        {
            SetBuffEffectShow(false);
            alpha = 0;
            if (!IsMagicInvisible())
                (delay, duration) = (1, 0.5f);
        }
        else if (IsStatusInvisible() || IsMagicInvisible())
        {
            duration = 0.5f;
        }
        else if (!isSoul)
        {
            SetBuffEffectShow(true);
            (alpha, duration) = (1, 0.5f);
        }
        SetFade(alpha, delay, duration);
    }

    public override void SpawnChar(bool preload, bool showChar)
    {
        if (IsHiddenFromPlayer && !IsStatusFadeOut())
            SetAlpha(0);
        Arrive(preload && showChar);
        base.SpawnChar(preload, showChar);
        SetHpBar();
    }

    /// <summary>The reach of the basic attack, of a unit that somebody else steers.</summary>
    public void ShowOtherAttackRange(bool show)
    {
        if (show && attackAction is { } action)
            action.ShowSkillUseRange(true);
        else
            Map.Instance.CleanGridAdvanced(GridType.EnemyAttack);
    }

    public void SetHpBar()
    {
        if (root is null || IsStatusHideHp() || _hpBar is not null)
            return;
        if (!_uiAnchor.IsAlive())
            _uiAnchor = CreateAnchor(root);
        _hpBar = BattleScreens.Instance.RequestHP();
        if (_hpBar is null)
            return;
        _hpBar.SetActive(true);
        _hpBar.SetAnchor(_uiAnchor, volume);
        _hpBar.SetHPTeam(IsViewersTeam, isHero() && ownPlayerID == BattleGlobal.Instance.MyPlayerID);
    }

    public void UpdateHpBar()
    {
        if (_hpBar is null)
            return;
        // A unit that another one has swallowed is still on the board, but too small to be seen.
        var isSeen = !IsStatusHideHp() && !IsHiddenFromPlayer && !isDead && root?.LocalScale.X > 0.1f;
        _hpBar.SetActive(isSeen);
        if (!isSeen)
            return;
        _hpBar.SetHP(maxHp, hpBase, shield);
        _hpBar.SetHp(hpBase);
        BattlePanels.MarkDirty();
    }

    /// <summary>What chat bubbles hang on.</summary>
    public SceneObject? GetCharObjectAnchor() => _uiAnchor.OrNull();

    public virtual void RemoveUIObject()
    {
        if (_uiAnchor.IsAlive())
            _hpBar?.Destroy();
    }

    protected override void V_Update() => DoMarkedUpdates();

    protected override void V_UpdateAfter()
    {
        base.V_UpdateAfter();
        if (!_hpUiDirty)
            return;
        UpdateHpBar();
        _hpUiDirty = false;
    }

    protected override void V_OnAnimState(int animHash)
    {
        if (animHash == GetAnimHash(ANIM_DEF.SHOW))
        {
            if (!ManagerMatch.Instance.isTutorial)
                PlaySound(CharSoundType.charSound3);
        }
        else if (animHash == GetAnimHash(ANIM_DEF.INTO))
        {
            if (EnteringModel is { Layer: Layers.Game } model)
                RaiseForEntrance(model);
            PlaySound(CharSoundType.charSound2);
        }
    }

    protected override void V_OnAnimEnd(int animHash)
    {
        if (EnteringModel is not { } model)
            return;
        if (model.Layer == Layers.UI3D)
        {
            model.SetLayerBelow(Layers.Game);
            _border?.SetLayerBelow(Layers.Game);
        }
        _intoFx?.Destroy();
        _intoFx = null;
    }

    /// <summary>Running particles fade out by themselves when their unit is gone.</summary>
    protected override void V_BeforeDestroy()
    {
        if (root is null)
            return;
        foreach (var particles in root.GetAllBelow<ParticleSystem>(true))
        {
            particles.Object.SetParent(null);
            particles.Emits = false;
            particles.Object.Destroy(particles.StartLifetime.To);
        }
    }

    protected override void V_Destroy()
    {
        EndFocusThis(true);
        RemoveUIObject();
        RemoveAllBuff();
        var isDying = _isMarkDead && (FindAnimType(GetAnimHash(ANIM_DEF.DEAD)) & (TYPE_3D | TYPE_2D)) != 0;
        if (!isDying && root is not null)
            root.LocalPosition = new Vector3(-100, 0, 0);
    }

    /// <summary>Owned by the player of this client, even when the computer or a partner steers it.</summary>
    internal bool IsLocalPlayers => _ownPlayer is not null && _ownPlayer == BattleGlobal.Instance.MyPlayer;

    private bool IsViewersTeam => IsInTeam(BattleGlobal.Instance.MyPlayerTeamID);

    /// <summary>The solid figure enters; a unit that is only drawn flat enters as it is.</summary>
    private SceneObject? EnteringModel => _3DModel ?? _2DModel;

    private static SceneObject CreateAnchor(SceneObject root)
    {
        // At the lower edge of its cell, whichever way it looks.
        var yaw = root.LocalEuler.Y * Angles.ToRadians;
        return new SceneObject("UIAnchor", root)
        {
            LocalPosition = new Vector3(MathF.Sin(yaw) * 0.5f, 0, MathF.Cos(yaw) * 0.5f),
            LocalScale = Vector3.Zero,
            Layer = Layers.Game,
        };
    }

    // A unit that nothing describes can't stay.
    private bool HasRow()
    {
        if (dataID != 0)
            return true;
        Log.Error("No id");
        Dead(null, 0);
        return false;
    }

    // Above the board while the entrance plays.
    private void RaiseForEntrance(SceneObject model)
    {
        model.SetLayerBelow(Layers.UI3D);
        if (!ClientPrefs.HighPerformanceMode && MonsterRow is { intofx: > 0 } row)
        {
            _intoFx = EffectObject.PlayEffect(row.intofx, Vector3.Zero, model);
            _intoFx?.Object.SetLayerBelow(Layers.UI3D);
        }
        _border?.SetLayerBelow(Layers.UI3D);
    }
}
