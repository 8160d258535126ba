#include "engine/device/webcam.hpp"

#include <fcntl.h>
#include <linux/videodev2.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>

#include "engine/base/log.hpp"

constexpr int kWidth = 1280, kHeight = 720;   // asked for; the camera takes what is nearest
constexpr int kDarkPictures = 12;             // the first ones come before the camera has found the light
constexpr int kPatience_ms = 3000;            // for each picture

static std::function<Bitmap()> replacement;

namespace {
class Device {
public:
    explicit Device(const std::string& path) : file_(::open(path.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC)) {}
    Device(const Device&) = delete;
    ~Device() {
        if (memory_ != MAP_FAILED) munmap(memory_, size_);
        if (file_ >= 0) close(file_);
    }

    bool takesPictures() {
        v4l2_capability about{};
        if (file_ < 0 || !ask(VIDIOC_QUERYCAP, &about)) return false;
        const auto can = about.capabilities & V4L2_CAP_DEVICE_CAPS ? about.device_caps : about.capabilities;
        return can & V4L2_CAP_VIDEO_CAPTURE && can & V4L2_CAP_STREAMING;
    }

    /// One picture as the camera gives it. Empty when something failed.
    Bitmap photo() {
        if (!choose(V4L2_PIX_FMT_MJPEG) && !choose(V4L2_PIX_FMT_YUYV))
            return failed("gives no pictures that can be read");
        if (!share()) return failed("shares no memory");
        int kind = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        if (!ask(VIDIOC_STREAMON, &kind)) return failed("does not start");
        Bitmap picture;
        for (int i = 0; i <= kDarkPictures; ++i) {
            v4l2_buffer buffer = next();
            if (!buffer.length) break;
            if (i == kDarkPictures) picture = read({static_cast<const char*>(memory_), buffer.bytesused});
            ask(VIDIOC_QBUF, &buffer);
        }
        ask(VIDIOC_STREAMOFF, &kind);
        return picture ? picture : failed("gave no picture");
    }

private:
    bool ask(unsigned long question, void* answer) {
        int result;
        do result = ioctl(file_, question, answer);
        while (result < 0 && errno == EINTR);
        return result >= 0;
    }
    static Bitmap failed(const char* why) {
        logLine("The camera ", why, ": ", std::strerror(errno));
        return {};
    }
    bool choose(uint32_t pixels) {
        format_ = {};
        format_.type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        format_.fmt.pix.width = kWidth;
        format_.fmt.pix.height = kHeight;
        format_.fmt.pix.pixelformat = pixels;
        format_.fmt.pix.field = V4L2_FIELD_ANY;
        return ask(VIDIOC_S_FMT, &format_) && format_.fmt.pix.pixelformat == pixels;
    }
    static v4l2_buffer theBuffer() {
        v4l2_buffer buffer{};
        buffer.type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        buffer.memory = V4L2_MEMORY_MMAP;
        return buffer;
    }
    bool share() {
        v4l2_requestbuffers wanted{};
        wanted.count = 1;
        wanted.type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        wanted.memory = V4L2_MEMORY_MMAP;
        v4l2_buffer buffer = theBuffer();
        if (!ask(VIDIOC_REQBUFS, &wanted) || wanted.count < 1 || !ask(VIDIOC_QUERYBUF, &buffer)) return false;
        size_ = buffer.length;
        memory_ = mmap(nullptr, size_, PROT_READ | PROT_WRITE, MAP_SHARED, file_, buffer.m.offset);
        return memory_ != MAP_FAILED && ask(VIDIOC_QBUF, &buffer);
    }
    v4l2_buffer next() {
        v4l2_buffer buffer = theBuffer();
        pollfd waiting{file_, POLLIN, 0};
        if (poll(&waiting, 1, kPatience_ms) <= 0 || !ask(VIDIOC_DQBUF, &buffer)) return {};
        return buffer;
    }
    Bitmap read(std::string_view bytes) const {
        const auto& pix = format_.fmt.pix;
        if (pix.pixelformat == V4L2_PIX_FMT_MJPEG) return imageFromBytes(bytes);
        return fromYuyv(bytes, int(pix.width), int(pix.height), pix.bytesperline);
    }
    /// Two pixels share their colour: Y U Y V.
    static Bitmap fromYuyv(std::string_view bytes, int width, int height, size_t line) {
        if (bytes.size() < line * size_t(height) || line < size_t(width) * 2) return {};
        Bitmap picture(width, height);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                const auto* pair =
                    reinterpret_cast<const uint8_t*>(bytes.data()) + size_t(y) * line + size_t(x / 2) * 4;
                const int light = 298 * (pair[x % 2 * 2] - 16), u = pair[1] - 128, v = pair[3] - 128;
                const auto part = [](int value) { return uint32_t(std::clamp((value + 128) >> 8, 0, 255)); };
                picture.pixels[size_t(y) * size_t(width) + size_t(x)] =
                    0xff000000 | part(light + 409 * v) << 16 | part(light - 100 * u - 208 * v) << 8 |
                    part(light + 516 * u);
            }
        return picture;
    }

    int file_;
    v4l2_format format_{};
    void* memory_ = MAP_FAILED;
    size_t size_ = 0;
};

std::string findCamera() {
    for (int number = 0; number < 10; ++number) {
        const std::string path = text("/dev/video", number);
        if (access(path.c_str(), R_OK | W_OK) == 0 && Device(path).takesPictures()) return path;
    }
    return {};
}
}   // namespace

bool Webcam::exists() { return replacement || !findCamera().empty(); }

Bitmap Webcam::photo() {
    if (replacement) return replacement();
    const std::string path = findCamera();
    return path.empty() ? Bitmap() : Device(path).photo();
}

void Webcam::replace(std::function<Bitmap()> photo) { replacement = std::move(photo); }
