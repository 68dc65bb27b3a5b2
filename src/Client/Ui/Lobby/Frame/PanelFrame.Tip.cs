/*
 * Suggests a quest on a hanging sign and refreshes the red dots and the running line of notices.
 * Twice a second CheckPanelTip decides whether a quest is suggested and passes it to ShowPanelTip,
 * which marks the frame for redraw; the redraw then calls UpdatePanelTip to move, fill and fold
 * the sign. Nothing of the sign is drawn until isTipReady is set at the end of PanelIn. Folding is
 * held both in _isPaneltip and in ClientPrefs.GuideTitleActive, which are written together.
 */
using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// What asks for attention: the sign that suggests a quest, the red dots, the line of notices.
public sealed partial class PanelFrame
{
    /// <summary>
    /// Heights of the sign, negative downwards: at -32 it is put away, at -256 it hangs, and at
    /// -289 it rests after a click on its quest.
    /// </summary>
    private const float TipAway = -32;
    private const float TipHanging = -256;
    private const float TipLowest = -289;

    /// <summary>Its states: "shake", "unfold" and "fold".</summary>
    public Animator tipBox = null!;

    public SceneObject btnTipSwitch = null!;
    public SceneObject[] btnTipRope = [];
    public SceneObject transTipMove = null!;
    public ParticleSystem[] psTipMoveDown = [];
    public Label lbPanelTipLabel = null!;
    public RewardItemHandler rhRewardItem = null!;
    public SceneObject fxTipBoxDown = null!;
    public PYXUIPlaysound seTipBoxShow = null!;
    public PYXUIPlaysound seTipBoxHide = null!;
    public AnimateList FrameAnim = null!;
    public Label? lbMail;
    public Label? lbFriendNotice;
    public Label? lbShopNotice;
    public Label? lbGuildNotice;
    public SceneObject spotGuild = null!;

    public SceneObject runHorseLight = null!;
    public FlowwriterEffect? flowwriter;

    /// <summary>
    /// Stays set after the suggestion has ended, because ShowPanelTip ignores a null quest. So a
    /// value here doesn't mean that a quest is being suggested now; IsGuideTitleActive tells that.
    /// </summary>
    private SingleActivity? _PanelTipAct;
    private string _nowGuideTitle = "";

    /// <summary>The sign is to be unfolded; it is so in the picture.</summary>
    private bool _isPaneltip = true;
    private bool isVisible = true;

    /// <summary>
    /// Blocks further switching until the rope's glide has completed.
    /// </summary>
    private bool _isAnimting;
    /// <summary>
    /// Set by OnTip for one redraw, which then leaves the sign where OnTip has put it.
    /// </summary>
    private bool _IsOnTip;
    private bool _needTipBoxSound = true;

    /// <summary>A quest is being suggested.</summary>
    public bool IsGuideTitleActive { get; private set; }

    private static bool IsOnHomePage => Panels.PanelIsActive(PanelLobby.PanelName) && SubSceneHome.isHome();

    /// <summary>
    /// Without the lobby's panel this is false, so the quest that was kept last can go on hanging.
    /// </summary>
    private bool HasNothingToSuggest => Panels.PanelIsExist(PanelLobby.PanelName) && !IsGuideTitleActive;

    private bool IsTipHidden => HasNothingToSuggest || _PanelTipAct is null || !bannerTopActive
        || panelFrameMode is not (eFrameMode.Home or eFrameMode.Hero or eFrameMode.News or eFrameMode.GuildLegend or eFrameMode.GuildLegendWait);

    /// <summary>Its quest was finished or has gone while the sign hung there.</summary>
    private bool IsTipDone => _PanelTipAct is { } quest && ManagerActivity.Instance.GetItem(quest.ID) is null or { Impact: true };

    private float TipHeight => tipBox.Object.LocalPosition.Y;

    /// <summary>Shows or hides the switch of the tip, and names its quest.</summary>
    public static void ShowPanelTip(bool show, SingleActivity? data, bool needDirty)
    {
        if (Loaded is not { } frame)
            return;
        // Only the switch is shown or hidden here. Whether the sign itself hangs is worked out
        // from IsTipHidden in the redraw.
        frame.btnTipSwitch.Active = show;
        frame._PanelTipAct = data ?? frame._PanelTipAct;
        if (needDirty)
            frame.MarkUIDirty();
    }

    private void BindTip()
    {
        foreach (var handle in btnTipRope.Append(btnTipSwitch))
            UIEvent(handle).onClick = switchPanelTip;
        UIEvent(lbPanelTipLabel).onClick = _ => OnTip();
    }

    private IEnumerator coCheckPanelTip()
    {
        yield return new PyxWaitForSeconds(0.1f);
        while (true)
        {
            CheckPanelTip();
            yield return new PyxWaitForSeconds(0.5f);
        }
    }

    private void CheckPanelTip()
    {
        // Away from the home page there is no candidate, and a quest with Impact set doesn't count
        // as one either.
        var quest = IsOnHomePage && ManagerActivity.Instance.GetGuideAct() is { Impact: false } open ? open : null;
        if (quest is not null && !IsGuideTitleActive)
        {
            // A new title unfolds the sign even if the player had folded the last one. The same
            // title coming back, as after a visit to another page, keeps it as the player left it.
            if (quest.Title != _nowGuideTitle)
                ClientPrefs.GuideTitleActive = _isPaneltip = true;
            ShowPanelTip(true, quest, true);
            (_nowGuideTitle, IsGuideTitleActive) = (quest.Title, true);
        }
        else if (IsGuideTitleActive && (quest is null || IsTipDone || (ClientPrefs.isFirstLogin && Panels.PanelIsActive(SceneLobby.TutorialListPanel))))
        {
            // A follow-up quest needs two passes: this one withdraws the finished quest, and the
            // next, half a second later, finds IsGuideTitleActive false and shows the new one.
            ShowPanelTip(false, null, true);
            IsGuideTitleActive = false;
        }
    }

    private void switchPanelTip(SceneObject btn)
    {
        if (HasNothingToSuggest || _isAnimting)
            return;
        ClientPrefs.GuideTitleActive = _isPaneltip = !_isPaneltip;
        _isAnimting = true;
        transTipMove.GlideY(150, 1).OnComplete(() => _isAnimting = false);
        MarkUIDirty();
    }

    private void UpdatePanelTip()
    {
        if (!isTipReady)
            return;
        // While the sign is folded the sound is armed again, so the next unfolding is heard once
        // and later redraws stay silent.
        _needTipBoxSound |= !ClientPrefs.GuideTitleActive;
        tipBox.Object.Active = true;
        // Lower means more negative: a sign at -256 is below -32 and can be put away, while one
        // that OnTip has sent to -289 fails the TipLowest test and isn't pulled back up to -256.
        if (_IsOnTip)
            _IsOnTip = false;
        else if ((IsTipHidden && TipHeight < TipAway) || isHideRope)
            PutTipAway().Active = false;
        else if (!IsTipHidden && TipHeight > TipLowest)
            DropTip(TipHanging);

        if (_PanelTipAct is { } quest)
        {
            lbPanelTipLabel.Text = quest.Title;
            MissionHandler.ShowReward(rhRewardItem, quest, LayoutSize.Small);
        }
        if (!_isPaneltip)
        {
            Unfold(false);
            seTipBoxHide.Play();
        }
        else if (!FrameAnim.Locked && !IsTipHidden && ClientPrefs.GuideTitleActive)
        {
            // DropTip may have rattled already in this same redraw; it has cleared the flag then,
            // and the sound isn't doubled.
            if (_needTipBoxSound)
                Rattle();
            Unfold(true);
        }
    }

    private SceneObject PutTipAway()
    {
        tipBox.Object.Put(0, TipAway);
        // The wish to hide the rope holds for one use. The object is returned because
        // UpdatePanelTip also switches it off, while OnTip leaves it active.
        isHideRope = false;
        return tipBox.Object;
    }

    private void DropTip(float y)
    {
        tipBox.Object.GlideY(y, 0.15f).OnComplete(() => lbPanelTipLabel.Object.Active = true);
        // A folded sign only glides down, without shaking, sound or dust.
        if (!_isPaneltip)
            return;
        tipBox.Play("shake");
        Rattle();
        if (kept.Value.HasShownTipFx)
            return;
        // Switched off first, so that switching it on is a change even if it was active. The mark
        // is in the kept state, so a newly loaded frame doesn't repeat the effect.
        fxTipBoxDown.Active = false;
        fxTipBoxDown.Active = kept.Value.HasShownTipFx = true;
    }

    private void Rattle()
    {
        if (_needTipBoxSound)
            seTipBoxShow.Play();
        _needTipBoxSound = false;
        foreach (var dust in psTipMoveDown)
            dust.Play();
    }

    private void Unfold(bool isOpen)
    {
        // Redraws come often; the animation plays just when the state changes. isVisible starts as
        // true, so the first fold is played and a first unfold isn't.
        if (isOpen != isVisible)
            tipBox.Play(isOpen ? "unfold" : "fold");
        isVisible = isOpen;
    }

    /// <summary>To the quest in its list.</summary>
    private void OnTip()
    {
        if (_PanelTipAct is not { } quest)
            return;
        if (TipHeight < TipAway || isHideRope)
            PutTipAway();
        else
            DropTip(TipLowest);
        SubSceneHome.SetLobbyShowType(SubSceneHome.LobbyType.System);
        PanelLobby.ShowQuests(PanelLobby.ListOf(quest.Post));
        PanelLobby.MissionTipID = quest.ID;
        // Showing the quest list leads to a redraw, which would otherwise judge the sign's height
        // anew and move it.
        _IsOnTip = true;
    }

    private void UpdateNotice()
    {
        lbMail.Count(ManagerMail.Instance.GetCount());
        lbFriendNotice.Count(ManagerFriend.Instance.InvitefriendList.Count);
        lbShopNotice.Count(ManagerGashapon.Instance.GetNewGashsCount() + ManagerShop.Instance.GetAllLatestNewItemsCount());
        var guild = ManagerGuild.Instance;
        // Urgent matters take the place of ordinary chat: 2 special messages and a waiting reward
        // show an urgent 3, even with 10 chat messages. Just when the urgent sum is 0 does the
        // chat count appear, and without a guild both are 0.
        var (urgent, chat) = guild.HasGuild() ? (guild.SpChatCount + (guild.GuildRewardTip ? 1 : 0), guild.ChatCount) : (0, 0);
        lbGuildNotice.Count(urgent > 0 ? urgent : chat);
        lbGuildNotice.ShowUrgency(urgent > 0);
        spotGuild.Active = false;
    }

    private void UpdateNoticeLine()
    {
        if (flowwriter is null || !isRunHorseLight)
        {
            runHorseLight.Active = false;
            return;
        }
        // A running notice is left to finish; the next one is fetched only after its end, and the
        // line is hidden when none is left.
        if (!flowwriter.End())
        {
            runHorseLight.Active = true;
            return;
        }
        var notice = ManagerNotice.Instance.GetNextNotice();
        runHorseLight.Active = notice is not null;
        if (notice is not null)
            flowwriter.ReStart(notice, false);
    }
}
