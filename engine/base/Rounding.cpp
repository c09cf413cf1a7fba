#include <cmath>

// Replaces the C library's float functions, even for linked libraries, so that matches are deterministic across
// platforms. Each C library rounds differently, and a single different digit soon changes the course of a match.
// Results are computed in double precision and rounded to float. C libraries also differ in double precision, but this
// only changes the rounded result if the exact one is almost halfway between two floats.
extern "C" {

float sinf(float x) { return float(std::sin(double(x))); }
float cosf(float x) { return float(std::cos(double(x))); }
void sincosf(float x, float* sine, float* cosine) {  // compilers call this when both values are needed
    *sine = float(std::sin(double(x)));
    *cosine = float(std::cos(double(x)));
}
float tanf(float x) { return float(std::tan(double(x))); }
float asinf(float x) { return float(std::asin(double(x))); }
float acosf(float x) { return float(std::acos(double(x))); }
float atanf(float x) { return float(std::atan(double(x))); }
float atan2f(float y, float x) { return float(std::atan2(double(y), double(x))); }
float expf(float x) { return float(std::exp(double(x))); }
float powf(float x, float y) { return float(std::pow(double(x), double(y))); }
float hypotf(float x, float y) { return float(std::hypot(double(x), double(y))); }
}
