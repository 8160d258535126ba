#pragma once
#include <string>
#include <vector>

#include "sidegame/Listeners.hpp"

class ListBox;
class Widget;

/// A button with two faces.
class ToggleButton : public Component {
public:
    using ToggleButtonChanged = Listeners<bool /*_IsToggle*/>;   ///< true: the first face shows now
    void ToggleButtonPressed();
    void onEnable() override;

    Ref<Object> Content1, Content2, SelectedContent;
    ToggleButtonChanged ToggleButtonChangedEvent;

private:
    void Show(bool first);
};

/// A tab of a TabGroup. The chosen one takes no press.
class TabGroupItem : public Component {
public:
    bool TabSelected() const { return bSelected; }
    void TabSelected(bool selected);
    void RefreshForm();
    void TabClicked() { Selected.Raise(*this); }

    std::string Catagory;   ///< its name
    Ref<Widget> button;
    bool bSelected = false;
    Listeners<TabGroupItem&> Selected;
};

/// The tabs on and below its object, of which one is chosen.
class TabGroup : public Component {
public:
    using TabChanged = Listeners<const std::string&>;
    const std::string& SelectedTab() const { return selectedTab; }
    void SelectedTab(const std::string& name);   ///< an unknown one changes nothing
    bool ContainsTab(const std::string& name) const { return std::ranges::count(names, name) > 0; }
    void RefreshForm();
    void onEnable() override;

    TabChanged TabChangedEvent;
    std::vector<Ref<TabGroupItem>> Tabs;

private:
    void ValidateTabs();
    void TabSelected(const TabGroupItem& sender) { SelectedTab(sender.Catagory); }

    std::string selectedTab;
    std::vector<std::string> names;
};

/// A row of a ListBox, on a button.
class ListBoxItem : public Component {
public:
    void SetText(std::string_view _text);
    void SetIndex(int /*_index*/) {}
    void SetListBox(Ref<ListBox> _listBox) { MyListBox = _listBox; }
    void Selected();

    Ref<ListBox> MyListBox;
    int Index = 0;
    Ref<Widget> MyText;
    std::string ID;
};

/// Rows as wide as itself, of which one is chosen. What is asked wrongly throws.
class ListBox : public Component {
public:
    using ItemSelected = Listeners<const std::string&, const std::string&>;   ///< the row's text and its ID
    void SetPrefab(Ref<Object> _prefab);
    void Refresh();
    Ref<Object> AddItem(std::string_view _name, std::string_view _ID);
    void Selected(ListBoxItem& _item);
    void SetSelectedIndex(int _index);
    void Clear();
    void onEnable() override { Refresh(); }

    Ref<Widget> MyGrid;   ///< lays the rows out
    ItemSelected ItemSelectedEvent;
    int CurrentIndex = 0;
    std::vector<Ref<ListBoxItem>> Items;
    Ref<ListBoxItem> SelectedItem;

private:
    Ref<Object> ListBoxItemPrefab;
};
