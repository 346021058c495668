const megabyte = 1024 ** 2
/** In MB. */
const largest = 30

/**
 * What is heard in a film that another module holds: as speech, in one channel. Nothing where it has no sound. A film that is too
 * large fails at once with its size and the limit, as "VIDEO_TOO_LARGE:48:30".
 */
export async function extractAudioFromVideo(film: Blob) {
  if (film.size > largest * megabyte) throw new Error(`VIDEO_TOO_LARGE:${Math.round(film.size / megabyte)}:${largest}`)
  const { soundOfFile } = await import('~/modules/videos/sound/extractAudio')
  return soundOfFile(film)
}
