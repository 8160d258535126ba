#pragma once
#include <string>

struct Bitmap;

/// That picture file has been written anew: all in the scene that wear or throw it show what it holds now.
void pictureFileChanged(const std::string& path);
/// Surfaces can wear a picture that lies in no file, under this name. A later one of the same name replaces it.
void namePicture(const std::string& name, const Bitmap& picture);
