#pragma once
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct WebAnswer {
    int status = 0;   ///< 200: all is well; 0: there was no answer
    std::string body;
    std::string problem;   ///< why there was no answer
    bool ok() const { return status >= 200 && status < 300; }
    /// Nothing when there was no answer, or none in JSON.
    std::optional<nlohmann::json> json() const;
};

struct WebCall {
    std::string link;                        ///< http or https
    std::string body = {};                   ///< sent by POST when there is one
    std::vector<std::string> headers = {};   ///< "Content-Type: application/json"
    float limit_s = 30;                      ///< for the whole answer
};

/// A routine waits for it: `const WebAnswer answer = co_await WebRequest({"https://..."});`
/// It is given up when the routine ends first.
class WebRequest {
public:
    explicit WebRequest(WebCall call);
    bool over() const;
    WebAnswer result() const;

    /// For tests: off, every request fails as it does without a connection.
    static void online(bool on);

    struct Transfer;

private:
    std::shared_ptr<Transfer> transfer_;
};

/// A text as part of a link's query: "a b&c" becomes "a%20b%26c".
std::string inLink(std::string_view value);
