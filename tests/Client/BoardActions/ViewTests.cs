using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class ViewTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;
    private readonly ModelObject model;

    public ViewTests()
    {
        scope = host.Enter();
        ClientPrefs.ScreenQuality = 2;
        host.Assets.BuiltIn = FigureKit.Bundle();
        MonsterDataPacket.Fill(new MonsterGameData { id = 1, modelid2d = 1, modelid3d = 3, flag = MonsterGameData.FLAG_TEAM_COLOR });
        ModelDataPacket.Fill(
            FigureKit.Row(1, "flat"), FigureKit.Row(2, "flat"), FigureKit.Row(3, "solid", scale: 2), FigureKit.Row(4, "solid"), FigureKit.Row(5, "flat", place: 3));
        model = new ModelObject();
    }

    public void Dispose() => scope.Dispose();

    [Fact]
    public void Models_load_once_and_wear_the_colours_of_their_side()
    {
        Assert.True(model.SetMonModel(1, false));
        Assert.False(model.SetMonModel(1, false));
        var figure = model._2DModel;
        Assert.True(model.SetMonModel(1, true));
        Assert.True(figure!.IsDestroyed);
        Assert.False(model.Set2DModel(9));
        Assert.Null(model._2DModel);
        Assert.True(model.Set2DModel(5));
        Assert.Equal((new Vector3(0, 0, 3), new Vector3(1)), (model._2DModel!.Parent!.LocalPosition, model._2DModel.Parent.LocalScale));
        Assert.True(model.Set3DModel(3));
        Assert.Equal(new Vector3(2, 1, 2), model._3DModel!.Parent!.LocalScale);
    }

    [Fact]
    public void One_off_animations_end_in_the_resting_one()
    {
        var heard = new List<string>();
        model.onAnimStart += hash => heard.Add("+" + FigureKit.NameOf(hash));
        model.onAnimEnd += hash => heard.Add("-" + FigureKit.NameOf(hash));
        model.Set2DModel(1);
        model.SetAnim(ANIM_DEF.WALK, true);
        model.SetAnim(ANIM_DEF.ATK, false);
        Step(0.6);
        // The same type once more ends the resting animation.
        model.SetAnim(ANIM_DEF.WALK, false);
        Assert.Equal(["+walk", "-walk", "+attack", "-attack", "+walk", "-walk", "+idle"], heard);

        heard.Clear();
        model.SetAnim(ANIM_DEF.INTO, false);
        model.SetAnim(ANIM_DEF.HIT, false);
        Assert.Equal(["+into"], heard);
    }

    [Fact]
    public void Who_enters_stands_over_the_board_until_it_has_arrived()
    {
        using var battle = new TestBattle(isShown: true, host: host);
        var row = battle.Monster();
        row.modelid2d = 1;
        var unit = battle.Place(row, 2, 2);
        unit.SetAnim(ANIM_DEF.INTO, false);
        Assert.Equal(Layers.UI3D, unit._2DModel!.Layer);
        for (var time = 0.0; time < 0.7; time += 0.05)
        {
            host.Step(0.05);
            unit.Update();
        }
        Assert.Equal(Layers.Game, unit._2DModel.Layer);
    }

    [Fact]
    public void A_hidden_model_remembers_only_what_it_rests_in()
    {
        model.Set2DModel(1);
        model.SetActive(false);
        model.SetAnim(ANIM_DEF.WALK, true);
        model.SetAnim(ANIM_DEF.ATK, false);
        Step(0.1);
        model.SetActive(true);
        Step(0.1);
        Assert.Equal(Animator.Hash("walk"), model.root!.GetBelow<Animator>()!.StateHash);
    }

    [Fact]
    public void Each_animation_shows_the_figure_that_has_it()
    {
        model.SetMonModel(1, false);
        model.SetAnim(ANIM_DEF.SKILL1, false);
        Assert.Equal((true, false), (model._3DModel!.Active, model._2DModel!.Active));
        model.SetAnim(ANIM_DEF.WALK, false);
        Assert.Equal((false, true), (model._3DModel.Active, model._2DModel.Active));
        Assert.Equal(0.5f, model.GetClipLength(Animator.Hash("attack")));
        Assert.Equal(0, model.GetClipLength(Animator.Hash("skill4")));
    }

    [Fact]
    public void Figures_look_where_they_strike_and_walk_but_not_where_they_are_pushed()
    {
        model.Set2DModel(1);
        float Side() => model.root!.Find("upright")!.LocalScale.X;
        void Strike(int x, int y)
        {
            model.SetRotate(new MapVector(x, y));
            Step(0.3);
        }

        Strike(1, -1);
        Assert.Equal(-1, Side());
        Strike(0, 1);
        Assert.Equal(-1, Side());
        model.SetModelPos(new Vector3(1, 0, 0), 0.2f);
        Step(0.4);
        Assert.Equal(-1, Side());
        model.SetAnim(ANIM_DEF.WALK, true);
        Step(0.1);
        model.SetModelPos(new Vector3(2, 0, 0), 0.2f);
        Step(0.4);
        Assert.Equal(1, Side());
    }

    [Fact]
    public void Fading_out_hides_every_part()
    {
        model.Set2DModel(1);
        model.SetAnim(ANIM_DEF.IDLE, true);
        Assert.Equal(1, model.GetAlpha());
        model.SetFade([new(0.5f, 0.1f, 0.1f), new(0, 0.1f, 0.1f)]);
        Step(0.25);
        Assert.Equal((0.5f, true), (model.GetAlpha(), model._2DModel!.Active));
        Step(0.3);
        Assert.Equal((0f, false, true), (model.GetAlpha(), model._2DModel.Active, model.isInvisible));
    }

    [Fact]
    public void A_zoom_rises_and_falls_at_its_place_and_gives_way_to_the_next()
    {
        var view = new SceneObject("view") { LocalPosition = new(0, 0, -10) };
        var camera = view.Add<Camera>();
        camera.HalfHeight = 5;
        var zoom = view.Add<CameraZoom>();
        zoom.battleCamera = camera;
        var corner = new SceneObject("corner") { LocalPosition = new(0, 5, 0) };

        corner.Add<CameraZoomSetter>();
        host.Step(0.01);
        host.Step(0.05);
        Assert.InRange(zoom.zoomFactor, 0.9f, 1);
        Assert.Equal((0, 0.2f, 1), (zoom.offsetX, zoom.offsetY, camera.Effects.Count));
        CameraZoom.Play(0.1f, Curve.Flat((0, 0), (0.5f, 1), (1, 0)), null);
        Assert.Equal((0, 0), (zoom.zoomFactor, zoom.offsetY));
        Step(0.2);
        Assert.Empty(camera.Effects);
    }

    private void Step(double seconds)
    {
        for (var time = 0.0; time < seconds; time += 0.05)
        {
            host.Step(0.05);
            model.Update();
        }
    }
}
