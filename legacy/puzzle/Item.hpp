#pragma once
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

/// What a pair of ends and the line between them have in common: their colour.
class Item : public Component {
public:
    PicturePtr GetUIShowTexture() const { return itemIcon.empty() ? nullptr : painter().art(itemIcon); }

    std::string itemName;
    std::string itemIcon;   ///< a drawing
    Colour itemColor;
};

/// The items that levels can be made with.
class ItemManger : public Component {
public:
    using Items = std::vector<Ref<Item>>;
    int itemCount() const { return int(items.size()); }
    void AddItem(Ref<Item> addItem);
    void RemoveItem(Ref<Item> removeItem) { std::erase(items, removeItem); }
    void RemoveItemAt(int inex);
    Ref<Item> GetItem(int inex) const { return inex < itemCount() ? items.at(size_t(inex)) : nullptr; }
    Items& GetAllItemList() { return items; }
    Items GetRandomItems(int count) const;   ///< all, in their order, when there are no more

    Items items;
};
