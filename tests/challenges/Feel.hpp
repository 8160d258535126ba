#pragma once
#include <span>
#include <string>

struct ChallengePlayer;

/// Prints how long somebody waits between his tries, and how often he must press, if he presses at once whatever leads
/// on. True: as short as figures.md wants it.
bool MeasureWaiting();
/// Prints in how many scenes of the challenges and penalties the whole goal, ball and man are in the picture when
/// somebody goes for goal, and how many pictures in a row show neither ball nor goal while a goal falls. True: as
/// figures.md wants it.
bool MeasureViews();
/// PNG files of an attempt at each of these levels, from 1: when he goes for goal, the ball's flight, the outcome and
/// what he reads of it. Needs a display.
void TakePictures(const ChallengePlayer& player, std::span<const int> levels, const std::string& folder);
