#pragma once
#include <memory>
#include <string>

enum class Outcome {
    Waiting,
    Ok,
    Failed,
    Cancelled,
    Missing,    ///< the backend has no such file; it may be asked for something else
    Repeated,   ///< this player's record had arrived before, and counts once
};

/// What came of a call. Without ok() there is no value, and using it gives an empty one.
template <class T>
struct Answer {
    Outcome outcome = Outcome::Waiting;
    std::string problem;              ///< for the log, when it failed
    std::shared_ptr<const T> value;   ///< so copies of an answer cost nothing

    bool ok() const { return outcome == Outcome::Ok; }
    const T& operator*() const {
        static const T none{};
        return value ? *value : none;
    }
    const T* operator->() const { return &**this; }
};
template <>
struct Answer<void> {
    Outcome outcome = Outcome::Waiting;
    std::string problem;
    bool ok() const { return outcome == Outcome::Ok; }
};

/// A call under way. A routine waits for it; who does not care about the answer drops it, and the call goes on.
///
///     const auto record = co_await backend.read(Path(client.TABLE_SOCCER_BUNDLE_TEAM, id));
///     if (record.ok()) name = (*record)["nama"].text();
template <class T>
class Request {
public:
    bool over() const { return answer_->outcome != Outcome::Waiting; }
    Answer<T> result() const { return *answer_; }

private:
    template <class>
    friend class Reply;
    explicit Request(std::shared_ptr<Answer<T>> answer) : answer_(std::move(answer)) {}
    std::shared_ptr<Answer<T>> answer_;
};

/// The other end of a request. Answers are given on the main thread only.
template <class T>
class Reply {
public:
    Reply() : answer_(std::make_shared<Answer<T>>()) {}
    Request<T> request() const { return Request<T>(answer_); }
    void ok() const { answer_->outcome = Outcome::Ok; }
    void ok(std::shared_ptr<const T> value) const
        requires(!std::is_void_v<T>)
    {
        answer_->value = std::move(value);
        ok();
    }
    void end(Outcome outcome, std::string problem) const {
        answer_->problem = std::move(problem);
        answer_->outcome = outcome;
    }

private:
    std::shared_ptr<Answer<T>> answer_;
};
