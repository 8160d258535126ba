#pragma once
#include "engine/core.hpp"

class Text;

/// A row of the bicycle kick's board.
class GridChallengeBarvek : public Component {
public:
    Ref<Text> noText, namaText, asalText, scoreText, tanggalText;   ///< place, nickname, region, score and level, date
};
