using Runemarch.Client.Platform;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>Names the parts of a board with tabs for news, ranking and replays. It moves none of them.</summary>
public sealed class PanelAd : Component
{
    public SceneObject[] btnCmd = [];
    public Sprite[] btnSprite = [];
    public SceneObject[] pageCmd = [];
    public SceneObject? PageNews;
    public SceneObject? PageRank1V1;
    public PyxScrollView? svRankList;
    public SceneObject? PageREPLAY;
    public UIVariableHeightItemList? vhiReplaylist;
    public ReplayExpandableHandler? replayTemplate;
    public PageView? browser;
}
