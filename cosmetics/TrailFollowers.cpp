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
    Exposed<Garuda_Script>("Garuda_Script")
        .field("kiri", &Garuda_Script::kiri)
        .field("kanan", &Garuda_Script::kanan)
        .field("trail1", &Garuda_Script::trail1)
        .field("trail2", &Garuda_Script::trail2);
static auto tigerExposed =
    Exposed<Tiger_Script>("Tiger_Script")
        .field("kakiDepanKiri", &Tiger_Script::kakiDepanKiri)
        .field("kakiDepanKanan", &Tiger_Script::kakiDepanKanan)
        .field("kakiBelakangKiri", &Tiger_Script::kakiBelakangKiri)
        .field("kakiBelakangKanan", &Tiger_Script::kakiBelakangKanan)
        .field("trail1", &Tiger_Script::trail1)
        .field("trail2", &Tiger_Script::trail2)
        .field("trail3", &Tiger_Script::trail3)
        .field("trail4", &Tiger_Script::trail4);
