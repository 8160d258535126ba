#pragma once
#include <string_view>

#include "engine/sound/sound.hpp"

/// The commentator's phrase of that key among the shipped files, or none. Capitals make no difference.
SoundPtr CommentaryPhrase(std::string_view key);
/// He breaks off, and keeps to himself the advice that was to follow a goal.
void SilenceCommentator();
