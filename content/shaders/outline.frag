in vec4 tone;
out vec4 result;
void main() { result = tone; }
