out vec4 result;
uniform vec4 tone;
void main() { result = tone; }
