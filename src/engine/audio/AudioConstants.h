/*
 * Keeps the names used for audio in one place, so that their spelling can't drift.
 */
#pragma once

namespace Kavrin::Audio::AudioConstants {

inline constexpr char MusicVolumeName[] = "music";
inline constexpr char MasterVolumeName[] = "master";
inline constexpr char StartingSample[] = "startingSample";

} // namespace Kavrin::Audio::AudioConstants
