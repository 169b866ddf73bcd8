#include "actors/people/speech_bubble.h"

void SpeechBubble::say(Node& speaker, const std::string& text, double seconds) {
	if (!_label) {
		auto& label          = speaker.make<LabelNode>("Bubble", "", Vec3{0, 1.85, 0});
		label.font_size      = 40;
		label.pixel          = 0.006;
		label.wrap           = 18;
		label.outline        = 14;
		label.colour         = {1, 0.98, 0.86};
		label.outline_colour = {0.05, 0.04, 0.02, 0.92};
		_label               = label;
	}
	_label->text    = text;
	_label->visible = true;
	_left           = seconds;
}

void SpeechBubble::tick(double seconds) {
	if (_left > 0 && (_left -= seconds) <= 0 && _label) _label->visible = false;
}
