#pragma once
#include <vector>

#include "engine/core.hpp"

class Widget;

/// On the match's display: remembers which of its parts the player himself has folded. The game unfolds all of them at
/// a kick-off and twice during a match, and those stay as he left them.
class FoldedParts : public Component {
public:
    static inline Instance<FoldedParts> instance;

    void FoldAgain();   ///< after the game has unfolded the display

    void onStart() override;

private:
    struct Part {
        Ref<Widget> hides, shows;   // its two buttons
        void (*fold)();
        bool folded = false;
    };

    std::vector<Part> parts_;
};
