#include "cosmetics/OptionalSimple_Script.hpp"

#include "engine/ui/widget.hpp"

static auto optionRowExposed =
    Exposed<OptionalSimple_Script>("OptionalSimple_Script")
        .field("sumber", &OptionalSimple_Script::sumber)
        .field("index_", &OptionalSimple_Script::index_)
        .field("label", &OptionalSimple_Script::label)
        .handler("Klik", &OptionalSimple_Script::Klik);

void OptionalSimple_Script::SetEnable(bool chosen) { object().get<Widget>()->chosen(chosen); }
