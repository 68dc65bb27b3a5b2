/*
 * Switches between four frame parts so that one indicator can suit units of different size and
 * style. SetInfo shows a single part, either named directly or worked out by GetFitting from the
 * design data of a monster. SetLayer moves all the parts, hidden ones too, so it may be called
 * before or after SetInfo.
 */
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>A frame under a unit, in the size and style of that unit.</summary>
public sealed class ChessIndicator : Component
{
    private const float SceneHeight = 0.6f;

    /// <summary>
    /// Any of the four parts may be null; Show and SetLayer skip those.
    /// </summary>
    public SceneObject? sold_select1x1;
    public SceneObject? sold_select2x2;
    public SceneObject? hero_select1x1;
    public SceneObject? hero_select2x2;

    public enum Type
    {
        /// <summary>
        /// Matches no part, so SetInfo hides all four.
        /// </summary>
        None = 0,
        Sold1x1 = 1,
        Sold2x2 = 2,
        Hero1x1 = 3,
        Hero2x2 = 4,
    }

    public enum LayerType
    {
        Game = 0,
        Scene = 1,
    }

    public void SetActive(bool value) => Object.Active = value;

    /// <summary>Shows the part of this type alone.</summary>
    public void SetInfo(Type type)
    {
        Show(sold_select1x1, type == Type.Sold1x1);
        Show(sold_select2x2, type == Type.Sold2x2);
        Show(hero_select1x1, type == Type.Hero1x1);
        Show(hero_select2x2, type == Type.Hero2x2);
    }

    /// <summary>Chooses the part that fits the border of a monster row.</summary>
    public void SetInfo(int dataID) => SetInfo(GetFitting(dataID));

    /// <summary>Towers stand on a layer of their own, and their marks a little higher.</summary>
    public void SetLayer(LayerType layerType)
    {
        var (layer, height) = layerType == LayerType.Scene ? (Layers.Scene, SceneHeight) : (Layers.Game, 0);
        foreach (var part in (ReadOnlySpan<SceneObject?>)[sold_select1x1, sold_select2x2, hero_select1x1, hero_select2x2])
        {
            if (part is null)
                continue;
            part.SetLayerBelow(layer);
            ApplyHeight(part, height);
        }
    }

    /// <summary>
    /// Replaces Y and keeps X and Z, so repeated calls don't add up.
    /// </summary>
    public static void ApplyHeight(SceneObject go, float height) => go.LocalPosition = go.LocalPosition with { Y = height };

    private static Type GetFitting(int dataID)
    {
        if (GameData.Instance.GetMonsterData(dataID) is not { } row || GameData.Instance.GetModelData(row.borderid) is not { } border)
            return Type.Sold1x1;
        var asset = border.AssetName;
        // Takes the file name after the last slash: "asset/a/brm1" gives "brm1". A name without
        // the "asset/" prefix gives an empty style and ends as Sold1x1.
        var style = asset.StartsWith("asset/", StringComparison.Ordinal) ? asset[(asset.LastIndexOf('/') + 1)..] : "";
        if (style.StartsWith("brm", StringComparison.Ordinal))
            return Type.Sold2x2;
        if (!style.StartsWith("hrm", StringComparison.Ordinal))
            return Type.Sold1x1;
        // A missing model counts as scale 0, which leads to the small frame.
        var scale = GameData.Instance.GetModelData(row.modelid2d)?.Scale ?? 0;
        // Halves round to the even number, so 1.5 becomes 2 and gets the large hero frame, while
        // 1.4 becomes 1 and gets Sold1x1.
        return MathF.Round(scale, MidpointRounding.ToEven) >= 2 ? Type.Hero2x2 : Type.Sold1x1;
    }

    private static void Show(SceneObject? part, bool isShown)
    {
        if (part is not null)
            part.Active = isShown;
    }
}
