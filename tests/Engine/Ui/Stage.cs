using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Tests.Engine.Ui;

/// <summary>A game without a window: an interface of 720 × 1280 units, one a pixel, and a pointer.</summary>
internal sealed class Stage : IDisposable
{
    private readonly World.Scope scope;

    public Stage()
    {
        scope = Host.Enter();
        Root = new SceneObject("root") { Layer = 5 };
        Root.Add<UiRoot>();
        Panel = Add<UiPanel>("panel", Root);
        var eye = new SceneObject("camera") { Position = new Vector3(0, 0, -10) };
        Camera = eye.Add<Camera>();
        Camera.InputMask = 1u << 5;
        Camera.InColumn = true;
    }

    public Host Host { get; } = new();

    public SceneObject Root { get; }

    public UiPanel Panel { get; }

    public Camera Camera { get; }

    public Input Input => Host.Input;

    public T Add<T>(string name, SceneObject? under = null, float x = 0, float y = 0) where T : Component, new()
    {
        var thing = new SceneObject(name, under ?? Panel.Object) { Layer = 5, LocalPosition = new Vector3(x, y, 0) };
        return thing.Add<T>();
    }

    /// <summary>A widget that takes the pointer.</summary>
    public Widget AddButton(string name, float x, float y, int width = 100, int height = 50, int depth = 0, SceneObject? under = null)
    {
        var widget = Add<Widget>(name, under, x, y);
        widget.SetSize(width, height);
        widget.Depth = depth;
        widget.Object.Add<Collider>();
        return widget;
    }

    public Frame Step(double seconds = 1 / 30.0) => Host.Step(seconds);

    /// <summary>Interface units from the middle.</summary>
    public void Down(float x, float y)
    {
        Input.PointerDown(Input.LeftButton, x + 360, y + 640);
        Step();
    }

    public void MoveTo(float x, float y)
    {
        Input.PointerMoved(Input.LeftButton, x + 360, y + 640);
        Step();
    }

    public void Up(float x, float y)
    {
        Input.PointerUp(Input.LeftButton, x + 360, y + 640);
        Step();
    }

    public void Click(float x, float y)
    {
        Down(x, y);
        Up(x, y);
    }

    public void Dispose()
    {
        Host.Dispose();
        scope.Dispose();
    }
}
