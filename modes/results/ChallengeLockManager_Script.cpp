/*
 * Counts the different days of play and takes away the locks that the count allows. onStart starts
 * two routines: GetDateNow fetches the date into tanggal, and ValidateChallengeLock waits for it
 * and then reads the stored days. CountDays adds today, puts the count into store() and raises
 * isNumUpdateAvailable; onUpdate sees that flag and calls CheckChallengeLock, and it also starts
 * the reading again after a failure.
 */
#include "modes/results/ChallengeLockManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

static auto challengeLocksExposed =
    Exposed<ChallengeLockManager_Script>("ChallengeLockManager_Script")
        .FIELD(challengeLockDisable)
        .FIELD(challengeLockDay2)
        .FIELD(challengeLockDay3)
        .FIELD(state);

constexpr float kReadDaysAgain_s = 15;
constexpr int kDaysWithoutLocks = 999;

static Path DaysOfThisInstall() {
    return Path(FirebaseManagement::instance->TABLE_SOCCER_CHALLENGE_LOCK, store().getHashAplikasi());
}

static void ShowLocks(const std::vector<Ref<Object>>& locks, bool closed) {
    for (const auto& lock : locks)
        if (lock) lock->setActive(closed);
}

/// Locks that are switched off never show: without a connection they would stay for good.
void ChallengeLockManager_Script::onStart() {
    ShowLocks(challengeLockDay2, !challengeLockDisable);
    ShowLocks(challengeLockDay3, !challengeLockDisable);
    start(GetDateNow());
    start(ValidateChallengeLock());
}

Routine ChallengeLockManager_Script::GetDateNow() {
    co_await Until(FirebaseManagement::IsReady);
    const auto date = co_await backend.post("/get_date");
    if (date.ok() && BonusManager_Script::IsDate(*date)) tanggal = *date;
    else LogWrite("the server has told no date: the locks stay as they are");
}

Routine ChallengeLockManager_Script::ValidateChallengeLock() {
    // The hash names the path and the date is today's entry, so both are needed; without a date
    // the routine waits on and the locks stay.
    co_await Until([this] { return !tanggal.empty() && !store().getHashAplikasi().empty(); });
    // Opens what the last stored count allows, without waiting for the backend.
    CheckChallengeLock();
    state = LOAD_DATA_WAITING;
    const auto stored = co_await backend.read(DaysOfThisInstall());
    // Only a failed read is tried again; an empty one is a first day and is counted below.
    state = !stored.ok() ? LOAD_DATA_FAILED : stored->map().empty() ? LOAD_DATA_EMPTY : LOAD_DATA_SUCCESS;
    if (stored.ok()) CountDays(*stored);
}

void ChallengeLockManager_Script::CountDays(const Value& stored) {
    for (const auto& [key, day] : stored.map()) {
        if (const std::string* date = day["tanggal"].asText()) mapTanggal.insert(*date);
        else LogWrite(text("the day ", key, " has no date: skipped"));
    }
    // insert tells whether today is new, so a second start on the same day writes nothing.
    if (mapTanggal.insert(tanggal).second)
        backend.update({{DaysOfThisInstall() / tanggal, Value::Map{{"tanggal", tanggal}}}});
    // The count never falls: with 3 in store and 1 day read, it stays 3.
    store().setChallengeLock(std::max(store().getChallengeLock(0), int(mapTanggal.size())));
    isNumUpdateAvailable = true;
}

int ChallengeLockManager_Script::CheckChallengeLock() {
    const int days = challengeLockDisable ? kDaysWithoutLocks : store().getChallengeLock(0);
    if (days < 2) return days;
    if (!challengeLockDisable) toast("SELAMAT_CHALLENGE_UNLOCK", 5);
    ShowLocks(challengeLockDay2, false);
    if (days >= 3) ShowLocks(challengeLockDay3, false);
    return days;
}

void ChallengeLockManager_Script::onUpdate() {
    // The time is added only while the state is failed, as && stops before it. INITIAL keeps the
    // next frame from starting a second reading.
    if (state == LOAD_DATA_FAILED && (last_executed += Clock::realDelta) > kReadDaysAgain_s) {
        last_executed = 0;
        state = INITIAL;
        start(ValidateChallengeLock());
    }
    if (state == LOAD_DATA_SUCCESS) state = DONE;
    if (std::exchange(isNumUpdateAvailable, false)) CheckChallengeLock();
}

void ChallengeLockManager_Script::LogWrite(std::string_view pesan) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogChallengeLock, "ChallengeLockManager", pesan);
}
