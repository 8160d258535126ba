#pragma once
#include <string>

#include "engine/base/bitmap.hpp"
#include "engine/base/math.hpp"

/// A sheet of small pictures.
class Sheet {
public:
    Sheet(int wide, int high) : all_(wide, high) {}
    /// Cut out of the window's middle. `shown_m` of what is as far away as `middle` fill it from top to bottom.
    static Bitmap Picture(int wide, int high, Vec3 middle, Vec3 from, float shown_m);
    static void Border(Bitmap& picture);   ///< so that one finds it
    void Put(const Bitmap& picture, int left, int top);
    void Write(const std::string& file) const;

private:
    Bitmap all_;
};
