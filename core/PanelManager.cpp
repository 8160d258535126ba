/*
 * Tracks the one open panel in m_Open and moves the sliders' values into GlobalClass. OpenPanel
 * brings the new panel to the front, closes the old one and then records the new one.
 */
#include "core/PanelManager.hpp"

#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"

static auto panelsExposed =
    Exposed<PanelManager>("PanelManager")
        .FIELD(initiallyOpen)
        .HANDLER(OpenPanel)
        .HANDLER(CloseCurrent)
        .HANDLER(setMenuAudio)
        .HANDLER(setGameAudio);

void PanelManager::onEnable() {
    if (initiallyOpen) OpenPanel(initiallyOpen);
}

void PanelManager::OpenPanel(Ref<Popup> panel) {
    // Without this, asking for the open panel again would close and reopen it.
    if (panel == m_Open) return;
    Object& object = panel->object();
    object.moveTo(object.parent()->children().size() - 1);   // above its siblings
    // Must come before m_Open changes, or it would close the new panel.
    CloseCurrent();
    m_Open = panel;
    panel->open();   // one that is still closing turns round
}

void PanelManager::CloseCurrent() {
    if (m_Open) m_Open->close();
    m_Open = nullptr;
}

// An object with this tag and a Slider on it must exist when the handler runs.
static float ValueOfSlider(std::string_view tag) { return findTag(tag)->get<Slider>()->value(); }
void PanelManager::setMenuAudio() { GlobalClass::SetMenuVolume(ValueOfSlider("menu_volume")); }
void PanelManager::setGameAudio() { GlobalClass::SetGameVolume(ValueOfSlider("game_volume")); }
