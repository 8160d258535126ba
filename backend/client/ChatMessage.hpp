#pragma once
#include "backend/server/backend.hpp"

/// FirebaseManagement::SendChat under a key of the sender's own, for who wants to ask afterwards what came of it.
Request<void> SendChatMessage(const std::string& key, std::string_view channelId, std::string_view nama,
                              std::string_view asal, std::string_view pesan);

/// The team whose crest stands beside the player's messages: that of his match, before the first one his favourite.
int TeamOfSender();
