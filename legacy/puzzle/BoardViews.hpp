#pragma once
#include <optional>
#include <vector>

#include "legacy/puzzle/GameLevel.hpp"
#include "legacy/puzzle/Pex_Tools.hpp"
#include "legacy/puzzle/Sprites.hpp"

/// An end of a line, in its item's colour.
class Game_ItemGUI : public Component {
public:
    void SetItem(Ref<Item> setItem);

    Ref<Item> item;
    Ref<SpriteRenderer> itemIconImage, itemFlashImage;
};

/// A cell of the board.
class Game_LatticeGUI : public Component {
public:
    bool isItemPoint() const { return lattice && lattice->isItemPoint; }
    Ref<Item> item() const { return lattice->item; }
    void SetLattice(const Lattice* setLattice);
    void SetLine(bool up, bool down, bool left, bool right) const;   ///< which neighbours it has
    void IsClick(bool isClick) const;
    void ShowExclamation(bool isShow) const { exclamationIcon->setActive(isShow); }
    void ShowCrystal() const, GetCrystal() const;
    void IsComplete(bool complete) const;
    void SetPointColor(Colour color) const;
    void ShowAddEffect(Colour color) const;   ///< the pulse at a line's head
    void onStart() override;

    Ref<Object> crystal, clickBackground;
    Ref<SpriteRenderer> pointSprite, addEffectSprite;
    Ref<StrokeRenderer> upLine, rightLine;   ///< joints to the neighbours
    Ref<Object> exclamationIcon;             ///< no line covers it
    std::optional<Lattice> lattice;          ///< a copy of the level's
    Ref<SpriteRenderer> completeEffect;      ///< an end glows while its line is drawn
    Ref<SpriteRenderer> groundRender;        ///< only seen from the side
    Ref<Game_ItemGUI> itemGUI;
};

/// A stroke for each item's line.
class GameLineController : public Component {
public:
    struct LineObject {
        Ref<Item> item;
        Ref<StrokeRenderer> lineRender;
        std::vector<Vec3> path;
    };
    LineObject& DrawLine(Ref<Item> item, std::vector<Vec3> linePath);
    LineObject* GetLineObject(Ref<Item> thisItem);
    LineObject& AddLineObject(Ref<Item> thisItem);
    static void SetLineComplete(const LineObject* setLine);
    void onStart() override { lineRender = findAll<StrokeRenderer>(object()).at(0); }

    Ref<StrokeRenderer> lineRender;   ///< the first line's; the others' are copies
    std::vector<LineObject> lineObjects;
};

/// Frames the board: from a corner, or straight from above.
class Game_Camera : public Pex_ComponentSingletonObject<Game_Camera> {
public:
    void onStart() override;

    Ref<SpriteCamera> mainCamera;
    Ref<GameLevel> gameLevel;
    bool is3D = true;
};

/// Puts its object at a corner of the board.
class Scene_Anchors : public Component {
public:
    enum Anchors { Midder = 0, LeftUp, Up, RightUp, Left, Right, LeftBottom, Bottom, RightBottom };
    void onStart() override;

    Anchors anchors = Midder;
    Ref<GameLevel> gameLevel;
};
