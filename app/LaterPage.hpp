#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class Widget;
class Popup;

/// A page of the game that opens in a later season: its real name, its picture, and the way back.
class LaterPage : public Component {
public:
    static inline Instance<LaterPage> instance;
    void Show(std::string_view name, std::string_view art, std::function<void()> back);
    void Show(std::string_view name, PicturePtr picture, std::function<void()> back);
    void Klik_Back();

    Ref<Popup> page;
    Ref<Widget> title, picture;

private:
    std::function<void()> back_;
};
