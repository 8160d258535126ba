/*
 * Fills a grid with pictures and hands the tapped one to a particle effect. onStart loads the
 * built-in pictures and builds the grid; captured ones are appended later. A place in the grid
 * counts through both lists, built-in first, and serves as the item's id, so neither list may be
 * reordered once items exist.
 */
#include "cosmetics/BubbleCollection_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "engine/render/effect.hpp"
#include "engine/ui/picture.hpp"
#include "engine/ui/widgets.hpp"

static auto bubbleItemExposed = Exposed<BubbleScript>("BubbleScript").FIELD(icon).FIELD(bg);
static auto bubbleGalleryExposed =
    Exposed<BubbleCollection_Script>("BubbleCollection_Script")
        .FIELD(popupGallery)
        .FIELD(grid)
        .FIELD(itemTemplate)
        .FIELD(particleMaterial)
        .FIELD(bubble_id)
        .HANDLER(Klik_Open);

void BubbleCollection_Script::onStart() {
    for (size_t i = 0; i < arrBubbleTexture.size(); ++i)
        arrBubbleTexture[i] = painter().art(text("items/Bubble_", i + 1));
    BuildMissingItems();
}

void BubbleCollection_Script::Klik_Open() {
    AudioManager_Script::instance->PlayAudioKlik();
    popupGallery->setActive(true);
}

void BubbleCollection_Script::AddCustomBubbleTexture(const PicturePtr& texture) {
    listCustomTexture.push_back(texture);
    // Before the grid is built the texture just waits in the list, and onStart then makes its item
    // too.
    if (!listBubbleScript.empty()) BuildMissingItems();
}

const PicturePtr& BubbleCollection_Script::PictureAt(size_t place) const {
    // Place 14 is the last built-in picture; place 15 is entry 0 of listCustomTexture.
    return place < arrBubbleTexture.size() ? arrBubbleTexture[place]
                                           : listCustomTexture.at(place - arrBubbleTexture.size());
}

void BubbleCollection_Script::BuildMissingItems() {
    constexpr float kLongestSide = 84;
    // Starts after the items already built, so a repeated call adds just the new ones.
    for (size_t i = listBubbleScript.size(); i < arrBubbleTexture.size() + listCustomTexture.size(); ++i) {
        const Ref<BubbleScript> item = grid->add(itemTemplate, text("picture-", i));
        const Vec2 size = PictureAt(i)->size;
        item->id = int(i);
        item->icon->picture(PictureAt(i));
        // A 200 x 100 picture gets the height 84 * 100 / 200 = 42; square and tall ones keep the
        // template's height.
        if (size.x > size.y) item->icon->set("h", text(kLongestSide * size.y / size.x));
        item->bg->onTap(this, [this, item] { Klik_Bubble_Pilih(*item); });
        listBubbleScript.push_back(item);
    }
}

void BubbleCollection_Script::Klik_Bubble_Pilih(const BubbleScript& item) {
    bubble_id = item.id;
    for (const auto& each : listBubbleScript) each->bg->chosen(each->id == bubble_id);
    bubbleSelected = PictureAt(size_t(bubble_id));
    particleMaterial->picture = bubbleSelected->path;
}
