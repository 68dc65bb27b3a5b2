using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

// Many a hand taps once too often, or before it has read what the last tap was answered. What follows too quickly belongs to what was there first.
internal sealed partial class Hand
{
    // A hand that taps on by habit is quicker than one that has seen what its deed has brought about.
    private const double TAP_SECONDS = 0.65;
    private const double READING_SECONDS = 0.9;
    private const double LONGEST_READING = 2;
    private const double LONGEST_TAPPING = 1.3;

    /// <summary>The cell that was tapped last (a skill's button stands for the own one), what came of it, until when another tap there belongs to that, and when that ends even for who taps on.</summary>
    private (MapVector Cell, Answer Answer, double Until, double End) _taps = (MapVector.error, Answer.None, 0, 0);

    /// <summary>Where foes stood before the last deed: it may fell more than the one that was aimed at.</summary>
    private List<MapVector> _foesBefore = [];

    public enum Answer
    {
        None,

        /// <summary>Something to read or to look at, before the next tap counts.</summary>
        Wait,

        /// <summary>Nothing: it was out of reach, or whom it was meant for has just fallen.</summary>
        Missed,

        /// <summary>A skill's button said why it rests: who hasn't read it yet aims all the same.</summary>
        Refused,

        /// <summary>A walk, a blow or a cast.</summary>
        Deed,
    }

    /// <summary>Whoever taps on and on means the first tap, and neither knows yet what came of it nor wants anything new. Taps on a busy hero count, too.</summary>
    public void CountTap(MapVector pos)
    {
        // A drawn way may end before the place where the hand has left it.
        if (Time.Now >= _taps.Until)
            StartTaps(pos, Answer.None);
        else if (_taps.Answer == Answer.Refused)
            StartTaps(pos, Answer.Deed);
        else if (pos != _taps.Cell && pos != dragPos && !checkSkill.Contains(pos))
            StartTaps(pos, _foesBefore.Contains(pos) ? Answer.Missed : Answer.None);
        _taps.Until = Math.Min(Time.Now + (_taps.Answer == Answer.Wait ? READING_SECONDS : TAP_SECONDS), _taps.End);
    }

    /// <summary>What the last tap, or a skill's button, has led to.</summary>
    public void SetAnswer(Answer answer)
    {
        var (pause, longest) = answer is Answer.Wait or Answer.Refused ? (READING_SECONDS, LONGEST_READING) : (TAP_SECONDS, LONGEST_TAPPING);
        _taps = (_taps.Cell, answer, Time.Now + pause, Time.Now + longest);
        _foesBefore = answer == Answer.Deed ? unit.chessFactory.CharList.FindAll(IsAttackable).ConvertAll(static foe => foe.chessPosition) : [];
    }

    private void StartTaps(MapVector pos, Answer answer) => _taps = (pos, answer, 0, Time.Now + LONGEST_TAPPING);
}
