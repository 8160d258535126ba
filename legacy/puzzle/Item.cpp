/*
 * Exposes items and their list by name, and edits or draws from that list.
 */
#include "legacy/puzzle/Item.hpp"

#include "engine/flat/flat_view.hpp"

static auto puzzleItemExposed =
    Exposed<Item>("Item").FIELD(itemName).FIELD(itemIcon).text("itemColor", colourField(&Item::itemColor));
static auto puzzleItemsExposed = Exposed<ItemManger>("ItemManger").FIELD(items);

void ItemManger::AddItem(Ref<Item> addItem) {
    if (std::ranges::find(items, addItem) == items.end()) items.push_back(addItem);
}

void ItemManger::RemoveItemAt(int inex) {
    if (inex < itemCount()) items.erase(items.begin() + inex);
}

ItemManger::Items ItemManger::GetRandomItems(int count) const {
    // The draw works on a copy, because level files refer to items by their place in `items`.
    Items drawn = items;
    if (count >= itemCount()) return drawn;
    chance.shuffle(drawn);
    drawn.resize(size_t(count));
    return drawn;
}
