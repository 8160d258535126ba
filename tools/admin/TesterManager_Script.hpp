#pragma once
#include "engine/core.hpp"

class Widget;

/// The testers' overlay.
class TesterManager_Script : public Component {
public:
    static inline Instance<TesterManager_Script> instance;
    Ref<Widget> textNamaTesting;   ///< names the dance or effect that was tried last
};
