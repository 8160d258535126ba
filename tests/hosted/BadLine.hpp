#pragma once
#include <atomic>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

/// A line between game and service that can be cut, lose the answers while the calls arrive, or close between two
/// calls.
class BadLine {
public:
    explicit BadLine(int toPort);
    ~BadLine();
    std::string address() const { return "http://127.0.0.1:" + std::to_string(port_); }
    void cut();                         ///< whoever speaks loses the other
    std::atomic<bool> isDown = false;   ///< nobody gets through
    std::atomic<bool> losesAnswers = false;
    std::atomic<bool> closesKept = false;   ///< as the second call begins, like a web server that was about to close

private:
    void carry(int caller);
    int toPort_, port_ = 0, socket_;
    std::mutex lock_;
    std::vector<int> open_;
    std::vector<std::thread> carriers_;
    std::thread thread_;
};
