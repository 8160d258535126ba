/*
 * Hands the crowd's mood and colours to the shaders each time Mood calls its afterLight hook,
 * which is set as the program starts.
 */
#include "scenery/stadium/crowd_mood.hpp"

#include "engine/render/materials.hpp"
#include "engine/render/mood.hpp"
#include "engine/scene/clock.hpp"
#include "scenery/stadium/stadium_plans.hpp"

CrowdMood crowdMood;

static void writeAsLight(const char* name, Vec3 paint, float extra = 0) {
    // Squaring roughly turns a display colour into linear light: 0.78 becomes 0.61.
    const Vec3 light = paint * paint;
    materials::scene(name, light.x, light.y, light.z, extra);
}

static void writeCrowdMood(float share) {
    // The time of this picture: share 1 means now, 0 one step earlier.
    materials::scene("clock", float(Clock::now - Clock::delta * (1 - share)), crowdMood.excitement,
                     crowdMood.shown ? crowdMood.taken : 0.f, crowdMood.wind);
    const bool small = stadiumShown && stadiumShown->tiers[0].rows < 10;
    writeAsLight("teamFirst", crowdMood.first, !crowdMood.holdsSheets ? 0 : small ? kSmallSheets : 1);
    writeAsLight("teamSecond", crowdMood.second);
}

static const bool crowdMoodWritten = (Mood::afterLight = writeCrowdMood, true);
