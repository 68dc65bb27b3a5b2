using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class TableSoundTests
{
    [Fact]
    public void Camp_and_battle_have_their_music_and_units_their_sounds()
    {
        const int coins = 31;
        var speaker = new Loudspeaker();
        using var game = speaker.StartGame();
        game.Wait(3);
        var camp = Music();

        game.EnterSkirmish();
        new Party(game).Begin();
        game.Wait(3);
        Assert.NotEqual(camp, Music());

        // Without this an earlier voice of the same length could pass for the coins.
        speaker.Playing.Clear();
        game.In(static () => CharObject.PlaySound(coins));
        game.Wait(0.3);
        Assert.Contains(speaker.Playing.Values, seconds => seconds == game.In(static () => PyxAssetManager.Instance.LoadObject<SoundClip>("asset/soundfx/coins")!.Length));

        // A voice longer than 20 seconds counts as music, and exactly one may play.
        int Music() => Assert.Single(speaker.Playing, static voice => voice.Value > 20).Key;
    }
}
