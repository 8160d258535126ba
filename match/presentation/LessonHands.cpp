#include "engine/ui/ui.hpp"
#include "match/engine/InGameState_Script.hpp"

namespace {

/// On the match's display: while a lesson explains the buttons they are large, whatever the player has in his hands.
class LessonHands : public Component {
public:
    void onLate() override {
        const auto* match = InGameState_Script::instance.get();
        const bool lesson = match && match->OnGameMode && match->parentTrainingHelper_Skip &&
                            match->parentTrainingHelper_Skip->active();
        if (std::exchange(inLesson_, lesson) != lesson) Ui::hands(lesson ? Ui::Hands::Pointer : Ui::Hands::AsSeen);
    }

private:
    bool inLesson_ = false;
};

auto lessonHandsExposed = Exposed<LessonHands>("LessonHands");

}   // namespace
