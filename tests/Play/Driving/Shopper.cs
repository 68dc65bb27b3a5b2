using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Shop;
using static Runemarch.Client.Ui.Shop.PanelItemPack;

namespace Runemarch.Tests.Play;

/// <summary>A player at the stall and the games of chance, with the mouse alone.</summary>
public sealed class Shopper(GameRun run)
{
    public const string WithMoney = "btnGoldbuy";
    public const string WithGold = "btnDiamondbuy";
    public const string ForFree = "btnForFree";

    public int Gold => run.In(static () => ManagerPayStore.Instance.nTotalPoint);

    public string SubScene => run.In(static () => SceneController.Instance.CurScene!.SubSceneName);

    public eCardPackAnimState PackState => run.In(static () => Packs._curAnimState);

    /// <summary>No request, note lock or overlay is left over.</summary>
    public bool IsFree => run.In(static () => !NetManager.Instance.IsBlocking && SceneGlobal.Instance.nLockMissionNote == 0
        && SceneController.Instance.CurScene!.UICamera!.InputMask != 0 && !PanelManager.Instance.PanelIsActive("Panel_loading_block"));

    private static PanelItemPack Packs => PanelManager.Instance.GetPanel<PanelItemPack>("Panel_item_pack")!;

    public void Await(Func<bool> holds, string what, double seconds = 15)
    {
        if (!run.WaitUntil(holds, seconds))
            throw new InvalidOperationException($"Waited in vain for {what}.\n{run.Read()}");
    }

    /// <summary>When it has come, and stands still.</summary>
    public void Press(string name, double before = 0.4)
    {
        Await(() => run.Shows(name), name);
        run.Wait(before);
        run.Click(name);
        run.Step(2);
    }

    public void Enter(string tab = "tabPacks")
    {
        if (SubScene != "shop")
            Press("barShop");
        Press(tab, before: 0.9);
        run.Wait(0.4);
    }

    /// <summary>Drags the shelf until the offer is in its window, and touches it.</summary>
    public void Touch(int offer)
    {
        for (var drags = 0; drags < 8; drags++)
        {
            if (PlaceOf(offer) is { } place && place.Y > run.Pixels(0, -200).Y)
            {
                run.Click(place);
                run.Wait(0.3);
                return;
            }
            run.Drag(run.Pixels(-84, -180), run.Pixels(-84, 20), steps: 30);
            run.Wait(0.8);
        }
        throw new InvalidOperationException($"The offer {offer} isn't on the shelf.\n{run.Read()}");
    }

    /// <summary>Pays for the chosen offer.</summary>
    public void Pay(string button)
    {
        Press(button);
        if (button != ForFree)
            SayYes();
        run.Wait(0.4);
        Await(static () => !NetManager.Instance.IsBlocking, "the server's answer");
        run.Wait(0.2);
    }

    public void SayYes() => Press("_yesnoPageBtnYes");

    public void SayOk() => Press("_conformPageBtnYes");

    /// <summary>Touches the pop-up of rewards until it has gone; a look isn't put on.</summary>
    public void TakeRewards()
    {
        Await(() => run.Shows(PanelReward.PanelName), "the rewards");
        for (var touches = 0; run.Shows(PanelReward.PanelName); touches++)
        {
            if (touches > 60)
                throw new InvalidOperationException($"The rewards have no end.\n{run.Read()}");
            if (run.Shows("_yesnoPageBtnNo"))
                Press("_yesnoPageBtnNo");
            else
                run.Click(run.Pixels(0, -500));
            run.Wait(0.3);
        }
    }

    public void AwaitPack(params eCardPackAnimState[] states)
    {
        Await(() => run.Shows("Panel_item_pack") && states.Contains(PackState), $"a pack in the state {states[0]}");
        run.Step(2);
    }

    public void OpenBox()
    {
        AwaitPack(eCardPackAnimState.WaitOpenPack);
        Press("_btnPackBox", before: 0.6);
    }

    public void TurnCards()
    {
        AwaitPack(eCardPackAnimState.WaitOpenCard);
        run.Wait(0.8);
        foreach (var card in run.In(static () => Packs.m_cards.Where(static card => card.Object.Active).ToList()))
        {
            run.Click(run.In(() => GameRun.PlaceOf(run.Host, card.Object)));
            run.Step();
            Await(() => !card.opening, "a card to be turned");
        }
    }

    /// <summary>With the one button that is shown.</summary>
    public void EndPack()
    {
        Await(() => run.Shows("_lbDecomp") || run.Shows("_lbText"), "a button under the cards");
        Press(run.Shows("_lbDecomp") ? "_lbDecomp" : "_lbText");
        Await(() => !run.Shows("Panel_item_pack") || PackState == eCardPackAnimState.WaitOpenPack, "the end of a pack");
    }

    /// <summary>One by one, until none is left; returns how many there were.</summary>
    public int OpenPacks()
    {
        var count = 0;
        do
        {
            OpenBox();
            TurnCards();
            EndPack();
            count++;
        }
        while (run.Shows("Panel_item_pack"));
        return count;
    }

    public void AskForGold()
    {
        Press("_btnBuy");
        SayYes();
    }

    /// <summary>Of a product that was taken before on the same day.</summary>
    public void AwaitSheet() => Await(() => run.Shows("btnComeAgain"), "the store's sheet");

    private System.Numerics.Vector2? PlaceOf(int offer) => run.In<System.Numerics.Vector2?>(() =>
        run.Find(PanelShop.PanelName).GetAllBelow<PyxEventListener>().Find(cell => (cell.parameter as SingleOffer)?.nID == offer) is { } found
            ? GameRun.PlaceOf(run.Host, found.Object)
            : null);
}
