/*
 * Numbers four phases of a day, not in chronological order; an unset value is Day.
 */
namespace Emberhold.Game.Core;

public enum DayNightState
{
    Day = 0,
    Night = 1,
    Morning = 2,
    Evening = 3,
}
