/*
 * Sets the listed objects active or inactive by the flag of the current language, each time the
 * component is enabled; a language change in between shows only at the next enabling.
 */
using Runemarch.Client.State;
using Runemarch.Engine;
using static Runemarch.Client.State.VynGlobal;

namespace Runemarch.Client.Fx;

/// <summary>Shows art in some languages only. In Thai all stays as the template has it.</summary>
public sealed class LangActiveObject : Component
{
    public SceneObject[] objects = [];
    public bool English = true;
    public bool ChineseTraditional = true;
    public bool ChineseSimplified = true;
    public bool Korean = true;
    public bool Japanese = true;
    public bool Indonesia = true;

    protected override void OnEnabled()
    {
        // Null stands for a language without a flag here; each object then gets back the state it
        // has.
        bool? isShown = VynGlobal.Instance.languageMode switch
        {
            eLanguageMode.ENG => English,
            eLanguageMode.BIG5 => ChineseTraditional,
            eLanguageMode.CHS => ChineseSimplified,
            eLanguageMode.KOR => Korean,
            eLanguageMode.JP => Japanese,
            eLanguageMode.ID => Indonesia,
            _ => null,
        };
        foreach (var thing in objects)
            thing.Active = isShown ?? thing.Active;
    }
}
