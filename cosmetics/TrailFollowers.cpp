// The beasts among the fireballs draw bands of light with the tips of their wings and with their paws.
#include "engine/core.hpp"

class Garuda_Script : public Component {
public:
    Ref<Object> kiri, kanan;   ///< the tips: left, right
    Ref<Object> trail1, trail2;

    void onUpdate() override {
        trail1->position(kiri->position());
        trail2->position(kanan->position());
    }
};

class Tiger_Script : public Component {
public:
    Ref<Object> kakiDepanKiri, kakiDepanKanan, kakiBelakangKiri, kakiBelakangKanan;   ///< fore paws, hind paws
    Ref<Object> trail1, trail2, trail3, trail4;

    void onUpdate() override {
        trail1->position(kakiDepanKiri->position());
        trail2->position(kakiDepanKanan->position());
        trail3->position(kakiBelakangKiri->position());
        trail4->position(kakiBelakangKanan->position());
    }
};

static auto garudaExposed =
    Exposed<Garuda_Script>("Garuda_Script").FIELD(kiri).FIELD(kanan).FIELD(trail1).FIELD(trail2);
static auto tigerExposed =
    Exposed<Tiger_Script>("Tiger_Script")
        .FIELD(kakiDepanKiri)
        .FIELD(kakiDepanKanan)
        .FIELD(kakiBelakangKiri)
        .FIELD(kakiBelakangKanan)
        .FIELD(trail1)
        .FIELD(trail2)
        .FIELD(trail3)
        .FIELD(trail4);
