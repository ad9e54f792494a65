#pragma once

namespace Engine {

class Texture;

// Makes a smaller texture that, stretched over the original, shows it with each point spread by about that many pixels.
void MakeBlurred(const Texture& original, float radius, Texture& to);

}
