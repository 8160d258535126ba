/*
 * Turns a film in memory into 1280 by 720 RGBA pictures and interleaved float sound, through
 * FFmpeg. Opening a Reel stores the bytes, opens a Track for the pictures, and then runs a second
 * Track over the same bytes that decodes the sound up front. Each Track has its own read position,
 * so taking sound packets never takes packets from the pictures. Pictures are decoded later, on
 * request: upTo picks the frame that is due and draw scales it. The Tracks only view the bytes, so
 * the Reel that owns them must outlive both.
 */
#include "engine/video/reel.hpp"

#include <algorithm>
#include <cstring>
#include <string_view>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace {
constexpr int kReadAtOnce = 1 << 16;
constexpr int64_t kMostPixels = 4096 * 2304;
constexpr const char* kPlainFilms = "mov,matroska,ogg,avi,mpegts";   // no playlists

// FFmpeg's release functions take the address of a pointer and null it. Here that is the
// parameter, a copy, because unique_ptr clears its own.
template <class T, void (*release)(T**)>
struct Release {
    void operator()(T* thing) const { release(&thing); }
};
template <class T, void (*release)(T**)>
using Owned = std::unique_ptr<T, Release<T, release>>;
using Frame = Owned<AVFrame, av_frame_free>;

// Freeing the context leaves its buffer behind, so that goes first. It is taken from the context
// because FFmpeg may have replaced the one allocated in openFile.
void freeReader(AVIOContext** reader) {
    av_freep(&(*reader)->buffer);
    avio_context_free(reader);
}
void freeScaler(SwsContext** scaler) { sws_freeContext(*scaler); }
}   // namespace

/// The pictures or the sound of a film, frame by frame.
class Reel::Track {
public:
    explicit Track(std::string_view bytes) : bytes_(bytes) {}
    bool open(AVMediaType kind) { return openFile() && openDecoder(kind); }
    float length() const { return float(double(file_->duration) / AV_TIME_BASE); }

    /// Nothing at the end, or where the film is damaged.
    Frame next() {
        Frame frame(av_frame_alloc());
        // EAGAIN means the decoder needs more packets before it can give a frame. At the end
        // feed() starts a drain: the frames still held come out, and then an error code other than
        // EAGAIN ends the loop.
        while (true) {
            const int result = avcodec_receive_frame(decoder_.get(), frame.get());
            if (result == 0) return frame;
            if (result != AVERROR(EAGAIN)) return {};
            feed();
        }
    }

    /// The last frame that has begun by then, unless it was given before.
    Frame upTo(float time_s) {
        // With frames at 0, 0.04 and 0.08 s, a call for 0.05 drops the first, returns the second
        // and keeps the third in ahead_. A call for 0.06 then returns nothing. Dropped frames are
        // still decoded, since later ones may build on them.
        Frame due;
        while ((ahead_ || (ahead_ = next())) && timeOf(*ahead_) <= time_s) due = std::move(ahead_);
        return due;
    }

    std::vector<uint8_t> draw(const AVFrame& frame) {
        // The smaller ratio makes the whole frame fit. A 720 by 576 frame gets the scale 1.25, so
        // 900 by 720, and the width is cut to 896, a multiple of 16. That leaves 192 pixels on
        // each side. The lower bounds keep a very thin frame from shrinking to nothing.
        const double scale = std::min(double(kWidth) / frame.width, double(kHeight) / frame.height);
        const int width = std::max(16, int(frame.width * scale) & ~15), height = std::max(1, int(frame.height * scale));
        // The call takes the old scaler over and either returns it or frees it for a new one,
        // hence release(). A frame size that changes within the film is handled this way too.
        scaler_.reset(sws_getCachedContext(scaler_.release(), frame.width, frame.height, AVPixelFormat(frame.format),
                                           width, height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
        if (!scaler_) return {};
        // The scaler may write a little past the end of a row, and after the last row the slack
        // takes that. The final resize cuts it off again.
        constexpr size_t kBytes = 4 * kWidth * kHeight, kScalersSlack = 256;
        std::vector<uint8_t> rgba(kBytes + kScalersSlack);
        // Points at the top left corner of the scaled frame within the full picture. What lies
        // around it keeps the zeros of the new buffer, which are the bars.
        uint8_t* const planes[4] = {rgba.data() + 4 * ((kHeight - height) / 2 * kWidth + (kWidth - width) / 2)};
        // The stride is that of the full picture, not of the scaled frame, so that each row starts
        // right below the last.
        const int strides[4] = {4 * kWidth};
        sws_scale(scaler_.get(), frame.data, frame.linesize, 0, frame.height, planes, strides);
        rgba.resize(kBytes);
        return rgba;
    }

private:
    // place_ never passes the size, which copy() would answer with an exception. A count of zero
    // means the end, and FFmpeg wants that as an error code.
    static int read(void* track, uint8_t* into, int most) {
        Track& self = *static_cast<Track*>(track);
        const size_t count = self.bytes_.copy(reinterpret_cast<char*>(into), size_t(most), self.place_);
        self.place_ += count;
        return count ? int(count) : AVERROR_EOF;
    }
    static int64_t seek(void* track, int64_t offset, int from) {
        Track& self = *static_cast<Track*>(track);
        const auto size = int64_t(self.bytes_.size());
        // A question for the size, which must not move the position.
        if (from == AVSEEK_SIZE) return size;
        if (from != SEEK_SET || offset < 0 || offset > size) return AVERROR(EINVAL);
        self.place_ = size_t(offset);
        return offset;
    }

    bool openFile() {
        // FFmpeg keeps `this` for its calls back, so a Track must stay at its address once it is
        // open.
        reader_.reset(avio_alloc_context(
            static_cast<uint8_t*>(av_malloc(kReadAtOnce)), kReadAtOnce, 0, this, read, nullptr, seek));
        AVFormatContext* file = avformat_alloc_context();
        // With a reader already set, FFmpeg reads through it and opens nothing by name. The two
        // lists are freed with the context, so it gets copies of its own.
        file->pb = reader_.get();
        file->format_whitelist = av_strdup(kPlainFilms);
        file->protocol_whitelist = av_strdup("none");
        if (avformat_open_input(&file, "", nullptr, nullptr) < 0) return false;   // which frees it
        file_.reset(file);
        return avformat_find_stream_info(file, nullptr) >= 0;
    }
    bool openDecoder(AVMediaType kind) {
        const AVCodec* codec = nullptr;
        const int index = av_find_best_stream(file_.get(), kind, -1, -1, &codec, 0);
        if (index < 0) return false;
        stream_ = file_->streams[index];
        decoder_.reset(avcodec_alloc_context3(codec));
        // Set before the decoder opens, so that the limit holds from the first frame.
        decoder_->max_pixels = kMostPixels;
        return avcodec_parameters_to_context(decoder_.get(), stream_->codecpar) >= 0 &&
               avcodec_open2(decoder_.get(), codec, nullptr) >= 0;
    }
    /// The decoder skips a damaged packet; no packet tells it that the film is over.
    void feed() {
        // Packets of other streams are dropped, and next() simply asks again. A read error counts
        // as the end of the film.
        const Owned<AVPacket, av_packet_free> packet(av_packet_alloc());
        if (av_read_frame(file_.get(), packet.get()) < 0) avcodec_send_packet(decoder_.get(), nullptr);
        else if (packet->stream_index == stream_->index) avcodec_send_packet(decoder_.get(), packet.get());
    }
    // Counts from the start of the stream, which need not be zero: with a time base of 1/90000 and
    // a start of 126000, the timestamp 129600 is 0.04 s.
    double timeOf(const AVFrame& frame) const {
        const int64_t first = stream_->start_time == AV_NOPTS_VALUE ? 0 : stream_->start_time;
        return (double(frame.best_effort_timestamp) - double(first)) * av_q2d(stream_->time_base);
    }

    std::string_view bytes_;
    size_t place_ = 0;
    // Declared before file_ and so destroyed after it: closing the file does not free a reader
    // that was handed in.
    Owned<AVIOContext, freeReader> reader_;
    Owned<AVFormatContext, avformat_close_input> file_;
    Owned<AVCodecContext, avcodec_free_context> decoder_;
    Owned<SwsContext, freeScaler> scaler_;
    const AVStream* stream_ = nullptr;
    Frame ahead_;   // decoded, and not due yet
};

// Both are defined here because the unique_ptr to Track needs the complete type.
Reel::Reel() = default;
Reel::~Reel() = default;

std::shared_ptr<Reel> Reel::open(std::string bytes) {
    [[maybe_unused]] static const bool quiet = (av_log_set_level(AV_LOG_QUIET), true);
    std::shared_ptr<Reel> reel(new Reel);
    reel->bytes_ = std::move(bytes);
    // The view must be of the Reel's own string, so the bytes are moved there first.
    reel->pictures_ = std::make_unique<Track>(reel->bytes_);
    // An unknown duration is negative in FFmpeg, so such a film is refused along with an empty
    // one.
    if (!reel->pictures_->open(AVMEDIA_TYPE_VIDEO) || reel->pictures_->length() <= 0) return {};
    reel->length_s_ = std::min(reel->pictures_->length(), kLongest_s);
    reel->decodeSound();
    return reel;
}

// Needs length_s_ to be set. Failing here leaves the film with the sound gathered so far, or
// silent, and it still opens.
void Reel::decodeSound() {
    Track track(bytes_);
    if (!track.open(AVMEDIA_TYPE_AUDIO)) return;
    const Owned<SwrContext, swr_free> mixer(swr_alloc());
    // Ten seconds make 960000 floats. The last frame is added whole, so the sound may run slightly
    // over.
    const auto most = size_t(length_s_ * kRate) * kChannels;
    for (Frame frame; sound_.size() < most && (frame = track.next());) {
        // The mixer needs to know which channel is which; where the film does not say, the usual
        // order for that number of channels is assumed.
        if (frame->ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
            av_channel_layout_default(&frame->ch_layout, frame->ch_layout.nb_channels);
        const Frame mixed(av_frame_alloc());
        av_channel_layout_default(&mixed->ch_layout, kChannels);
        mixed->sample_rate = kRate;
        mixed->format = AV_SAMPLE_FMT_FLT;
        // The mixer sets itself up from the first pair of frames and allocates the samples of
        // `mixed`.
        if (swr_convert_frame(mixer.get(), mixed.get(), frame.get()) < 0) return;
        const auto* samples = reinterpret_cast<const float*>(mixed->data[0]);
        sound_.insert(sound_.end(), samples, samples + mixed->nb_samples * kChannels);
    }
}

std::vector<uint8_t> Reel::pictureAt(float time_s) {
    const Frame frame = pictures_->upTo(time_s);
    return frame ? pictures_->draw(*frame) : std::vector<uint8_t>();
}
