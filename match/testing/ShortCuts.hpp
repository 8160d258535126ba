#pragma once

/// For tests that want the end of a match without playing all of it.
void SetMatchClock(int minute);
/// "minute 44" and "score 2 0" of the test channel.
void AddShortCutCommands();
