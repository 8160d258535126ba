/*
 * Keeps long sounds queued on their OpenAL sources by reading their files in short pieces. One
 * Reader holds the streams; its thread, or fill() when it works by hand, serves the stream that
 * lacks most until none lacks any. The lock covers the list and the OpenAL calls but is let go
 * while a file is read, so a stream can end in the meantime: the shared pointer keeps it alive
 * until the read returns, and `ended` keeps the late piece from being queued.
 */
#include "engine/sound/stream.hpp"

#include <AL/al.h>
#include <sndfile.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace {
constexpr double kPiece_s = 0.5;
// Five pieces of 0.5 s make 2.5 s in store, against a look every 0.5 s.
constexpr int kAhead = 5;   // pieces
constexpr auto kLooksEvery = std::chrono::milliseconds(500);

/// Only who reads touches the file, all else is done under the lock.
class Stream {
public:
    const ALuint speaker;
    bool paused = false, ended = false;

    Stream(ALuint speaker_, const std::string& path, double from_s, bool loop)
        : speaker(speaker_), path_(path), from_s_(from_s), loop_(loop) {}
    Stream(const Stream&) = delete;
    // The file is closed here and not in end(), because a read may still be using it then without
    // the lock.
    ~Stream() {
        if (file_) sf_close(file_);
    }

    /// How many pieces it lacks.
    int hunger() const { return ended || readWhole_ ? 0 : kAhead - queued(); }

    // Gives up to half a second, at 48 kHz 24000 frames, or 48000 numbers in stereo. An empty
    // piece means that the file is at its end or cannot be opened.
    std::vector<short> read() {
        if (!file_ && !open()) return {};
        const auto wanted = sf_count_t(kPiece_s * info_.samplerate);
        std::vector<short> piece(size_t(wanted * info_.channels));
        sf_count_t got = 0;
        // A loop shorter than a piece is read several times over: 0.2 s goes into one piece two
        // and a half times. It starts again at frame 0, not at from_s_.
        for (bool fromStart = false; got < wanted;) {
            const auto more = sf_readf_short(file_, piece.data() + got * info_.channels, wanted - got);
            got += std::max<sf_count_t>(more, 0);
            if (more > 0) fromStart = false;
            else if (!loop_ || fromStart || sf_seek(file_, 0, SEEK_SET) < 0) break;
            else fromStart = true;   // a loop whose start cannot be read ends, too
        }
        piece.resize(size_t(got * info_.channels));
        return piece;
    }

    void give(const std::vector<short>& piece) {
        if (piece.empty()) {
            readWhole_ = true;
            return;
        }
        ALuint buffer = 0;
        ALint heard = 0;
        alGetSourcei(speaker, AL_BUFFERS_PROCESSED, &heard);
        // A buffer that has been heard is taken off the queue and filled again; a new one is made
        // only when there is none.
        if (heard > 0) alSourceUnqueueBuffers(speaker, 1, &buffer);
        else alGenBuffers(1, &buffer), buffers_.push_back(buffer);
        alBufferData(buffer, info_.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, piece.data(),
                     ALsizei(piece.size() * sizeof(short)), info_.samplerate);
        alSourceQueueBuffers(speaker, 1, &buffer);
        ALint state = 0;
        alGetSourcei(speaker, AL_SOURCE_STATE, &state);
        if (state != AL_PLAYING && !paused) alSourcePlay(speaker);   // at first, and where the reader was too late
    }

    void end() {
        ended = true;
        // The order matters: OpenAL refuses to change the buffer of a playing source, and to
        // delete buffers that a source still holds.
        alSourceStop(speaker);
        alSourcei(speaker, AL_BUFFER, 0);
        alDeleteBuffers(ALsizei(buffers_.size()), buffers_.data());
    }

private:
    // Called by the first read, so that with a thread whoever begins a stream does not wait for
    // the file.
    bool open() {
        file_ = sf_open(path_.c_str(), SFM_READ, &info_);
        if (file_ && from_s_ > 0) sf_seek(file_, sf_count_t(from_s_ * info_.samplerate), SEEK_SET);
        return file_;
    }
    int queued() const {
        ALint all = 0, heard = 0;
        alGetSourcei(speaker, AL_BUFFERS_QUEUED, &all);
        alGetSourcei(speaker, AL_BUFFERS_PROCESSED, &heard);
        // Heard buffers stay in the queue until they are taken off, so 5 in the queue with 2 heard
        // leave 3, and a hunger of 2.
        return all - heard;
    }

    std::string path_;
    double from_s_;
    bool loop_, readWhole_ = false;
    SNDFILE* file_ = nullptr;
    SF_INFO info_{};
    std::vector<ALuint> buffers_;
};

class Reader {
public:
    ~Reader() { stopThread(); }

    void add(std::shared_ptr<Stream> stream) {
        {
            std::lock_guard guard(lock_);
            streams_.push_back(std::move(stream));
        }
        // fill() takes the lock itself, so the block above must have released it.
        if (byHand_) return fill();
        if (!thread_.joinable()) thread_ = std::thread([this] { work(); });
        wake_.notify_one();
    }
    void pause(ALuint speaker, bool on) {
        std::lock_guard guard(lock_);
        // Only noted, so that give() does not start a paused speaker; the speaker itself is not
        // touched here.
        if (auto stream = find(speaker)) stream->paused = on;
    }
    void end(ALuint speaker) {
        std::lock_guard guard(lock_);
        const auto stream = find(speaker);
        if (!stream) return;
        stream->end();
        std::erase(streams_, stream);
    }
    void byHand(bool yes) {
        // The thread must be gone before the caller feeds the streams. Going back starts no
        // thread; the next add() does.
        if (yes) stopThread();
        byHand_ = yes;
    }
    void fill() {
        if (!byHand_) return;
        std::unique_lock guard(lock_);
        feedAll(guard);
    }

private:
    std::shared_ptr<Stream> find(ALuint speaker) const {
        const auto found = std::ranges::find(streams_, speaker, [](const auto& stream) { return stream->speaker; });
        return found == streams_.end() ? nullptr : *found;
    }
    /// The game need not wait while a piece is read.
    void feedAll(std::unique_lock<std::mutex>& guard) {
        while (!streams_.empty() && !closing_) {
            // Chosen anew each time, since streams may have come or gone during the read. A new
            // one with nothing queued has the greatest hunger, 5, and so goes first.
            const auto stream = *std::ranges::max_element(streams_, {}, [](const auto& one) { return one->hunger(); });
            if (stream->hunger() <= 0) return;
            guard.unlock();
            const auto piece = stream->read();
            guard.lock();
            if (!stream->ended) stream->give(piece);
        }
    }
    void work() {
        std::unique_lock guard(lock_);
        while (!closing_) {
            feedAll(guard);
            // The wake-up may have come while feedAll was reading, and is then spent; with no
            // streams the wait below would never end.
            if (closing_) return;
            if (streams_.empty()) wake_.wait(guard);
            else wake_.wait_for(guard, kLooksEvery);
        }
    }
    void stopThread() {
        if (!thread_.joinable()) return;
        {
            std::lock_guard guard(lock_);
            closing_ = true;
        }
        wake_.notify_one();
        // Joined without the lock, which the thread needs in order to finish.
        thread_.join();
        thread_ = {};
        // Else a thread started later would end at once.
        closing_ = false;
    }

    std::mutex lock_;
    std::condition_variable wake_;
    std::vector<std::shared_ptr<Stream>> streams_;
    std::thread thread_;
    bool closing_ = false, byHand_ = false;
};
Reader& reader() {
    static Reader reader;
    return reader;
}
}   // namespace

void streams::begin(unsigned speaker, const std::string& path, double from_s, bool loop) {
    reader().add(std::make_shared<Stream>(speaker, path, from_s, loop));
}
void streams::pause(unsigned speaker, bool on) { reader().pause(speaker, on); }
void streams::end(unsigned speaker) { reader().end(speaker); }
void streams::byHand(bool yes) { reader().byHand(yes); }
void streams::fill() { reader().fill(); }
