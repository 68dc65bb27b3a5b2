using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>How a player's place on the ladder is shown, wherever players are listed. A widget that is missing is skipped.</summary>
public static class Standing
{
    private const int HighestGrade = 5;

    private static readonly Color OverTheTop = new(1, 0, 1);
    private static readonly Color Yellow = new(1, 0.92156863f, 0.015686275f);

    /// <summary>The grade, and the level where there are levels.</summary>
    public static string NameOf(PlayerRank rank) => GameData.GetUIString(PanelUiDefine.RANK_NAME, rank.Grade + 1)
        + (rank.Grade == HighestGrade || rank.isOverRank ? "" : " " + GameData.GetUIString(PanelUiDefine.RANK_LEVEL, rank.Level + 1));

    public static void ShowScore(Label? label, PlayerRank rank)
    {
        if (label is null)
            return;
        ShowNumber(label, rank.Rank_Score);
        label.Color = rank.isOverRank ? OverTheTop : Yellow;
    }

    /// <summary>Of the badges, one a grade, only that one.</summary>
    public static void ShowGrade(SceneObject[] badges, int grade)
    {
        for (var i = 0; i < badges.Length; i++)
            badges[i].Active = i == grade;
    }

    public static void ShowGrade(Sprite badge, int grade) => PanelBase.SetUIIcon(badge, IconDefineGameData.ICON_DEF_RANK, grade + 1);

    /// <summary>A cell and a count of wins for each of the heroes; the other cells are hidden.</summary>
    public static void ShowTopHeroes(HeroHandler[] cells, Label[] wins, List<SinglePlayer.TopHero> heroes)
    {
        foreach (var (i, cell) in cells.Index())
        {
            cell.Object.Active = i < heroes.Count && ManagerHero.Instance.GetItem(heroes[i].HeroID) is not null;
            if (!cell.Object.Active)
                continue;
            cell.SetHero(heroes[i].HeroID);
            cell.HideName();
            ShowNumber(wins[i], heroes[i].win);
        }
    }

    public static void ShowNumbers(Label[] labels, params ReadOnlySpan<int> numbers)
    {
        for (var i = 0; i < labels.Length; i++)
            ShowNumber(labels[i], numbers[i]);
    }

    /// <summary>A number that isn't worth showing while it is 0.</summary>
    public static void ShowCount(Label? label, int count)
    {
        if (label is null)
            return;
        label.Object.Active = count > 0;
        ShowNumber(label, count);
    }

    public static void ShowNumber(Label label, int number) => label.Text = number.ToString(CultureInfo.InvariantCulture);
}
