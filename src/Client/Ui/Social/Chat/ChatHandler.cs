using System.Numerics;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>A line of a conversation in its bubble: others' at the left, one's own and the game's at the right.</summary>
public sealed class ChatHandler : Component
{
    private const float HeadAside = 100;
    private const float TimeAside = 8;

    /// <summary>What a bubble has around its text; its tail comes on top of that, at the speaker's side.</summary>
    private const int Rim = 16;
    private const int Tail = 12;

    public HeroHandler playerIcon = null!;
    public Label lbContent = null!;
    public Label lbSystemContent = null!;
    public Label lbTimeL = null!;
    public Label lbTimeR = null!;
    public Widget backgroundL = null!;
    public Widget backgroundR = null!;
    public Widget backgroundSystem = null!;

    /// <summary>Where a text's upper outer corner lies.</summary>
    public SceneObject LPos = null!;
    public SceneObject RPos = null!;

    /// <summary>A longer line is broken.</summary>
    public int textWidth = 440;

    public Widget PrePosWidget => lbContent;

    /// <summary>From its place down to the lower edge of the bubble.</summary>
    public float Height => lbContent.Height + Rim - lbContent.Object.LocalPosition.Y;

    public void SetInfo(SingleChat dia, SinglePlayerBase? player, bool showicon)
    {
        var isLeft = dia.type == SingleChat.ChatType.Other;
        var isSystem = dia.type == SingleChat.ChatType.SystemWarning;
        var corner = (isLeft ? LPos : RPos).LocalPosition;
        var outward = isLeft ? -1 : 1;
        HideAll();
        ShowHead(showicon ? player : null, corner + new Vector3(outward * HeadAside, 0, 0));
        Write(lbContent, dia.content, corner, isLeft);
        if (isSystem)
            Write(lbSystemContent, dia.content, corner, isLeft);
        lbContent.Object.Active = !isSystem;

        var bubble = isLeft ? backgroundL : isSystem ? backgroundSystem : backgroundR;
        bubble.Object.Active = true;
        bubble.Object.LocalPosition = corner + new Vector3(outward * (Rim + Tail), Rim, 0);
        bubble.SetSize(lbContent.Width + 2 * Rim + Tail, lbContent.Height + 2 * Rim);

        var time = isLeft ? lbTimeL : lbTimeR;
        time.Object.Active = true;
        time.Object.LocalPosition = corner - new Vector3(outward * (lbContent.Width + Rim + TimeAside), lbContent.Height, 0);
        time.Text = dia.dTime.ToString("hh:mm tt", VynGlobal.Instance.Culture);
    }

    /// <summary>Goes under the bubble whose <see cref="PrePosWidget"/> that is.</summary>
    public void SetPos(Widget prePos) => PutUnder(Object, prePos);

    public static void PutUnder(SceneObject line, Widget prePos) => line.LocalPosition = line.LocalPosition with
    {
        Y = prePos.Object.Parent!.LocalPosition.Y + prePos.Object.LocalPosition.Y - prePos.Height,
    };

    public void HideAll()
    {
        foreach (var part in (ReadOnlySpan<Widget>)[lbTimeL, lbTimeR, backgroundL, backgroundR, backgroundSystem, lbSystemContent])
            part.Object.Active = false;
    }

    private void ShowHead(SinglePlayerBase? player, Vector3 place)
    {
        playerIcon.Object.Active = player is not null;
        if (player is null)
            return;
        playerIcon.Object.LocalPosition = place;
        playerIcon.SetSkin(player.nHeroID);
        playerIcon.SetName(player.szName);
        playerIcon.SetRank(player.Rank_Grade);
    }

    /// <summary>The label becomes as narrow as its text.</summary>
    private void Write(Label label, string text, Vector3 corner, bool isLeft)
    {
        label.Object.Active = true;
        label.Pivot = isLeft ? Pivot.TopLeft : Pivot.TopRight;
        label.Object.LocalPosition = corner;
        label.Width = textWidth;
        label.Text = text;
        label.Width = Math.Clamp((int)MathF.Ceiling(label.PrintedSize.X) + 2, label.FontSize, textWidth);
    }
}
