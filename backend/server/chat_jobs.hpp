#pragma once
#include "backend/server/tree.hpp"

/// Messages come in a queue of their own, "soccer_chat_v2_temp". From there they go to their channel, or first to the
/// moderators: where there are any, unless MODERASI_CHAT is 0. What these hold lies in "soccer_chat_temp" until one of
/// them gives it the status 1, or removes it.
class ChatJobs {
public:
    static bool wants(const Path& record);
    static void run(TreeDriver& tree, const Path& record);
};
