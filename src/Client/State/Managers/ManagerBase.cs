using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>A manager that lives as long as the game. <see cref="GameRuntime"/> makes one of each.</summary>
public abstract class ManagerBase<T> : IManagerEvent where T : ManagerBase<T>
{
    private static readonly WorldValue<T?> instance = new();

    protected ManagerBase() => instance.Value = (T)this;

    public static T Instance
    {
        get
        {
            if (instance.Value is null)
                GameRuntime.Touch();
            return instance.Value!;
        }
    }

    public abstract void OnGameDataLoad();

    public abstract void OnPlayerLogin();

    public abstract void OnPlayerLogout();
}
