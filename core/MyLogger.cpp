/*
 * Passes messages to the log, and holds back those for developers unless MODE_APP is
 * MODE_DEVELOPMENT at the moment of the call.
 */
#include "core/MyLogger.hpp"

#include "core/GlobalClass.hpp"
#include "engine/base/log.hpp"

static void WriteInDevelopment(std::string_view message) {
    if (GlobalClass::MODE_APP == GlobalClass::MODE_DEVELOPMENT) logLine(message);
}

void MyLogger::InDevelopment::operator()(std::string_view message) const { WriteInDevelopment(message); }
void MyLogger2D::Log(std::string_view message) { logLine(message); }
void MyLogger2D::LogDev(std::string_view message) { WriteInDevelopment(message); }
