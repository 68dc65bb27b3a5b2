using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>Movements that take over from the one before, so that the last order counts.</summary>
internal static class Moves
{
    public static Tween Glide(this SceneObject thing, float x, float y, float seconds) =>
        Halt(thing, TweenKind.Move).MoveLocalTo(new Vector3(x, y, 0), seconds);

    public static Tween GlideX(this SceneObject thing, float x, float seconds) => Halt(thing, TweenKind.Move).MoveLocalTo(0, x, seconds);

    public static Tween GlideY(this SceneObject thing, float y, float seconds) => Halt(thing, TweenKind.Move).MoveLocalTo(1, y, seconds);

    public static Tween Grow(this SceneObject thing, Vector3 scale, float seconds) => Halt(thing, TweenKind.Scale).ScaleTo(scale, seconds);

    public static void Put(this SceneObject thing, float x, float y) => Halt(thing, TweenKind.Move).LocalPosition = new Vector3(x, y, 0);

    public static void Size(this SceneObject thing, Vector3 scale) => Halt(thing, TweenKind.Scale).LocalScale = scale;

    private static SceneObject Halt(SceneObject thing, TweenKind kind)
    {
        Host.Current.Tweens.Stop(thing, kind);
        return thing;
    }
}
