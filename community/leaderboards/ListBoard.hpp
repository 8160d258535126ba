#pragma once
#include <algorithm>
#include <climits>
#include <optional>
#include <string>
#include <vector>

#include "backend/server/backend.hpp"
#include "community/leaderboards/Board.hpp"
#include "community/leaderboards/BoardFrame.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "engine/ui/widgets.hpp"

/// How a board's rows are kept and laid out.
struct ListRules {
    const char* name;            ///< in the log
    bool isCached = true;        ///< by the hub
    bool lastRowFirst = false;   ///< of copied rows; slots are always filled from the first on
    bool closesGaps = false;     ///< a row that is not shown leaves its slot to the next
    bool tellsLastUpdate = false;
    bool noRowsAreEmpty = false;   ///< an answer that ends before its first row counts as an empty one
};

/// A board of rows: where they come from (shipped file, the hub's cache, the backend), and how they get on the screen.
template <class Row, class View>
class ListBoard : public Board {
public:
    using Rows = std::vector<Row>;
    Rows rows;   ///< of the last read
    Ref<View> rowTemplate;
    std::vector<Ref<View>> rowViews;   ///< its copies
    std::vector<Ref<View>> slots;      ///< in their place, on a STATIC board

protected:
    ListBoard(LoadRules loading, ListRules listing) : Board(loading), listing(listing) {}

    // ---- what each board does in its own way
    virtual Query Question() const = 0;
    virtual int64_t CacheMinutes() const { return GlobalClass::MINIMUM_DURASI_RELOAD; }
    virtual bool IsServerAllowed() const { return true; }
    virtual void TakeShippedRows() {}              ///< while it is not
    virtual void ReorderKlasemen(Rows&) const {}   ///< may also add rows that the backend has not
    virtual bool IsShown(const Row&) const { return true; }
    virtual int MostRows() const { return INT_MAX; }
    /// `shown` counts the rows that were drawn before, `place` is the row's own in the list, from 1.
    virtual void Fill(View& view, const Row& row, int shown, int place) = 0;
    virtual Ref<Widget> ProgressLabel(View&) const { return nullptr; }   ///< of a slot: it says that the board loads
    virtual std::string TimeText(const Row&) const { return {}; }

    BoardFrame& frame() const { return *object().template get<BoardFrame>(); }

    void TakeRows(Rows read) {
        rows = std::move(read);
        state = rows.empty() && listing.noRowsAreEmpty ? LOAD_DATA_EMPTY : LOAD_DATA_SUCCESS;
    }

    View& AddView() {
        return *rowViews.emplace_back(frame().rowContainer->add(rowTemplate, text("row-", rowViews.size() + 1)));
    }

    void Clear() override {
        drawing.end();
        if (tipe_data == STATIC) return;
        rows.clear();
        DestroyViews();
        frame().ShowLastUpdate({});
        if (auto* list = dynamic_cast<Scroll*>(frame().rowContainer.get())) list->toStart();
    }
    void LoadData() override { start(Read(dataPath)); }   // one that has timed out may still bring the rows
    void LoadUI() override { drawing.restart(Draw()); }

    void ShowProgressUI() override {
        if (rowViews.empty()) frame().ShowProgress();   // rows that are read again stay in sight
        for (const auto& slot : slots)
            if (const auto label = ProgressLabel(*slot)) label->text(kLoading);
    }
    virtual void HideProgressUI() {
        frame().ShowRows();
        for (const auto& slot : slots)
            if (const auto label = ProgressLabel(*slot); label && label->text() == kLoading) label->text("");
    }
    void ShowNoConnection() override {
        HideProgressUI();
        if (!HasRowsInSight()) frame().ShowFailure();
    }
    void GiveUp() override {
        if (state == LOAD_DATA_FAILED) return ShowNoConnection();
        HideProgressUI();
        if (HasRowsInSight()) return;
        frame().ShowNotice(IsOfDuels() && !HasSubject() ? "SELECT_MATCH_FIRST" : "UI_BOARD_EMPTY");
    }

private:
    static constexpr const char* kLoading = "Loading..";

    bool HasRowsInSight() const { return !rowViews.empty() || (tipe_data == STATIC && !rows.empty()); }

    /// The board may have gone on to another path by the time the answer comes.
    Routine Read(std::string path) {
        co_await RealSeconds(kBeforeRead_s);
        if (path != dataPath) co_return;
        if (!IsServerAllowed()) co_return TakeShippedRows();
        if (listing.isCached)
            if (const std::any kept = Cached(path, CacheMinutes()); const auto* list = std::any_cast<Rows>(&kept))
                co_return TakeRows(*list);

        const auto answer = co_await backend.list(PlaceOf(path), Question());
        std::optional<Rows> read;
        if (answer.ok()) read = Parse(*answer);
        if (read && !answer->empty() && listing.isCached) Cache(path, *read);
        if (path != dataPath) co_return;
        if (!read) state = LOAD_DATA_FAILED;
        else if (answer->empty() && read->empty()) state = LOAD_DATA_EMPTY;
        else TakeRows(std::move(*read));
    }

    /// Nothing when a child is no record.
    std::optional<Rows> Parse(const std::vector<Child>& children) const {
        Rows read;
        for (const Child& child : children) {
            if (!child.value.exists()) {
                MyLogger::LogAE(text("RetrieveData", listing.name, " item is Kosong. Entah Kenapa."));
                break;
            }
            if (!child.value.isMap()) return {};
            read.push_back(Row::FromRecord(child.value));
            MyLogger::Log(text("Cek Iterate :: ", read.size() - 1, "-", read.back().GetString()));
        }
        ReorderKlasemen(read);
        return read;
    }

    Routine Draw() {
        co_await RealSeconds(kBeforeDrawing_s);
        const int shown = tipe_data == STATIC ? LoadUIStatic() : LoadUIDynamic();
        drawn = true;
        HideProgressUI();
        if (shown == 0) frame().ShowNotice("UI_BOARD_EMPTY");
        if (listing.tellsLastUpdate) UpdateUI_LastUpdate();
    }

    int LoadUIStatic() {
        int shown = 0;
        for (size_t i = 0; i < slots.size() && !rows.empty(); ++i) {
            slots[i]->object().setActive(true);
            if (i >= rows.size() || !IsShown(rows[i])) continue;
            Fill(*slots[listing.closesGaps ? size_t(shown) : i], rows[i], shown, int(i) + 1);
            ++shown;
        }
        return shown;
    }

    int LoadUIDynamic() {
        DestroyViews();
        const int most = MostRows();
        int shown = 0;
        for (size_t i = 0; i < rows.size() && shown < most; ++i)
            if (const Row& row = rows[listing.lastRowFirst ? rows.size() - 1 - i : i]; IsShown(row))
                Fill(AddView(), row, shown++, int(i) + 1);
        return shown;
    }

    void DestroyViews() {
        for (const auto& view : std::exchange(rowViews, {}))
            if (view) destroy(view->object());
    }

    void UpdateUI_LastUpdate() {
        const auto newest = std::ranges::max_element(rows, {}, &Row::last_update);   // the first of equal ones
        frame().ShowLastUpdate(newest == rows.end() ? std::string() : TimeText(*newest));
    }

    ListRules listing;
    Run drawing;
};

/// `slotsName` is what the board calls its slots.
template <class T>
Exposed<T> ExposedList(const char* name, const char* slotsName) {
    return ExposedBoard<T>(name)
        .FIELD(tipe_data)
        .FIELD(rowTemplate)
        .field(slotsName, &T::slots)
        .optional();   // else copies of the template
}
