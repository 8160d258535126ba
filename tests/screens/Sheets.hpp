#pragma once
#include "tests/screens/Way.hpp"

/// read/STOP.jpg: each language in the smallest window and one in the widest, large enough to be read.
/// all/STOP.jpg: a row for each language, a column for each size.
void WriteSheetsOfStop(const Wishes& wishes, const std::string& stop);
/// groups/GROUP.LANGUAGE.SIZE.N.jpg: the stops of a way, six on a sheet.
void WriteSheetsOfWay(const Wishes& wishes, const Way& way);
