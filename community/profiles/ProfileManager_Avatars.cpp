/*
 * Lets the player choose a built-in avatar, either in a pop-up that is leafed through or from four
 * faces beside the form of a new player. Everything turns on selectedIndexAvatar, a position in
 * the shuffled listAvatar and not in the fixed table. GenerateAvatarArr therefore has to run
 * before the rest. Because positions change with each shuffle, a choice is stored by file name,
 * and ShowChosenAvatar turns that name back into a position.
 */
#include <algorithm>

#include "backend/files/StorageManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"

/// Boards and chats of other players know avatars by these names; the order is fixed.
static constexpr const char* arrAvatar[] = {
    "avatar_man_6.jpg",    "avatar_woman_1.jpg",  "avatar_man_1.jpg",    "avatar_man_2.jpg",    "avatar_woman_2.jpg",
    "avatar_man_3.jpg",    "avatar_woman_3.jpg",  "avatar_man_5.jpg",    "avatar_woman_4.jpg",  "avatar_man_4.jpg",
    "avatar_woman_5.jpg",  "avatar_woman_6.jpg",  "avatar_kopi.jpg",     "avatar_masker.jpg",   "avatar_virus.jpg",
    "avatar_joker.jpg",    "avatar_other_1.jpg",  "avatar_other_2.jpg",  "avatar_other_3.jpg",  "avatar_other_4.jpg",
    "avatar_other_5.jpg",  "avatar_other_6.jpg",  "avatar_other_7.jpg",  "avatar_other_8.jpg",  "avatar_other_9.jpg",
    "avatar_other_10.jpg", "avatar_other_11.jpg", "avatar_other_12.jpg", "avatar_other_13.jpg", "avatar_other_14.jpg",
    "avatar_other_15.jpg", "avatar_other_16.jpg", "avatar_other_17.jpg", "avatar_other_18.jpg", "avatar_other_19.jpg",
    "avatar_other_20.jpg", "avatar_other_21.jpg", "avatar_other_22.jpg", "avatar_other_23.jpg", "avatar_some_1.jpg",
    "avatar_some_2.jpg",   "avatar_some_3.jpg",   "avatar_some_4.jpg",   "avatar_some_5.jpg",   "avatar_some_6.jpg",
    "avatar_some_7.jpg",   "avatar_some_8.jpg",   "avatar_some_9.jpg",   "avatar_some_10.jpg",  "avatar_some_11.jpg",
    "avatar_some_12.jpg",  "avatar_some_13.jpg",  "avatar_some_14.jpg",  "avatar_some_15.jpg",  "avatar_some_16.jpg",
    "avatar_some_17.jpg"};
// Stops the build when the number of names changes; a changed order would pass unnoticed.
static_assert(std::size(arrAvatar) == 56);

static PicturePtr pictureNamed(const std::string& file) {
    return StorageManager_Script::instance->GetImageSpriteFromLocal(file);
}

// The index counts in the fixed order, as AvatarItem::index does. A position in listAvatar would
// give another avatar's name here.
std::string ProfileManager_Script::getAvatarFileName(int index) {
    check(index >= 0 && size_t(index) < std::size(arrAvatar), "there is no avatar ", index);
    return arrAvatar[index];
}

void ProfileManager_Script::GenerateAvatarArr() {
    listAvatar.clear();
    // The size before each push is the entry's place in the table, so the index survives the
    // shuffle below.
    for (const char* name : arrAvatar) listAvatar.push_back({name, int(listAvatar.size())});
    chance.shuffle(listAvatar);
}

// The list must not be empty, or the remainder would divide by zero.
std::string ProfileManager_Script::AvatarOnShow() const {
    return listAvatar[size_t(selectedIndexAvatar) % listAvatar.size()].filename;
}

// ---- the chooser ----------------------------------------------------------------------------------------------------

void ProfileManager_Script::ShowAvatar() {
    // Tiles are built once and reused, and tile i keeps the face of listAvatar[i]. Shuffling again
    // after that would make the tiles show other avatars than the ones they select.
    if (avatarGrid->object().children().empty())
        for (int i = 0; i < int(listAvatar.size()); ++i) {
            const auto tile = avatarGrid->add(avatarTemplate, text("avatar-", i));
            tile->value(text(i));
            tile->find<Image>("face")->picture(pictureNamed(listAvatar[size_t(i)].filename));
        }
    for (int i = 0; i < int(listAvatar.size()); ++i)
        avatarGrid->find<Button>(text("avatar-", i))->chosen(i == selectedIndexAvatar);
    avatarImage->picture(pictureNamed(AvatarOnShow()));
    popupAvatar->show();
}
void ProfileManager_Script::HideAvatar() { popupAvatar->hide(); }

void ProfileManager_Script::ShowAvatar_At(int position) {
    const int count = int(listAvatar.size());
    // Wraps round at both ends: with 56 avatars, -1 becomes 55 and 56 becomes 0. Adding count
    // first matters because the remainder of a negative number is negative in C++.
    selectedIndexAvatar = (position + count) % count;
    ShowAvatar();
}
void ProfileManager_Script::ShowAvatar_Next() { ShowAvatar_At(selectedIndexAvatar + 1); }
void ProfileManager_Script::ShowAvatar_Prev() { ShowAvatar_At(selectedIndexAvatar - 1); }

// Makes the selected avatar the player's picture, both on this install and through Write. The
// selection has to be set before the call, as Klik_Face does together with isOnAvatarMode, which
// OfferFaces needs to mark a face.
void ProfileManager_Script::ApplyFromAvatar() {
    const std::string avatar = AvatarOnShow();
    ShowPicture(pictureNamed(avatar));
    SetUseAvatar(1);
    SetUseAvatarName(avatar);
    GlobalClass::instance->setProfileAvatar(avatar);
    ForgetPhoto();
    Write({{"useAvatar", true}, {"avatar", avatar}});
    uploadWindow->close();
    OfferFaces();   // another one bears the mark
}

void ProfileManager_Script::OfferFaces() {
    constexpr int kOffered = 4;
    faces->show(!HasNickname());
    // The first avatar is only selected and shown at this point; the stored avatar name is set in
    // ApplyFromAvatar.
    if (!HasNickname() && !HasPicture()) {   // one is chosen from the start: nobody is sent back for it
        selectedIndexAvatar = 0;
        isOnAvatarMode = true;
        ShowPicture(pictureNamed(AvatarOnShow()));
    }
    if (faces->object().children().empty())
        for (int i = 0; i < kOffered; ++i) {
            const auto face = faces->add(faceTemplate, text("face-", i));
            face->value(text(i));
            face->find<Image>("face")->picture(pictureNamed(listAvatar[size_t(i)].filename));
        }
    // No face is marked while isOnAvatarMode is off, or when the selection lies beyond the first
    // four, say at 7 after leafing through the pop-up.
    for (int i = 0; i < kOffered; ++i)
        faces->find<Button>(text("face-", i))->chosen(isOnAvatarMode && i == selectedIndexAvatar);
}

// The faces show the first entries of listAvatar, so a face's position serves directly as the
// selection.
void ProfileManager_Script::Klik_Face(int position) {
    selectedIndexAvatar = position;
    isOnAvatarMode = true;
    popupWarningImageUpload->hide();
    ApplyFromAvatar();
}

/// The avatar of an earlier run counts as chosen, as long as there is no photo.
void ProfileManager_Script::ShowChosenAvatar() {
    // Leaves the picture alone if an avatar is already selected, a photo was taken in this run, or
    // one lies in the cloud.
    if (isOnAvatarMode || profileImageValidated || GetUseAvatar() != 1 || GetInfoUploadPictureDone() == 1) return;
    const auto chosen = std::ranges::find(listAvatar, GetUseAvatarName().value_or(""), &AvatarItem::filename);
    // A stored name that is not in the table changes nothing.
    if (chosen == listAvatar.end()) return;
    isOnAvatarMode = true;
    selectedIndexAvatar = int(chosen - listAvatar.begin());
    ShowPicture(pictureNamed(chosen->filename));
}
