#include <cstdio>
#include <exception>

#include "engine/app/App.h"

int main(int count, char** arguments) try {
    Engine::App app(Engine::App::ReadOptions(count, arguments));
    app.Run();
    return 0;
} catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
}
