#pragma once
#include "backend/server/backend.hpp"
#include "engine/base/log.hpp"
#include "engine/scene/world.hpp"

/// Frames pass until the tool has done its work. False: something went wrong, and the log says what.
template <class Done>
bool runUntil(Done done) {
    const int faults = faultsLogged();
    while (!done() && faultsLogged() == faults) world.frame();
    return done();
}

template <class T>
Answer<T> AnswerTo(const Request<T>& request) {
    runUntil([&] { return request.over(); });
    if (!request.result().ok()) logLine("The backend did not do it: ", request.result().problem);
    return request.result();
}

/// In pages: a node can be longer than what a backend gives at once. False when one of them did not come.
template <class Take>
bool ForEachIn(const Path& node, Take take) {
    constexpr int kPage = 1000;
    for (Query page{.first = kPage};;) {
        const auto read = AnswerTo(backend.list(node, page));
        if (!read.ok()) return false;
        for (const Child& child : *read) take(child);
        if (int(read->size()) < kPage) return true;
        page.after = read->back().key;
    }
}
