#include "monetisation/Iklan.hpp"

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

constexpr std::string_view DELIMITER_ROW = "xRRx", DELIMITER_COL = "xCCx";

std::string Iklan::GetString() const {
    const std::string fields[] = {
        firebase_key,      pesan,          gambar,           video,          link,         text(display_mode),
        start_date,        end_date,       text(start_time), text(end_time), text(status), text(periodic),
        text(last_update), last_update_str};
    std::string out;
    for (const auto& field : fields) {
        out += field;
        out += DELIMITER_COL;
    }
    return out;
}

void Iklan::save() {
    if (listIklan.empty()) return;
    std::string all;
    for (const Iklan& advert : listIklan) {
        all += advert.GetString();
        all += DELIMITER_ROW;
    }
    GlobalClass::instance->saveData(TABLE, all);
}

void Iklan::Load() {
    const std::string stored = GlobalClass::instance->getData(TABLE, "");
    if (Utiliti::length(stored) <= 3) return;
    listIklan.clear();
    std::vector<int>* const lists[] = {
        &listIklanBreakEvent, &listIklanTimeBased, &listIklanOnceDaily, &listIklanPeriodic};
    for (auto* list : lists) list->clear();
    for (const auto& row : Utiliti::split(stored, DELIMITER_ROW)) {
        auto f = Utiliti::split(row, DELIMITER_COL);
        if (f.size() < 2) continue;
        f.resize(14);
        Iklan advert;
        advert.firebase_key = f[0], advert.pesan = f[1], advert.gambar = f[2], advert.video = f[3], advert.link = f[4];
        advert.display_mode = Utiliti::parseInt(f[5]);
        advert.start_date = f[6], advert.end_date = f[7];
        advert.start_time = Utiliti::parseInt(f[8]), advert.end_time = Utiliti::parseInt(f[9]);
        advert.status = Utiliti::parseInt(f[10]), advert.periodic = Utiliti::parseInt(f[11]);
        advert.last_update = Utiliti::parseLong(f[12]), advert.last_update_str = f[13];
        if (advert.display_mode >= 0 && advert.display_mode < 4)
            lists[advert.display_mode]->push_back(int(listIklan.size()));
        listIklan.push_back(std::move(advert));
    }
}
