#pragma once
#include "backend/server/rules.hpp"

/// Whether the player may show himself under that name: it is not another player's nickname, nor kept for moderators.
/// `beside` is any place in the tables of the same build.
bool mayBear(const Caller& caller, std::string_view name, const Path& beside, TreeDriver& tree);
