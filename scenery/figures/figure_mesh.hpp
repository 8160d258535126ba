#pragma once
#include <OgreMesh.h>

#include "scenery/figures/figure_body.hpp"

/// Bodies as OGRE draws them: with a skeleton, and simpler ones for the distance.
namespace figures {
Ogre::MeshPtr makeMesh(const std::string& name, const BodyMesh& body);
}   // namespace figures
