/*
 * Copies speech bubbles from the two patterns on the screen, ties them to a man's head and passes
 * a tap on to the editor for keeper or player.
 */
#include "match/player/BubbleExpreso.hpp"

#include "community/chat/ExpressoManager.hpp"
#include "engine/ui/widgets.hpp"
#include "modes/InGameExtended.hpp"

static auto bubbleExposed = Exposed<BubbleExpreso>("BubbleExpreso").FIELD(tipe).FIELD(teks).FIELD(bubble).HANDLER(Klik);

Ref<BubbleExpreso> BubbleExpreso::Make(int tipe) {
    Object& labels = *InGameExtended::instance->playerNameParentObject;
    return clone(labels.find<BubbleExpreso>(tipe == TIPE_ATAS ? "bubble-above" : "bubble-beside"), labels);
}

void BubbleExpreso::adjustPosisi(Object& man, float above_m, Vec2 aside) {
    const Vec2 beside = InGameExtended::instance->isOnChallenge() ? Vec2{120, 75} : Vec2{110, 55};
    // The offset for the bubble's kind is added to the caller's: above the head, an aside of 10, 0
    // becomes 10, 60.
    object().get<Widget>()->follow(
        Ref<Object>(man), "Head", {0, above_m, 0}, aside + (tipe == TIPE_ATAS ? Vec2{0, 60} : beside));
}

void BubbleExpreso::Klik() {
    if (ofKeeper) ExpressoManager::instance->Klik_Bubble_Kiper();
    else ExpressoManager::instance->Klik_Small_FromBubbleTap();
}
