#pragma once
#include <vector>

#include "engine/core.hpp"

class ChallengeLevel_Script;

/// Goes through the levels of a challenge. It only reads.
struct LevelAudit {
    std::vector<Ref<ChallengeLevel_Script>> listLevelChallenge;
    Ref<ChallengeLevel_Script> challengePosisiFormasi;   ///< the one being looked at
};

/// When it is switched on, lists the shipped files and measures a direction. It can hold the camera on a marker.
class EditorTester_Script : public Component, public LevelAudit {
public:
    void Test_Camera();
    void FixPosisiChallenge();   ///< tells which places of the volley's levels are off the ground
    static void ListShippedFiles(const std::string& folder);

    void onEnable() override;
    void onLate() override;
    static constexpr int order = 90000;   // after the match's own camera

    Ref<Object> objectSumber, objectArah, objectTarget;   ///< who looks, where to, and what is measured against that
    Ref<Object> parentLevelVolley;
    Ref<Object> parentPosisiPinalti;                ///< holds the camera's markers
    Ref<Object> lookAtObject, lookAtObjectSample;   ///< what the camera looks at; is put there
    bool testCameraOn = false;
    int testCameraPosisi = 0;   ///< number of the marker; behind the last it begins again

private:
    void ProbeDirection() const;
};

/// When it is switched on, tells what the kicker does in each level of the keeper's challenge.
class EditorSimple : public Component, public LevelAudit {
public:
    void FixPosisiChallenge();
    void onEnable() override { FixPosisiChallenge(); }

    Ref<Object> parentLevelFreekickKiper;
};
