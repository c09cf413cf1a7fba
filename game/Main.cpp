#include "engine/app/App.h"

int main(int count, char** arguments) {
    // The application's name is also the name of the data folder on desktops. If it changed, players would lose their
    // saves.
    return Corvane::Engine::RunApp(count, arguments, "Keldar Football", "splash");
}
