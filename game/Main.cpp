#include "engine/app/App.h"

int main(int count, char** arguments) {
    return Corvane::Engine::RunApp(count, arguments, "Keldar Football", "splash");
}
