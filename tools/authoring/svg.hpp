#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace authoring {

/// Pictures are put together from the drawings in assets/art as texts: exchange colours, place, join, draw once.

/// What stands between <svg ...> and </svg>, and the attributes of that first element.
struct Part {
    std::string head, body;
    std::string attribute(std::string_view name) const;
    /// An attribute of several numbers: data-plain="45 68.2".
    std::vector<double> numbers(std::string_view name) const;
    /// The drawing as it stands in its file.
    std::string whole() const { return head + ">" + body + "</svg>"; }
};

class Parts {
public:
    explicit Parts(const std::filesystem::path& artFolder);
    /// "emblems/mask"; throws when there is no such drawing.
    const Part& operator[](std::string_view name) const;
    auto begin() const { return parts_.begin(); }
    auto end() const { return parts_.end(); }

private:
    std::map<std::string, Part, std::less<>> parts_;
};

/// Six hexadecimal digits, as the tables write colours.
using Ink = std::string;
inline const Ink kInk = "1D0D12", kCream = "FFF2DB";
bool IsLight(const Ink& colour);
double Brightness(const Ink& colour);
/// `share` of the second colour in the first.
Ink Mix(const Ink& first, const Ink& second, double share);

/// All colours of a drawing at once, so that a new colour that equals a later slot is not exchanged again.
using Slots = std::vector<std::pair<std::string_view, std::string>>;
std::string Recolour(std::string_view drawing, const Slots& slots);

/// Names within one picture must differ: adds `mark` to every id and every use of it.
std::string OwnIds(std::string_view drawing, std::string_view mark);

/// The drawing again, all in ink and `width` wider on all sides: laid behind it, it keeps it readable on any ground.
std::string Halo(std::string_view drawing, double width);

/// Moves a drawing of 100 x 100 so that its middle lies at (x, y) and it is `size` wide.
std::string Place(std::string_view drawing, double x, double y, double size);

std::string Svg(double left, double top, double width, double height, std::string_view body);

}   // namespace authoring
