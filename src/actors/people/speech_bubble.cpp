#include "actors/people/speech_bubble.h"

void SpeechBubble::say(Node& speaker, const std::string& text, double seconds) {
	if (!_label) {
		auto& label     = speaker.make<LabelNode>("Bubble", "", Vec3{0, 1.5, 0});
		label.font_size = 40;
		label.pixel     = 0.006;
		label.wrap      = 18;
		label.outline   = 0;
		label.colour    = {0.16, 0.11, 0.08};
		label.plate     = {0.97, 0.94, 0.85, 0.94};  // the colour of paper, on which letters can be read in front of snow and at night
		_label          = label;
	}
	_label->text    = text;
	_label->visible = true;
	_left           = seconds;
}

void SpeechBubble::tick(double seconds) {
	if (_left > 0 && (_left -= seconds) <= 0 && _label) _label->visible = false;
}
