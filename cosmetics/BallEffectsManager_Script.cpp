#include "cosmetics/BallEffectsManager_Script.hpp"

#include <algorithm>

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/OptionalSimple_Script.hpp"
#include "engine/ui/widget.hpp"

constexpr std::string_view kFirstBallEffects = "0-2-5";

static auto ballEffectsExposed =
    Exposed<BallEffectsManager_Script>("BallEffectsManager_Script")
        .field("popupBallEffects", &BallEffectsManager_Script::popupBallEffects)
        .field("parentUI", &BallEffectsManager_Script::parentUI)
        .field("rowTemplate", &BallEffectsManager_Script::rowTemplate)
        .field("arrLogo", &BallEffectsManager_Script::arrLogo)
        .field("selectedBallEffectsAnimasi", &BallEffectsManager_Script::selectedBallEffectsAnimasi)
        .handler("Klik_Open", &BallEffectsManager_Script::Klik_Open)
        .handler("Klik_Close", &BallEffectsManager_Script::Klik_Close);

void BallEffectsManager_Script::Klik_Open() {
    activeGameId = GlobalClass::GAME_ID_CHALLENGE_2D;
    GetActiveData();
    UpdateGUI();
    modeMulti = true;
    popupBallEffects->setActive(true);
}

void BallEffectsManager_Script::Klik_Close() { popupBallEffects->setActive(false); }

void BallEffectsManager_Script::Toggle(int index) {
    if (!modeMulti) mapActiveData = {index};
    else if (!std::erase(mapActiveData, index)) mapActiveData.push_back(index);
    SaveActiveData();
    UpdateGUI();
}

void BallEffectsManager_Script::Load(int gameId) {
    activeGameId = gameId;
    GetActiveData();
    selectedBallEffectsAnimasi = mapActiveData;
}

void BallEffectsManager_Script::GetActiveData() { SetActiveData(store().getData(text(TABLE, activeGameId), "")); }

void BallEffectsManager_Script::SetActiveData(std::string_view rows) {
    if (rows.empty()) store().saveData(text(TABLE, activeGameId), rows = kFirstBallEffects);
    mapActiveData.clear();
    for (const std::string& part : Utiliti::split(rows, "-")) {
        const int row = Utiliti::parseInt(part);
        if (part.empty() || row >= int(animasiSuksesLabelArr.size()) || Utiliti::isIn(row, mapActiveData)) continue;
        mapActiveData.push_back(row);
    }
}

void BallEffectsManager_Script::SaveActiveData() const {
    store().saveData(text(TABLE, activeGameId), Utiliti::listToString(mapActiveData));
}

void BallEffectsManager_Script::UpdateGUI() {
    for (size_t i = listUI.size(); i < animasiSuksesLabelArr.size(); ++i) {
        const auto row = listUI.emplace_back(parentUI->add(rowTemplate, text("trail-", i)));
        row->index_ = int(i);
        row->label->text(animasiSuksesLabelArr[i]);
        row->object().find<Widget>("logo")->art(arrLogo.at(i));
    }
    for (const auto& row : listUI) row->SetEnable(Utiliti::isIn(row->index_, mapActiveData));
}
