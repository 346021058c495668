export type FilmRequest = {
  /** What happens with the film: "Save to Files". */
  action: string
  /** Takes the film over. It may be asked again about the same one: what it throws leaves the film where it is. */
  take: (film: File) => Promise<void> | void
  /** A second place for it, such as "Keep in Recordings". */
  also?: Pick<FilmRequest, 'action' | 'take'>
  /** Whether the camera and the microphone are on at first. */
  hasFace?: boolean
  /** As many bytes as can be stored where the film goes. */
  largest?: number
  /** What is lost by closing the recorder with a film that nobody has taken. */
  discardText?: string
}

/** Phones let no page see their screen. */
export const canRecordFilm = (): boolean =>
  typeof MediaRecorder !== 'undefined' && typeof navigator.mediaDevices?.getDisplayMedia === 'function'

/**
 * Opens the recorder of the screen over the page. It stays while the person goes to other pages, which they may want to
 * show. Answers once it is closed.
 */
export async function recordFilm(request: FilmRequest): Promise<void> {
  const { drawRecorder } = await import('./drawRecorder')
  return drawRecorder(request)
}
