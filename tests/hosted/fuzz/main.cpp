// Throws made-up questions at the service, under the sanitizers; from the top of the repository:
//
//     mkdir -p build/tmp/questions && build/sanitize/tests/fuzz-service -max_total_time=1800 \
//         -dict=tests/hosted/fuzz/words build/tmp/questions tests/hosted/fuzz/questions
//
// The first byte chooses where the question goes and who asks; the rest is its body.
#include "backend/service/service.hpp"
#include "engine/base/log.hpp"
#include "tests/hosted/TestDatabase.hpp"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static TestDatabase database;
    static Service service({database.place(), ""});
    static Postgres besides(database.place());
    static const bool quiet = (logTo([](std::string_view) {}), true);
    if (!quiet || size == 0) return 0;
    const std::string body(reinterpret_cast<const char*>(data + 1), size - 1), secret(64, char('a' + data[0] / 8 % 3));
    const Signature who{"anna", secret};
    WebReply reply;
    switch (data[0] % 8) {
    case 0: reply = service.answer({"PUT", "/files/profile/anna/PP.jpg", who, body}); break;
    case 1: reply = service.answer({"GET", "/files/" + body, who, ""}); break;
    case 2:
        if (const auto now = service.news({"POST", "/news", who, body}, [](WebReply) {})) reply = *now;
        break;
    default: reply = service.answer({"POST", "/calls", who, body});
    }
    if (reply.status == 429) besides.ask("DELETE FROM pace");   // else he would soon write nothing any more
    if (reply.status == 503) {                                  // whatever is asked, the service stays well
        std::fprintf(stderr, "503 for %s\n", body.c_str());
        std::abort();
    }
    return 0;
}
