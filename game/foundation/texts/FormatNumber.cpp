#include "game/foundation/texts/FormatNumber.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

std::string FormatNumber(double value, int decimals) {
    std::string text;
    for (const char c : FormatValue(value).ToString(Format("n{0}", decimals))) {
        if (c == ',') {
            text += Loc::Get("thousands_mark");
        } else if (c == '.') {
            text += Loc::Get("decimal_mark");
        } else {
            text += c;
        }
    }
    return text;
}

}  // namespace Corvane::KeldarFootball
