/*
 * Reads a list of promoted records from the backend and keeps trying until it has them. The state
 * carries the work from frame to frame: INITIAL starts a read, LOAD_DATA_WAITING holds while it
 * runs, and its result leads either to building the cards or to a pause and another INITIAL.
 * Subclasses supply the place, keep the records and build the cards. A card loads its own picture,
 * from the cache when it is there.
 */
#include "community/profiles/PromotedList.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/machine.hpp"
#include "engine/scene/timer.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

constexpr float kPromotedStep_s = 0.5f, kPromotedAfterFailure_s = 25, kPromotedAfterEmpty_s = 50;

PromotedRecord::PromotedRecord(const Value& record)
    : firebase_key(record["firebase_key"].text()),
      judul(record["judul"].text()),
      deskripsi(record["deskripsi"].text()),
      image_url(record["image_url"].text()),
      link(record["link"].text()),
      enabled(Utiliti::ParseMapAsInt(record, "enabled")) {}

// ---- the list -------------------------------------------------------------------------------------------------------

void PromotedList::onStart() { starting.restart(StartAsync()); }

void PromotedList::onEnable() {
    if (state == LOAD_DATA_WAITING) state = INITIAL;   // being switched off has ended that read
}

Routine PromotedList::StartAsync() {
    // Reading needs the connection, and the cards' pictures need the file store, so the first read
    // waits for both.
    co_await Until([] {
        const auto* files = StorageManager_Script::instance.get();
        return FirebaseManagement::IsOnLine() && files && files->isInitDone;
    });
    state = INITIAL;
    isLoadUI = false;
}

void PromotedList::onUpdate() {
    if (state == INITIAL) {
        // Set before the routine starts, or the next frame would start the read again.
        state = LOAD_DATA_WAITING;
        reading.restart(LoadData());
    }
    // isLoadUI makes this happen once for each successful read; LoadData lowers it again when new
    // records are in.
    if (state == LOAD_DATA_SUCCESS && !std::exchange(isLoadUI, true)) showing.restart(LoadUISoon());
    if (state == LOAD_DATA_FAILED && hasPassed(last_executed, kPromotedAfterFailure_s)) state = INITIAL;
    // The pause grows with each empty answer: 100 s when empty_trial is 2, 150 s when it is 3.
    if (state == LOAD_DATA_EMPTY && hasPassed(last_executed, float(empty_trial) * kPromotedAfterEmpty_s))
        ++empty_trial, state = INITIAL;
}

Routine PromotedList::LoadData() {
    co_await GameSeconds(kPromotedStep_s);
    if (!backend.isOpen() || !FirebaseManagement::instance) co_return;   // the end of the start asks again
    const auto children = co_await backend.list(Node(), {"urutan"});
    // Failure is assumed until the records are complete, so leaving the loop early needs no
    // further step to bring about a new try.
    state = children.ok() && children->empty() ? LOAD_DATA_EMPTY : LOAD_DATA_FAILED;
    if (children->empty()) co_return;
    std::vector<Value> records;
    for (const Child& child : *children) {
        // A missing entry ends the list, and the records before it are kept. An entry of the wrong
        // kind below gives up the whole read, and Keep is not called.
        if (!child.value.exists()) {
            NoteEmptyRecord();
            break;
        }
        if (!child.value.isMap()) co_return;
        records.push_back(child.value);
    }
    Keep(records);
    state = LOAD_DATA_SUCCESS;
    isLoadUI = false;
}

Routine PromotedList::LoadUISoon() {
    co_await GameSeconds(kPromotedStep_s);
    LoadUI();
}

// ---- one record -----------------------------------------------------------------------------------------------------

void PromotedCard::onUpdate() {
    // Lowered as it is read, so a request starts one load; restart replaces one still running.
    if (std::exchange(isLoadImage, false)) loading.restart(LoadImage());
}

Routine PromotedCard::LoadImage() {
    std::string path = Record().image_url;
    if (path.size() < 3) co_return LogWrite("It has no picture.");
    // A name without one of the two endings gets one: "pics/cup" becomes "pics/cup.png". The cache
    // and the download both use the completed name.
    if (!path.ends_with("png") && !path.ends_with("jpg")) path += ".png";
    const std::string file = pathIn(Folders::files(), StorageManager_Script::CacheName(path));
    if (file.empty()) co_return LogWrite(text(path, " is no name for a picture."));
    if (!StorageManager_Script::instance->GetImageSpriteCache(path)) {
        const auto loaded = co_await backend.download(path, file);
        if (!loaded.ok()) co_return LogWrite(text(path, " was not loaded: ", loaded.problem));
        // Entered only after a successful download, so a failed one is not taken for cached and
        // can be tried again.
        StorageManager_Script::instance->SaveCacheNew_MetaAja(path);
    }
    // Both ways end here, whether the file was cached before or has just been loaded. If it cannot
    // be read, the card keeps its present picture.
    if (const auto picture = StorageManager_Script::instance->GetImageSpriteCache(path)) profileImage->picture(picture);
}

void PromotedCard::OpenLink(std::string_view event) const {
    // Only the logging depends on the instance; the link is opened either way.
    if (InGameState_Script::instance) InGameState_Script::FirebaseEventLog(event, Record().firebase_key, 1);
    Machine::openLink(Record().link);
}
