#pragma once
#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

class AudioManager_Script;
class InGameState_Script;

/// How a sound of the pitch reaches who watches: from its place in the picture, and the louder the faster the ball is.
SoundManner HeardFrom(Vec3 place, float speed_mps);

/// The murmur of the stands, as long as the stadium is in the picture. It follows the ball: calm in midfield, up
/// towards either goal and most while a shot flies. Two loops of different length: people who talk, and people who
/// shout; the more excited they are, the more of the second. After a goal they jump. No rule knows of it.
class StadiumCrowd : public Component {
public:
    void onStart() override;
    void onUpdate() override;

    Ref<Source> talking, shouting;
    SoundPtr talkingClip, shoutingClip;
    SoundPtr grumble;   ///< at a pass back that leads nowhere

private:
    static void RiseWithPlay(const InGameState_Script* match);   ///< the people on the stands
    float Excitement(const InGameState_Script& match, const AudioManager_Script& audio) const;
    Routine AnswerFinalWhistle(int ahead);   // goals that the user's team is in front
    void GrumbleAtBackPasses(const InGameState_Script& match, const AudioManager_Script& audio);
    float excitement_ = 0;   // 0 to 1
    float room_dB_ = 0;      // that is made for somebody who speaks
    float present_ = 0;      // 0 to 1: the stadium has come into the picture
    float passedBack_m_ = 0;
    float ballWas_z_ = 0;
    double nextGrumble_s_ = 0;
    int halfSeen_ = 0;
};

/// On the ball: posts ring, nets rustle, boards thud.
class BallSounds : public Component {
public:
    void onStart() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;
    SoundPtr post, net, board;

private:
    double last_s_ = 0;
};
