/** Later than the end of any recording. */
const farBeyond = 1_000_000

/** A clip that the browser recorded knows its length only once it has been read to its end. */
export function fixWebmDuration(video: HTMLMediaElement): void {
  if (video.srcObject || Number.isFinite(video.duration) || video.dataset.fixingWebmDuration === '1') return
  const finish = () => {
    video.removeEventListener('seeked', finish)
    clearTimeout(timer)
    delete video.dataset.fixingWebmDuration
    try {
      video.currentTime = 0
    } catch {
      // It stays where it is.
    }
  }
  video.dataset.fixingWebmDuration = '1'
  video.addEventListener('seeked', finish)
  const timer = setTimeout(finish, 3000)
  try {
    video.currentTime = farBeyond
  } catch {
    finish()
  }
}
