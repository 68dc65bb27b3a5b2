using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Tools.Content;
using Runemarch.Tools.Content.Code;
using Runemarch.Tools.Content.Design;
using Xunit;

namespace Runemarch.Tests.Content;

public sealed class CodeCheckTests
{
    [Fact]
    public void Whatever_code_asks_for_by_a_constant_and_is_missing_is_named()
    {
        var build = new ContentBuild("", "", "") { Tables = DesignTable.All() };
        build.Tables[nameof(UiStringDataPacket)].Rows.Add(new DesignRow(new UiStringGameData { ui = (int)PanelUiDefine.PANEL_MAIL, no = 1 }, "", 0));
        build.Add("gui/panels/Panel_there", AssetKinds.Template, []);

        new CodeCheck(static () => [typeof(Asker), .. typeof(Asker).GetNestedTypes(System.Reflection.BindingFlags.NonPublic)]).Build(build);

        string[] missing =
        [
            "text 2 of PANEL_MAIL", "text 3 of PANEL_MAIL", "text 400 of PANEL_SHOP", "text 5 of COMMON", "sound 77", "the sprite on", "the sprite off",
            "the scene nowhere", "the panel Panel_gone", "gui/sound/hush",
        ];
        Assert.Equal(missing.Select(static what => $"{nameof(CodeCheckTests)} asks for {what}, which is missing.").Order(), build.Errors.Order());
    }

    private abstract class Asker : PanelBase
    {
        public IEnumerator Ask(Sprite sprite, int kind)
        {
            SetUIStringType(PanelUiDefine.PANEL_MAIL);
            yield return GetUIString(kind switch { 0 => 1, 1 => 2, _ => 3 }, kind > 0 ? "a" : "b");
            yield return GameData.GetUIString(PanelUiDefine.PANEL_SHOP, 400, GameData.GetCommonString(5));
            yield return GetUIString(kind + 50);
            sprite.SpriteName = kind > 0 ? "on" : "off";
            PlayAudio(77);
            SceneController.Instance.SwitchScene("nowhere", null, false);
            yield return new[] { "Panel_there", "Panel_gone", "gui/sound/hush", "gui/uifx/uifx_" + kind };
        }
    }
}
