#pragma once
#include <string_view>

#include "engine/core.hpp"

class Widget;

/// What stands round the rows of every board: title, progress, a kind word in place of rows, the time of the newest.
/// It lies on the board's own object.
class BoardFrame : public Component {
public:
    void ShowProgress();
    void ShowRows();
    void ShowNotice(std::string_view key);
    void ShowFailure();
    void ShowLastUpdate(std::string_view when);   ///< empty: no line
    void Klik_Period(int periode);
    void Klik_TryAgain();

    Ref<Widget> headerText, loader, rowContainer, lastUpdateInfo;
    Ref<Widget> notice, noticeText, tryAgain;
};
