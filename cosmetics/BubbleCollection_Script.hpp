#pragma once
#include <array>
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class Effect;
class Widget;

/// One picture of the gallery.
class BubbleScript : public Component {
public:
    int id = 0;   ///< its place in the grid
    Ref<Widget> icon, bg;
};

/// The gallery of pictures that a burst can throw: the game's own, then all that were captured in this run.
class BubbleCollection_Script : public Component {
public:
    static inline Instance<BubbleCollection_Script> instance;

    void Klik_Open();
    void AddCustomBubbleTexture(const PicturePtr& texture);
    void Klik_Bubble_Pilih(const BubbleScript& item);

    void onStart() override;

    static inline std::array<PicturePtr, 15> arrBubbleTexture;   ///< the game's own
    std::vector<PicturePtr> listCustomTexture;
    std::vector<Ref<BubbleScript>> listBubbleScript;
    PicturePtr bubbleSelected;   ///< the last choice
    int bubble_id = -1;

    // ---- of the scene
    Ref<Object> popupGallery;
    Ref<Widget> grid;
    Ref<BubbleScript> itemTemplate;
    Ref<Effect> particleMaterial;   ///< throws what is chosen

private:
    void BuildMissingItems();
    const PicturePtr& PictureAt(size_t place) const;
};
