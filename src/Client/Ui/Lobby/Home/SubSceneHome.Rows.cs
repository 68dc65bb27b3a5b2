/*
 * Places and animates a column of rows, its background strips and the marker of the chosen row. A
 * row's index gives its y and its state gives its x: chosen, shown or away. Put sets a place at
 * once and Slide glides to it, both by the same formula, so either way a row ends at the same
 * spot. Callers pass the same clickIndex and blankCount to PlayResetBtnAnim and SetIndicator to
 * keep row and marker together.
 */
using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// The column of rows at the right of a page, which slides in from beyond the edge.
public sealed partial class SubSceneHome
{
    private const float RowHeight = 80;
    /// <summary>
    /// The chosen row stands 19 further left than the others; AwayX lies off to the right.
    /// </summary>
    private const float ChosenX = -40;
    private const float ShownX = -21;
    private const float AwayX = 200;
    private const float RowTime = 0.15f;
    private const float StripTime = 0.5f;

    /// <summary>Marks the chosen row at once.</summary>
    public static void UpdateBtnAinm(MenuHandler[] handler, int clickIndex)
    {
        // An index that matches no row, such as -1, leaves them all unmarked.
        for (var i = 0; i < handler.Length; i++)
        {
            handler[i].textColor = InkOf(i == clickIndex);
            handler[i].setBackSpriteColor(i == clickIndex, true);
            Put(handler[i].Object, i == clickIndex ? ChosenX : ShownX, i);
        }
    }

    /// <summary>Takes everything out of view at once.</summary>
    public static void ResetBtn(MenuHandler[] handler, SceneObject[] spriteback, SceneObject? selectIndicator)
    {
        foreach (var strip in spriteback)
            strip.Size(new Vector3(1, 0, 1));
        for (var i = 0; i < handler.Length; i++)
            Put(handler[i].Object, AwayX, i);
        // The row hardly matters out of view; SetIndicator puts the marker at its proper height
        // before bringing it in.
        if (selectIndicator is not null)
            Put(selectIndicator, AwayX, 1);
    }

    /// <summary>The rows come in one after another; those up to <paramref name="blankCount"/> together.</summary>
    public static void PlayResetBtnAnim(MenuHandler[] handler, SceneObject[] spriteback, int clickIndex, int blankCount, float spBackScale)
    {
        // Rows must start from outside, or they would glide from wherever they stood. The marker
        // is left to SetIndicator, hence null.
        ResetBtn(handler, spriteback, null);
        foreach (var strip in spriteback)
            strip.ScaleTo(1, spBackScale, StripTime);
        for (var i = 0; i < handler.Length; i++)
        {
            handler[i].textColor = InkOf(i == clickIndex);
            Slide(handler[i].Object, i == clickIndex ? ChosenX : ShownX, i).SetDelay(DelayOf(i, blankCount));
        }
    }

    /// <summary>
    /// Rows leave together, without the delays of coming in, and the marker leaves at the height of
    /// the chosen row.
    /// </summary>
    public static void PlayOutBtnAnim(MenuHandler[] handler, SceneObject? selectIndicator, SceneObject[] spriteback, int clickIndex)
    {
        foreach (var strip in spriteback)
            strip.ScaleTo(1, 0, StripTime);
        for (var i = 0; i < handler.Length; i++)
        {
            handler[i].textColor = InkOf(i == clickIndex);
            Slide(handler[i].Object, AwayX, i);
        }
        if (selectIndicator is not null)
            Slide(selectIndicator, AwayX, clickIndex);
    }

    /// <param name="isRest">The marker comes in from outside, together with its row.</param>
    public static void SetIndicator(SceneObject selectIndicator, int clickIndex, bool isRest, int blankCount)
    {
        // Otherwise the marker starts from where it is and moves to the new row without delay.
        if (isRest)
            Put(selectIndicator, AwayX, clickIndex);
        Slide(selectIndicator, ChosenX, clickIndex).SetDelay(isRest ? DelayOf(clickIndex, blankCount) : 0);
    }

    private static Color InkOf(bool isChosen) => isChosen ? Color.White : Color.Gray;

    /// <summary>
    /// In seconds. With blankCount 1, rows 0 and 1 wait 0.3, row 2 waits 0.4 and row 4 waits 0.6.
    /// </summary>
    private static float DelayOf(int row, int blankCount) => 0.3f + 0.1f * Math.Max(row - blankCount, 0);

    /// <summary>
    /// Rows count downwards from 0: row 3 lies at y -240.
    /// </summary>
    private static void Put(SceneObject thing, float x, int row) => thing.Put(x, -RowHeight * row);

    private static Tween Slide(SceneObject thing, float x, int row) => thing.Glide(x, -RowHeight * row, RowTime);
}
