#include "engine/app/App.h"

int main(int count, char** arguments) {
    // Also the name of the folder with all that players have saved on desks: under another one they begin anew.
    return Corvane::Engine::RunApp(count, arguments, "Keldar Football", "splash");
}
