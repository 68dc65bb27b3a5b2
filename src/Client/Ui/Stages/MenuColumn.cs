using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The signs at a page's right edge, the post that they hang on, and the mark of the chosen one.</summary>
/// <param name="postScale">How far the post grows.</param>
internal sealed class MenuColumn(MenuHandler[] rows, SceneObject[] posts, SceneObject mark, float postScale = 2)
{
    public MenuHandler[] Rows => rows;

    /// <summary>How long it takes until the last row is in.</summary>
    public float SlideInSeconds => rows.Length * 0.1f + 0.3f;

    /// <summary>The rows answer at any time, also while their page is busy.</summary>
    public void Bind(Action<int> choose)
    {
        foreach (var (index, row) in rows.Index())
            UIEventListener.Get(row).onClick = _ => choose(index);
    }

    public void Reset() => SubSceneHome.ResetBtn(rows, posts, mark);

    /// <param name="blankCount">Rows at the top that stay hidden.</param>
    public void SlideIn(int chosen, int blankCount = 0)
    {
        // Only this dims the signs that aren't chosen.
        SubSceneHome.UpdateBtnAinm(rows, chosen);
        SubSceneHome.PlayResetBtnAnim(rows, posts, chosen, blankCount, postScale);
        SubSceneHome.SetIndicator(mark, chosen, true, blankCount);
    }

    public void SlideOut(int chosen) => SubSceneHome.PlayOutBtnAnim(rows, mark, posts, chosen);

    public void Choose(int chosen)
    {
        SubSceneHome.UpdateBtnAinm(rows, chosen);
        SubSceneHome.SetIndicator(mark, chosen, false, 0);
    }
}
