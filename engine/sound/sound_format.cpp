/*
 * Finds a sound file's frame count, channels and rate without decoding its samples. An Ogg Vorbis
 * file is answered from bytes at its beginning and its end alone; whatever does not fit that
 * pattern goes to libsndfile, and what cannot be opened there either comes back as a format of
 * zeros.
 */
#include "engine/sound/sound_format.hpp"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <optional>
#include <string_view>

namespace {
// Places in the first page of an Ogg Vorbis file, and in the last one.
constexpr size_t kCodecAt = 28, kChannelsAt = 39, kRateAt = 40, kFirstPageSize = 58, kFramesAt = 6, kPageHeadSize = 27;
// The length is given because the mark holds a zero byte, at which a plain literal would end.
constexpr std::string_view kLastPageMark{"OggS\0\4", 6};
constexpr std::streamoff kUsualPageSize = 8192;

template <class Number>
Number numberAt(std::string_view bytes, size_t place) {
    Number number;
    // Copied, not cast: the places are not aligned for the number's type.
    std::memcpy(&number, bytes.data() + place, sizeof number);
    return number;
}

std::string nextBytes(std::ifstream& file, size_t most) {
    std::string bytes(most, '\0');
    bytes.resize(size_t(file.read(bytes.data(), std::ssize(bytes)).gcount()));
    return bytes;
}

/// To open such a file, the library builds all its code books.
std::optional<SoundFormat> formatOfVorbis(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    const std::string head = nextBytes(file, kFirstPageSize);
    if (head.size() < kFirstPageSize || !head.starts_with("OggS") || head.find("\1vorbis") != kCodecAt) return {};
    const std::streamoff size = file.seekg(0, std::ios::end).tellg();
    file.seekg(size - std::min(size, kUsualPageSize));
    const std::string tail = nextBytes(file, kUsualPageSize);
    // The last match counts, since several pages may begin within the tail. If none does, the
    // library is asked.
    const size_t page = tail.rfind(kLastPageMark);
    if (page == tail.npos || page + kPageHeadSize > tail.size()) return {};
    return SoundFormat{numberAt<int64_t>(tail, page + kFramesAt), numberAt<uint8_t>(head, kChannelsAt),
                       numberAt<int32_t>(head, kRateAt)};
}
}   // namespace

SoundFormat formatOfSound(const std::string& path) {
    if (const auto format = formatOfVorbis(path)) return *format;
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) return {};
    sf_close(file);
    return {info.frames, info.channels, info.samplerate};
}
