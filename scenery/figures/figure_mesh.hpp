#pragma once
#include <OgreMesh.h>

#include "scenery/figures/figure_paint.hpp"

/// Bodies as OGRE draws them: with a skeleton, and simpler ones for the distance.
namespace figures {
Ogre::MeshPtr makeMesh(const std::string& name, const BodyMesh& body);
/// Gives an entity the parts of that man; clips move its bones as everybody's.
void shape(Ogre::SkeletonInstance& skeleton, const Person::Shape& his);
}   // namespace figures
