/*
 * Each time the pose hook runs, hands the animator the current positions of whichever targets are
 * set.
 */
#include "match/player/IKControl.hpp"

#include "engine/scene/exposed.hpp"

static auto ikControlExposed = Exposed<IKControl>("IKControl").FIELD(ikActive).FIELD(lookObj).FIELD(rightHandObj);

void IKControl::onPose() {
    if (!animator || !ikActive) return;
    if (lookObj) animator->lookAt(lookObj->position());
    if (rightHandObj) animator->rightHand(rightHandObj->position());
}
