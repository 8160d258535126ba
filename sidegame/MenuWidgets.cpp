/*
 * Runs three small menu controls, a switch with two contents, a group of tabs and a list of rows,
 * and registers them with their fields and handlers under the names that layouts use. A pressed
 * row passes the press to its list, and a group subscribes to its tabs, so the choice is kept in
 * one place, by the owner. Each control changes its own state first and raises its event
 * afterwards, so listeners find it already up to date. A list needs its template from SetPrefab
 * before the first AddItem.
 */
#include "sidegame/MenuWidgets.hpp"

#include "engine/ui/widget.hpp"

static auto toggleButtonExposed =
    Exposed<ToggleButton>("ToggleButton").FIELD(Content1).FIELD(Content2).HANDLER(ToggleButtonPressed);
static auto tabGroupItemExposed =
    Exposed<TabGroupItem>("TabGroupItem").FIELD(Catagory).FIELD(button).HANDLER(TabClicked);
static auto tabGroupExposed = Exposed<TabGroup>("TabGroup");
static auto listBoxItemExposed = Exposed<ListBoxItem>("ListBoxItem").FIELD(MyText).HANDLER(Selected);
static auto listBoxExposed =
    Exposed<ListBox>("ListBox").FIELD(MyGrid).HANDLER(SetPrefab).HANDLER(SetSelectedIndex).HANDLER(Clear);

void ToggleButton::onEnable() {
    // Only a switch without a choice starts on its first content; one that was merely hidden keeps
    // what it had.
    if (!SelectedContent) Show(true);
}

void ToggleButton::ToggleButtonPressed() {
    Show(SelectedContent != Content1);
    ToggleButtonChangedEvent.Raise(SelectedContent == Content1);
}

void ToggleButton::Show(bool first) {
    Content1->setActive(first);
    Content2->setActive(!first);
    SelectedContent = first ? Content1 : Content2;
}

// ---- tabs -----------------------------------------------------------------------------------------------------------

void TabGroupItem::TabSelected(bool selected) {
    bSelected = selected;
    RefreshForm();
}

// The selected tab cannot be pressed, so a second tap on it raises nothing.
void TabGroupItem::RefreshForm() { button->interactable(!bSelected); }

void TabGroup::onEnable() {
    Tabs = findAll<TabGroupItem>(object());
    // Tabs that are off at this moment are left out until the group is enabled again.
    std::erase_if(Tabs, [](const auto& tab) { return !tab->object().active(); });
    ValidateTabs();
    // This runs at each enabling, but Listeners keeps one entry per listener and replaces its
    // handler, so a tab is not heard twice.
    for (const auto& tab : Tabs) tab->Selected.Subscribe(this, [this](TabGroupItem& sender) { TabSelected(sender); });
    RefreshForm();
}

void TabGroup::ValidateTabs() {
    names.clear();
    for (const auto& tab : std::exchange(Tabs, {})) {
        if (ContainsTab(tab->Catagory)) {
            logLine("Tab group contains non-unique groups");
            tab->TabSelected(true);
        } else {
            Tabs.push_back(tab);
        }
        names.push_back(tab->Catagory);
    }
}

void TabGroup::SelectedTab(const std::string& name) {
    // An unknown name changes nothing and raises no event.
    if (!ContainsTab(name)) return;
    selectedTab = name;
    RefreshForm();
    TabChangedEvent.Raise(name);
}

void TabGroup::RefreshForm() {
    for (const auto& tab : Tabs) tab->TabSelected(tab->Catagory == selectedTab);
}

// ---- list -----------------------------------------------------------------------------------------------------------

void ListBoxItem::SetText(std::string_view _text) {
    check(bool(MyText), "ListBoxItem: Text box not set");
    MyText->text(_text);
}

void ListBoxItem::Selected() {
    check(bool(MyListBox), "ListBoxItem: Object has no listbox");
    MyListBox->Selected(*this);
}

void ListBox::SetPrefab(Ref<Object> _prefab) {
    check(_prefab && _prefab->get<ListBoxItem>(), "ListBox: Prefab is not a listbox item");
    ListBoxItemPrefab = _prefab;
}

// In one column each cell is as wide as the list, and as high as the template.
void ListBox::Refresh() {
    if (ListBoxItemPrefab) MyGrid->set("cols", "1");
}

Ref<Object> ListBox::AddItem(std::string_view _name, std::string_view _ID) {
    check(bool(ListBoxItemPrefab), "ListBox: ListBoxItemPrefab is not set");
    Refresh();
    // Named by the number of rows before this one, so the first is item-0.
    const Ref<Object> row = MyGrid->add(ListBoxItemPrefab, text("item-", Items.size()));
    const Ref<ListBoxItem> item = Items.emplace_back(row->get<ListBoxItem>());
    item->SetListBox(this);
    item->SetText(_name);
    item->ID = _ID;
    return row;
}

void ListBox::Selected(ListBoxItem& _item) {
    _item.object().get<Widget>()->interactable(false);
    if (SelectedItem) SelectedItem->object().get<Widget>()->interactable(true);
    SelectedItem = _item;
    ItemSelectedEvent.Raise(_item.MyText->text(), _item.ID);
}

void ListBox::SetSelectedIndex(int _index) {
    check(_index >= 0 && _index < int(Items.size()), "Listbox: _index ", _index, " out of range");
    // Takes the same way as a press, so listeners hear this choice too.
    Selected(*Items[size_t(_index)]);
}

void ListBox::Clear() {
    // Items is emptied before the rows are destroyed, so nothing finds a dying row in it.
    // SelectedItem is dropped without an event.
    for (const auto& item : std::exchange(Items, {})) destroy(item);
    CurrentIndex = 0;
    SelectedItem = nullptr;
}
