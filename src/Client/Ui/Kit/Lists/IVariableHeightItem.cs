using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A row of a list whose rows differ in height.</summary>
public interface IVariableHeightItem
{
    SceneObject Object { get; }

    /// <summary>It takes room in the list.</summary>
    bool IsActive { get; }

    /// <summary>What is seen of it.</summary>
    Widget Widget { get; }

    float Height { get; }

    /// <summary>Where its place lies within its height: 0 at the lower edge, 1 at the upper one.</summary>
    float Pivot { get; }

    /// <summary>Its height is changing.</summary>
    bool IsDirty { get; }

    /// <summary>After every new layout.</summary>
    void OnLateUpdate();

    void SetActive(bool active);
}
