#pragma once

namespace Engine {

class Picture;
class Texture;

// What a picture looks like as it rushes by, up or down: its colours run along the way, and a quarter of its height
// beyond either end. It is as coarse as such a blur may be, and is made once. Good for this frame.
const Texture& Smear(const Picture& picture);

}
