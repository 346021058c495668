/** Records sound until it is stopped, which answers the file and its length in seconds. */
export function recordSound(stream: MediaStream): () => Promise<{ file: Blob; seconds: number }> {
  const type = ['audio/webm;codecs=opus', 'audio/mp4'].find((one) => MediaRecorder.isTypeSupported(one))
  const recorder = new MediaRecorder(stream, { mimeType: type, audioBitsPerSecond: 32_000 })
  const parts: Blob[] = []
  const startedAt = Date.now()
  let seconds: number | undefined
  recorder.ondataavailable = ({ data }) => parts.push(data)
  // What was said is there even if the last part never comes.
  recorder.start(2000)
  return () =>
    new Promise((resolve) => {
      const length = (seconds ??= (Date.now() - startedAt) / 1000)
      const finish = () => resolve({ file: new Blob(parts, { type: type?.split(';')[0] }), seconds: length })
      if (recorder.state === 'inactive') return finish()
      recorder.onstop = finish
      recorder.stop()
    })
}
