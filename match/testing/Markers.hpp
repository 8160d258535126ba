#pragma once
#include "engine/core.hpp"

class Wires;

/// Something that players never see, and that is drawn while the developers look at the scene's marks.
class SceneMarker : public Component {
public:
    virtual void DrawMarker(Wires& wires) const = 0;
};

/// Where a man of either team is to stand.
class PosisiPemainScript : public SceneMarker {
public:
    enum Tipe { TIPE_KITA = 0, TIPE_LAWAN = 1 };
    void DrawMarker(Wires& wires) const override;

    Vec3 posisi;
    Tipe tipePosisi = TIPE_KITA;
};

/// Any other place: a yellow cube.
class DummyPosisi : public SceneMarker {
public:
    void DrawMarker(Wires& wires) const override;

    Vec3 v3{0.5f, 0.5f, 0.5f};   ///< m: its edges
};
