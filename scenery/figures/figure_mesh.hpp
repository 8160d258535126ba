#pragma once
#include <OgreMesh.h>

#include "scenery/figures/figure_body.hpp"

/// Bodies as OGRE draws them: with a skeleton, and simpler ones for the distance.
namespace figures {
Ogre::MeshPtr makeMesh(const std::string& name, const BodyMesh& body);
/// A body of rods that throws the shadow; takes the skeleton of the figure it hangs on.
Ogre::MeshPtr shadowMesh();
}   // namespace figures
