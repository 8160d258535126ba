#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "content/ContentRecord.hpp"
#include "engine/core.hpp"

class Path;
class Value;
class Widget;

/// What promotions and quotes have in common.
struct PromotedRecord {
    PromotedRecord() = default;
    explicit PromotedRecord(const Value& record);

    std::string firebase_key;       ///< names it in the statistics
    std::string judul, deskripsi;   ///< title, which is not shown, and words
    std::string image_url;          ///< location of its picture among the backend's files
    std::string link;
    int enabled = 0;
};

/// A list of this build's records that is read from the backend, again and again until it has come.
class PromotedList : public Component, public Loading {
public:
    void onStart() override;
    void onEnable() override;
    void onUpdate() override;

    LoadStatus state = NONE;
    bool isLoadUI = false;     ///< showing the list that was read last has begun
    float last_executed = 0;   ///< s since a read failed or found nothing
    int empty_trial = 1;       ///< each empty answer makes the next wait longer

protected:
    virtual Path Node() const = 0;
    virtual void Keep(const std::vector<Value>& records) = 0;
    virtual void LoadUI() = 0;
    virtual void NoteEmptyRecord() const = 0;
    Routine StartAsync();   ///< reads once store, backend and files are ready
    Run starting;

private:
    Routine LoadData();
    Routine LoadUISoon();
    Run reading, showing;
};

/// Shows one such record: fetches its picture and opens its link.
class PromotedCard : public Component {
public:
    void onUpdate() override;

    Ref<Widget> profileImage, deskripsiTxt;
    bool isLoadImage = false;   ///< the next frame fetches the picture

protected:
    virtual const PromotedRecord& Record() const = 0;
    virtual void LogWrite(std::string_view message) const = 0;
    void OpenLink(std::string_view event) const;

private:
    Routine LoadImage();
    Run loading;
};
