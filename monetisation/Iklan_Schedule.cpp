/*
 * Chooses which adverts the strip shows in the present hour and passes the turn from one to the
 * next. EnlistIklanCustom fills listIklanForDisplay by priority: once daily, then by hours, then
 * in turns. GetOrCheckCurrentIklan then walks through that list and marks each advert done when
 * its turn ends, which is what IsIklanAllDisplayedDoneOrEmpty looks at. The quotas are kept by
 * local hour.
 */
#include <algorithm>

#include "backend/files/FileDownloadManager.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "monetisation/Iklan.hpp"

namespace {

constexpr float kMostAnHour = 45;

// Local hour, 0 to 23: 23:30 UTC with an offset of 420 minutes is 1410 + 420 = 1830 minutes, hour
// 30, and so 6.
int Hour() { return int((Clock::millis() / 60000 + Clock::utcOffset_min()) / 60 % 24); }

// Both ends count: 9 to 17 holds from 9:00 until 17:59.
bool IsTime(const Iklan& advert, int hour) { return advert.start_time <= hour && hour <= advert.end_time; }

Iklan* At(int position) {
    return position < int(Iklan::listIklan.size()) ? &Iklan::listIklan[size_t(position)] : nullptr;
}

// Call it only with a list that is not empty, since it divides by the size. The modulo also keeps
// an index left from a longer list in range.
Iklan* InTurn() {
    const auto& shown = Iklan::listIklanForDisplay;
    return At(shown[size_t(Iklan::iklanDisplayIterasi) % shown.size()]);
}

void Enlist(const std::vector<int>& positions) {
    Iklan::listIklanForDisplay.clear();
    for (const int position : positions) {
        Iklan* advert = At(position);
        if (!advert) continue;
        advert->initForDisplay();
        Iklan::listIklanForDisplay.push_back(position);
    }
}

}   // namespace

void Iklan::initForDisplay() {
    display_state = DISPLAY_STATE_INITIAL;
    timeToDisplay = 0;
}

bool Iklan::IsIklanAllDisplayedDoneOrEmpty() {
    return std::ranges::all_of(listIklanForDisplay, [](int position) {
        const Iklan* advert = At(position);
        return !advert || advert->display_state == DISPLAY_STATE_DONE;
    });
}

void Iklan::EnlistIklanCustom() {
    const int hour = Hour();
    const auto onceDaily = [&] { return !listIklanOnceDaily.empty() && kuotaSekaliPerJam[hour] == 0; };
    const auto timeBased = [&] { return !listIklanTimeBased.empty() && kuotaJamTertentu[hour] < kMostAnHour; };
    const auto periodic = [&] { return !listIklanPeriodic.empty() && kuotaJam[hour] < kMostAnHour; };
    // The three conditions are lambdas so that they are tested again below, on the lists that Load
    // has just filled.
    if (!onceDaily() && !timeBased() && !periodic() && listIklan.empty()) Load();

    if (onceDaily()) {
        Enlist(listIklanOnceDaily);
        // Closes this branch for the hour, so the next call goes on to the other kinds.
        setSekaliPerJam();
        return;
    }
    if (timeBased()) {
        std::vector<int> now;
        std::ranges::copy_if(listIklanTimeBased, std::back_inserter(now), [&](int position) {
            return At(position) && IsTime(*At(position), hour);
        });
        Enlist(now);
        // With no advert due in this hour, those shown in turns get their chance.
        if (!now.empty()) return;
    }
    Enlist(periodic() ? listIklanPeriodic : std::vector<int>());
}

void Iklan::GetOrCheckCurrentIklan() {
    if (listIklanForDisplay.empty()) return;
    if (!currentIklan) currentIklan = InTurn();
    // A lone advert gets the turn again, as (0 + 1) % 1 is 0, but it stays marked as done, so the
    // strip can still count as finished.
    if (currentIklan && currentIklan->timeToDisplay > kLongestTurn_s) {
        currentIklan->display_state = DISPLAY_STATE_DONE;
        iklanDisplayIterasi = (iklanDisplayIterasi + 1) % int(listIklanForDisplay.size());
        currentIklan = InTurn();
        if (currentIklan) currentIklan->timeToDisplay = 0;
    }
    // Its hours may have ended in the middle of a turn.
    if (currentIklan && currentIklan->display_mode == DISPLAY_MODE_TIME_BASED && !IsTime(*currentIklan, Hour()))
        currentIklan = nullptr;
    if (currentIklan && !currentIklan->isGambarLokal()) RefreshIklanImage();
}

void Iklan::RefreshIklanImage() {
    // Goes through the whole list, not just the current advert, so later turns may find their
    // picture ready. A failed lookup keeps the picture an advert already has.
    for (Iklan& advert : listIklan) {
        if (Utiliti::length(advert.gambar) < 4) continue;
        if (auto picture = FileDownloadManager::getInstance().getImageLocal(advert.gambar))
            advert.gambarLokalSprite = std::move(picture);
    }
}

void Iklan::setSekaliPerJam() { kuotaSekaliPerJam[Hour()] = 1; }
void Iklan::setKuotaPerJam() { ++kuotaJam[Hour()]; }
void Iklan::setKuotaPerJamTertentu() { ++kuotaJamTertentu[Hour()]; }

void Iklan::Klik_Iklan() {
    if (currentIklan) Machine::openLink(currentIklan->link);
}
