#include "engine/app/Screen.h"

namespace Engine {

Screen& Screen::Current() {
    static Screen screen;
    return screen;
}

}
