/*
 * Puts the package id into the store address once at the start and opens that page on demand;
 * without an address, Open just logs.
 */
#include "core/AppRating.hpp"

#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"

static auto ratingExposed = Exposed<AppRating>("AppRating").HANDLER(Open);

void AppRating::onStart() { url = Utiliti::replace(AndroidRatingURI, "{0}", Machine::packageId); }

void AppRating::Open() {
    if (url.empty()) logLine("Unable to open URL, invalid OS");
    else Machine::openLink(url);
}
