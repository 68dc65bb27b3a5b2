using System.Collections;
using Runemarch.Client.Boot;

namespace Runemarch.Client.Ui.Shop;

public sealed partial class PanelShopCash
{
    // PENDING(shop): the store's steps
    private IEnumerator coMobilePurchase(int payItemID)
    {
        yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(14));
    }
}
