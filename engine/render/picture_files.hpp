#pragma once
#include <string>

/// That picture file has been written anew: all in the scene that wear or throw it show what it holds now.
void pictureFileChanged(const std::string& path);
