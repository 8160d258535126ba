#pragma once

/// Prints how long somebody waits between his tries, and how often he must press, if he presses at once whatever leads
/// on. True: as short as figures.md wants.
bool MeasureWaiting();
