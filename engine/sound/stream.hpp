#pragma once
#include <string>

/// Long sounds reach the sound card in pieces, each read shortly before it is heard: a song would fill 18 MB. A thread
/// of their own sees to that, so that music goes on while a match is loaded.
namespace streams {

/// Plays that file on a speaker of the card that has nothing else to play.
void begin(unsigned speaker, const std::string& path, double from_s, bool loop);
/// Does nothing to a speaker that plays something else.
void pause(unsigned speaker, bool on);
/// Before the speaker is deleted.
void end(unsigned speaker);

/// For a card that is asked for its sound, and may be faster than time: `fill` does at each frame what else the thread
/// does.
void byHand(bool yes);
void fill();

}   // namespace streams
