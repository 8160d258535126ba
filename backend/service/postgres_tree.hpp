#pragma once
#include <memory>
#include <string>

#include "backend/server/tree.hpp"
#include "backend/service/postgres.hpp"

/// One database for many services. Throws Outrun, too: then the same call may well succeed now.
std::unique_ptr<TreeDriver> openPostgresTree(std::shared_ptr<Postgres> database);
/// The same with a connection of its own.
std::unique_ptr<TreeDriver> openPostgresTree(const std::string& place);
/// Makes the tables that are missing. To be called once before the first tree is opened.
void preparePostgres(const std::string& place);
