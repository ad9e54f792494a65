/*
 * Draws each place by the processor into a texture and also through the test card's painter, and
 * compares the two pictures, first in the lobby and then at five machines.
 */
#include "engine/draw/DrawPass.h"
#include "engine/draw/TestCard.h"
#include "tours/Tour.h"

namespace Korvane {

struct PaintersTour : Tour {
    void ExpectAlike(const std::string& place) {
        Run(1);
        pass.DrawFrame(painted);  // texts ask the picture before whether they are growing
        pass.DrawFrame(painted);
        // Begun at the painted picture's size, so that the two match.
        card.painter->Begin(painted.GetWidth(), painted.GetHeight(), 0xFF000000);
        pass.DrawFrame(*card.painter);
        card.painter->Finish();
        card.painter->Read(shown);
        ::Test::ExpectAlike(painted, shown, place);
    }

    ::Test::TestCard card;
    DrawPass pass;
    Texture painted{1280, 720}, shown;
};

TEST_F(PaintersTour, AGraphicsCardShowsWhatTheProcessorPaints) {
    Start();
    ExpectAlike("lobby");
    for (const char* const machine : {"golden", "medusa", "orbit", "keno", "dragon"}) {
        Enter(machine);
        ExpectAlike(machine);
        Leave();
    }
}

}
