#pragma once
#include "engine/core.hpp"

class Popup;

/// Shows one panel at a time: opening one closes the one before. Also keeps what the two volume sliders say.
class PanelManager : public Component {
public:
    void OpenPanel(Ref<Popup> panel);
    void CloseCurrent();
    void setMenuAudio();   ///< from the slider tagged "menu_volume"
    void setGameAudio();   ///< from the slider tagged "game_volume"

    void onEnable() override;

    Ref<Popup> initiallyOpen;

private:
    Ref<Popup> m_Open;
};
