// The eye behind (or in) the player's head: heading and pitch, walls and ground, bob, shake, kicks.
#pragma once
#include "engine/scene/things.h"

#include <string_view>

class PlayerBody;

class PlayerCamera {
public:
	static constexpr double PIVOT_Y = 1.62;              // m above the body's middle
	static constexpr Vec3   HOME    = {0.85, 0.12, 5};   // right, up, back from the pivot
	static constexpr double FOV_WALK = 68, FOV_RUN = 77;  // °

	explicit PlayerCamera(PlayerBody& body);  // hangs Yaw ─ Pitch ─ Camera under it

	double yaw() const { return _yaw->turn().y; }
	void   yaw(double radians) { _yaw->turn_y(radians); }
	void   look(const Vec2& radians);  // x right, y down
	Vec3   heading() const;            // over the ground, 1 long
	Vec3   forward() const;            // where the eye looks
	Vec3   at() const { return _eye->world_at(); }
	CameraNode& eye() { return *_eye; }

	// Shakes, kicks and punches of the camera. The kinds are those of Juice. A weaker one never cuts a stronger one short.
	void shake(double power);
	void shake_kind(std::string_view kind);
	void fov_kick(std::string_view kind);
	void punch_in(std::string_view kind);

	void attend(const Vec3& somebody, double seconds);  // keeps the villager to whom the player talks in the picture, beside the player's back
	bool attends() const { return _aside_left > 0; }

	void step(double seconds);

private:
	PlayerBody& _body;
	Node*       _yaw;
	Node*       _pitch;
	CameraNode* _eye;

	double _distance = HOME.z;  // m behind the pivot
	double _cramped  = 0;       // 0..1: how near a wall has pushed the camera
	double _shoulder = HOME.x, _aside_left = 0;  // m to its right; s
	Vec3   _attended{0};
	double _turning = 0;                         // s that it still may take until they are ahead
	double _bob = 0, _trauma = 0, _fov_kick = 0, _punch = 0, _punch_fov = 0;

	void   turn_to_attended(double seconds);
	Vec3   place_behind(double seconds);
	Vec3   rise_above(Vec3 eye, double seconds);
	Vec3   keep_inside(const Vec3& eye);
	double probe(const Vec3& from, const Vec3& to, double narrow);  // m to the first obstacle that is at least so wide; negative: none
};
