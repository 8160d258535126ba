#pragma once
#include <map>
#include <string>
#include <vector>

#include "backend/server/rules.hpp"
#include "backend/server/tree.hpp"

class Players;
class Postgres;
struct Visitor;

/// What the calls of a question ask for and bring. Throws Refused for what nobody may send.

/// Lists are maps from "0" on.
template <class Take>
void forEach(const Value& list, int most, Take take) {
    if (std::ssize(list.map()) > most) throw Refused("this is too much at once");
    for (int i = 0; i < std::ssize(list.map()); ++i) take(list[std::to_string(i)]);
}

/// Nicknames that look alike have one place: so whoever asks for one that looks like another's finds it taken.
Path placeIn(const Value& call);
bool isNickname(const Path& place);

bool readsRows(const Value& call);
Query queryIn(const Value& call);
Value listed(const std::vector<Child>& children);

/// How much a question counts among what a player may write in a minute. Nobody speaks ten times in that, and nobody
/// fills the disk or the boards.
int writesIn(const Value& calls, size_t bytes);
int writesOf(size_t bytes);
std::map<Path, Value> changesOf(const Value& call, const Visitor& caller);
/// What a player sends is checked, signed and dated, and his older nickname goes with it.
void makeReady(std::map<Path, Value>& changes, const Visitor& caller, TreeDriver& tree, Postgres& database,
               Players& players, int64_t now_ms);
